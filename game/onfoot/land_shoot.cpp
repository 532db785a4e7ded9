#include "game/onfoot/land_shoot.h"

#include "engine/scene/type.h"

static const ComponentClass<LandShoot> registered("LandShoot");
