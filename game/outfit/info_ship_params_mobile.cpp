#include "game/outfit/info_ship_params_mobile.h"

#include "engine/scene/type.h"

static const ComponentClass<InfoShipParamsMobile> registered("InfoShipParamsMobile");
