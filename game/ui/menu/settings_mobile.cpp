#include "game/ui/menu/settings_mobile.h"

#include "engine/scene/fields.h"
#include "game/core/v_core.h"

static const ComponentClass<Settings_mobile, BaseWindow> registered("Settings_mobile");

void Settings_mobile::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("OverTheSea", &Settings_mobile::OverTheSea);
}

void Settings_mobile::Open() {
  OverTheSea->SetActive(V_Core::Main_Gameplay);
  BaseWindow::Open();
}
