/*
 * Registers both component classes by name, Ship together with its base.
 */
#include "game/ships/ship.h"

#include "engine/scene/type.h"

static const ComponentClass<ShipState> registeredState("ShipState");
static const ComponentClass<Ship, ShipState> registered("Ship");
