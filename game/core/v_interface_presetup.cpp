#include "game/core/v_interface_presetup.h"

#include "engine/scene/fields.h"
#include "game/ui/v_black_screen.h"

static const ComponentClass<V_InterfacePresetup> registered("V_InterfacePresetup");

void V_InterfacePresetup::Fields(FieldList& f) {
  f.Content("Loader", &V_InterfacePresetup::Loader);
  f.Content("Blackscreen", &V_InterfacePresetup::Blackscreen);
}

void V_InterfacePresetup::OnCreated() {
  singletone = this;
  V_blackScreen::singletone = Blackscreen;
  // It is black at first, so the scene opens with a fade.
  V_blackScreen::CallBlackScreen();
}
