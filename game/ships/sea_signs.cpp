/*
 * Circles pass at once. A player's zone needs his enemy among its targets, any other zone his own
 * ship; without that ship both fail.
 */
#include "game/ships/sea_signs.h"

#include <algorithm>

#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"
#include "game/ships/telegraph.h"

bool SeaSigns::IsPlain(const Telegraph& zone) {
  if (zone.IsCircle()) return true;
  Ref<ShipState> player = MyShip();
  return player && std::ranges::any_of(zone.MyTargets, [&](const Ref<Ship>& ship) {
           return ship && (zone.IsPlayers() ? StateOf(ship)->IsEnemyOf(*player) : ship == player);
         });
}

bool SeaSigns::AreOthersPlain() { return !Now::Combat(); }
