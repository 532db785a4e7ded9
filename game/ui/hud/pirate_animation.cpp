#include "game/ui/hud/pirate_animation.h"

#include "engine/scene/type.h"

static const ComponentClass<PirateAnimation> registered("PirateAnimation");
