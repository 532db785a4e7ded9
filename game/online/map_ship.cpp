#include "game/online/map_ship.h"

#include "engine/scene/fields.h"

static const ComponentClass<MapShip> registered("MapShip");

void MapShip::Fields(FieldList& f) {
  f.Game("OwnerOnMap", &MapShip::OwnerOnMap);
  f.Game("OSM_MustBeHere", &MapShip::OSM_MustBeHere);
}
