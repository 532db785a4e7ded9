/*
 * Makes WindDirection known to the engine under its own name.
 */
#include "game/ui/hud/wind_direction.h"

#include "engine/scene/type.h"

static const ComponentClass<WindDirection> registered("WindDirection");
