#pragma once

#include "engine/scene/object.h"
#include "game/ships/ship_state.h"

// Calls `harm` with each ship whose squared distance from the place is below the limit, and with that square.
// Without a ship of the player's nothing can be harmed.
template <class Harm>
void HarmShipsAround(const Vec3& place, float limitSquared, Harm harm) {
  // By number: a hit may put another ship in the place of the player's.
  for (int i = 0; MyShip() && i < ShipState::ShipsArray.Count(); ++i) {
    Ref<ShipState> ship = StateOf(ShipState::ShipsArray[i]);
    if (!ship) continue;
    float awaySquared = (ship->Owner().Position() - place).LengthSquared();
    if (awaySquared < limitSquared) harm(*ship, awaySquared);
  }
}
