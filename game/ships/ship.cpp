#include "game/ships/ship.h"

#include "engine/scene/type.h"

static const ComponentClass<Ship> registered("Ship");
