#include "game/ships/boarding_ring.h"

#include <algorithm>
#include <limits>

#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

bool BoardingRing::IsShown(const Ship& ship) {
  auto isShown = [](const Ref<Object>& area) { return area && area->IsActive(); };
  return isShown(ship.BoardingArea1) || isShown(ship.BoardingArea2);
}

float BoardingRing::WayTo(const Ship& ship, const Ship& from) {
  auto way = [&](const Ref<Object>& area) {
    return area ? V_math::FindDistance3D_opt(area->Position(), from.Owner().Position())
                : std::numeric_limits<float>::max();
  };
  return std::min(way(ship.BoardingArea1), way(ship.BoardingArea2));
}

Ref<Object> BoardingRing::OfNearestEnemy() {
  Ref<Ship> mine = B_Core::MyShip, enemy = mine ? mine->NearestEnemyShip : nullptr;
  if (!enemy) return {};
  for (const Ref<Object>& area : {enemy->BoardingArea1, enemy->BoardingArea2})
    if (area && area->IsActive()) return area;
  return {};
}

bool BoardingRing::IsAboutToBoard(const Ship& ship, const Ship& enemy) {
  constexpr float near = 16;  // squared
  return IsShown(enemy) && WayTo(enemy, ship) < near;
}
