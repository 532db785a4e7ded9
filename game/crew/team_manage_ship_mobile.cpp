#include "game/crew/team_manage_ship_mobile.h"

#include "engine/scene/type.h"

static const ComponentClass<TeamManageShipMobile, UiPart> registered("TeamManageShipMobile");
