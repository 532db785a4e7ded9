#include "game/ships/telegraph.h"

#include "engine/scene/type.h"

static const ComponentClass<Telegraph> registered("Telegraph");
