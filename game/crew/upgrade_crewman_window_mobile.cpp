#include "game/crew/upgrade_crewman_window_mobile.h"

#include "engine/scene/type.h"

static const ComponentClass<UpgradeCrewmanWindowMobile> registered("UpgradeCrewmanWindowMobile");
