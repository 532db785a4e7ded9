#include "game/world/resources_factory.h"

#include "engine/scene/type.h"

static const ComponentClass<ResourcesFactory> registered("ResourcesFactory");
