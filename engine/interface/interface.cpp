#include "engine/interface/interface.h"

void Interface::HandlePointers() {}
void Interface::SettleLayout() {}
void Interface::Reset() {}
