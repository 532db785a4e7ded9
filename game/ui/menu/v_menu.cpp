#include "game/ui/menu/v_menu.h"

#include "engine/interface/canvas.h"
#include "engine/scene/fields.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/world/map_loader.h"

static const ComponentClass<V_Menu> registered("V_Menu");

void V_Menu::Fields(FieldList& f) {
  f.Shared("UnderMainMenu", &UnderMainMenu);
  f.Content("Menu", &V_Menu::Menu);
  f.Content("UserMainUI", &V_Menu::UserMainUI);
  f.Content("SettingsMobile", &V_Menu::SettingsMobile);
  f.Operation("MM_Play", &V_Menu::MM_Play);
  f.Operation("MM_ResumeOrPause", &V_Menu::MM_ResumeOrPause);
}

void V_Menu::MM_Play() {
  UnderMainMenu = false;
  MapLoader::singletone->LOAD_MAP(SavesManager::Profile()->map.currentMapNumber);
  V_Core::Main_Gameplay = true;
}
