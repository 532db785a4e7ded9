#include "game/ui/gui_windows_controller.h"

#include "engine/scene/fields.h"

static const ComponentClass<GUIWindowsController> registered("GUIWindowsController");

void GUIWindowsController::Fields(FieldList& f) {
  f.Shared("isDisabledMenuSettings", &isDisabledMenuSettings);
}
