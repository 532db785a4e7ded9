#pragma once

#include "engine/base/list.h"
#include "game/world/map_loader.h"
#include "game/world/sea_grid.h"

// Decides what stands at sea in each cell of the current chart: pieces of coast on land, and here and there a
// place on the open water, but not before these harbours and forts, nor close to a fixed place. The same grid
// gives the same sea.
void LayOutSea(MapTypes sea, const List<GridPlace>& harbours, const List<FixedPlace>& fixed = {});
