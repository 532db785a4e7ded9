#include "game/ships/buoyancy.h"

#include "engine/scene/type.h"

static const ComponentClass<Buoyancy> registered("Buoyancy");
