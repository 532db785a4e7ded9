#include "engine/interface/interface.h"

#include "engine/interface/ui_rect.h"

void Interface::HandlePointers() {}
void Interface::SettleLayout() { UiRect::LayOutChanged(); }
void Interface::Reset() {}
