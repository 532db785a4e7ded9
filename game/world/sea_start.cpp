// Until there is a menu and a world map, the game begins at sea.

#include "engine/scene/type.h"
#include "game/ui/menu/v_menu.h"

class SeaStart : public Component {
 public:
  void OnFirstRun() override { V_Menu::singletone->MM_Play(); }
};

// After V_Core, which loads the game.
static const ComponentClass<SeaStart> registered("SeaStart", 100000);
