#include "game/ui/gui_windows_controller.h"

#include "engine/scene/fields.h"
#include "game/ui/menu/v_settings.h"

static const ComponentClass<GUIWindowsController> registered("GUIWindowsController");

bool GUIWindowsController::IsAnyOpen() {
  return V_Settings::singletone && V_Settings::singletone->SettingsWindow->IsActive();
}

void GUIWindowsController::Fields(FieldList& f) {
  f.Shared("isDisabledMenuSettings", &isDisabledMenuSettings);
}
