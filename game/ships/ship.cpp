#include "game/ships/ship.h"

#include "engine/scene/world.h"
#include "game/ships/b_core.h"

static const ComponentClass<Ship> registered("Ship");

void Ship::RecalcShipList() {
  ShipsArray.clear();
  for (Ship& ship : World::All<Ship>()) ShipsArray.emplace_back(ship);
}

void Ship::RecalcMapShipList() {
  MapShipsArray.clear();
  for (Object& marker : World::Tagged("MapShip")) MapShipsArray.emplace_back(marker);
}

void Ship::ClearShips() {
  // A copy: whoever hears of a ship's end may count the ships again.
  for (const Ref<Ship>& ship : List<Ref<Ship>>(ShipsArray))
    if (ship && ship != B_Core::MyShip && !ship->IsTower) World::Destroy(Ref<Object>(ship->Owner()));
  RecalcShipList();
}
