#include "game/crew/crewman_info_window_mobile.h"

#include "engine/scene/type.h"

static const ComponentClass<CrewmanInfoWindowMobile> registered("CrewmanInfoWindowMobile");
