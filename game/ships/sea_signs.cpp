#include "game/ships/sea_signs.h"

#include <algorithm>

#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

bool SeaSigns::IsPlain(const Telegraph& zone) {
  if (zone.IsCircle()) return true;
  const Ship* player = B_Core::MyShip.Get();
  return player && std::ranges::any_of(zone.MyTargets, [&](const Ref<Ship>& ship) {
           return ship && (zone.IsPlayers() ? ship->IsEnemyOf(*player) : ship == player);
         });
}

bool SeaSigns::AreOthersPlain() { return !Now::Combat(); }
