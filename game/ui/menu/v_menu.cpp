#include "game/ui/menu/v_menu.h"

#include "engine/interface/canvas.h"
#include "engine/scene/fields.h"
#include "game/core/v_core.h"
#include "game/onfoot/explore.h"
#include "game/online/v_network.h"
#include "game/save/saves_manager.h"
#include "game/world/map_loader.h"

static const ComponentClass<V_Menu> registered("V_Menu");

void V_Menu::Fields(FieldList& f) {
  f.Shared("UnderMainMenu", &UnderMainMenu);
  f.Content("Menu", &V_Menu::Menu);
  f.Content("UserMainUI", &V_Menu::UserMainUI);
  f.Operation("MM_Play", &V_Menu::MM_Play);
  f.Operation("MM_ResumeOrPause", &V_Menu::MM_ResumeOrPause);
}

void V_Menu::MM_Play() {
  MapLoader::singletone->LOAD_MAP(SavesManager::Profile()->map.currentMapNumber);
  V_Core::Main_Gameplay = true;
}

void V_Menu::MM_ResumeOrPause(bool isPause) {
  // The others in a room sail on.
  bool isAlone = !V_Network::InRoom || (Explore::ExploreMode && !Explore::AbordageMode);
  V_Core::Pause = isPause && isAlone;
}
