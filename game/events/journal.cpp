#include "game/events/journal.h"

#include "engine/scene/fields.h"
#include "game/outfit/config_panel.h"
#include "game/ui/hud/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"

static const ComponentClass<Journal> registered("Journal");

void Journal::Fields(FieldList& f) {
  f.Shared("hawk", &hawk);
  f.Shared("ram", &ram);
  f.Shared("spider", &spider);
  f.Shared("snake", &snake);
  f.Shared("rabbit", &rabbit);
}

void Journal::Close_Journal() {
  Object& window = *NEW_UI_aditional::singletne->UI_Journal;
  window.SetActive(false);
  ConfigPanel::PopBackActionMobile(window);
  ConfigPanel::Singleton->CloseScreens();
  V_Menu::MM_ResumeOrPause(false);
  FightBarPickupHiderUI::Show();
}
