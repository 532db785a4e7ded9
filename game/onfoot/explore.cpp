#include "game/onfoot/explore.h"

#include "engine/scene/fields.h"
#include "game/ships/ship.h"

static const ComponentClass<Explore> registered("Explore");

void Explore::Fields(FieldList& f) {
  f.Shared("ExploreMode", &ExploreMode);
  f.Shared("AbordageMode", &AbordageMode);
  f.Game("FREE_EXPLORE", &Explore::FREE_EXPLORE);
}

void Explore::DestroySeaContent() { Ship::ClearShips(); }
