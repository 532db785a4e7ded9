#include "game/world/sea_content.h"

#include "game/ships/ship.h"

void SeaContent::DestroySeaContent() { Ship::ClearShips(); }
