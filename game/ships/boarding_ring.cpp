#include "game/ships/boarding_ring.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/physics/body.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship.h"

bool BoardingRing::IsShown(const Ship& ship) { return !!Of(ship); }

float BoardingRing::WayTo(const Ship& ship, const Ship& from) {
  auto way = [&](const Ref<Object>& area) {
    return area ? V_math::FindDistance3D_opt(area->Position(), from.Owner().Position())
                : std::numeric_limits<float>::max();
  };
  return std::min(way(ship.BoardingArea1), way(ship.BoardingArea2));
}

Ref<Object> BoardingRing::Of(const Ship& ship) {
  for (const Ref<Object>& area : {ship.BoardingArea1, ship.BoardingArea2})
    if (area && area->IsActive()) return area;
  return {};
}

Ref<Object> BoardingRing::Nearest(const std::function<float(const Vec3& ring)>& wayTo, float within) {
  Ref<Object> nearest;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    Ref<Object> ring = ship && ship->IsEnemy() && ship->Owner().IsActive() ? Of(*ship) : nullptr;
    if (!ring) continue;
    float way = wayTo(ring->Position());
    if (way >= within) continue;
    within = way;
    nearest = ring;
  }
  return nearest;
}

Ref<Object> BoardingRing::NearestTo(const Vec3& place, float within) {
  return Nearest([&](const Vec3& ring) { return (ring - place).Length(); }, within);
}

bool BoardingRing::IsAboutToBoard(const Ship& ship, const Ship& enemy) {
  constexpr float near = 4, littleMore = 0.2f;
  Ref<Object> ring = Of(enemy);
  if (!ring) return false;
  if (ring == HelmState::BoundFor) return true;
  Vec3 way = ship.Owner().ToLocal(ring->Position());
  float rudder = ship.Ship_RotationChange;
  bool isOverBow = -way.z > std::abs(way.x), turnsThere = way.x > 0 ? rudder < 0 : rudder > 0;
  return way.Length() < (isOverBow || turnsThere ? near : HowFarMenThrow(ship) + littleMore);
}

float BoardingRing::HowFarMenThrow(const ShipState& ship) { return ship.debuf_P_freez ? 2.5f : 1.3f; }

void BoardingRing::Haul(const ShipState& ship, const Vec3& ring) {
  constexpr float pull = 0.6f;
  Vec3 way = ring - ship.Owner().Position();
  if (way.Length() < HowFarMenThrow(ship)) ship.rigidBody->Push(way.Normalized() * pull, By::Acceleration);
}
