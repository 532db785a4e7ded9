/*
 * Leaves the whole clearing of the sea to ShipState::ClearShips.
 */
#include "game/world/sea_content.h"

#include "game/ships/ship_state.h"

void SeaContent::DestroySeaContent() { ShipState::ClearShips(); }
