#include "game/ships/canon_ball.h"

#include "engine/scene/type.h"

static const ComponentClass<CanonBall> registered("CanonBall");
