#include "game/crew/team_manage_tavern_mobile.h"

#include "engine/scene/type.h"

static const ComponentClass<TeamManageTavernMobile, UiPart> registered("TeamManageTavernMobile");
