#include "game/captain/skills.h"

#include "engine/scene/type.h"

static const ComponentClass<Skills> registered("Skills");
