// Whom a ship sees. Distances are squared, and measured along the water.

#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/ship.h"

static float Distance(const Vec3& from, const Ship& other) {
  Vec3 to = other.Owner().Position();
  return V_math::FindDistance2D_opt(from.x, from.z, to.x, to.z);
}

static bool IsAround(const Ref<Ship>& ship) { return ship && ship->Owner().IsActiveInHierarchy(); }

void Ship::FindNearesShip(bool AlsoSearchTowersAndForts, float minDst, bool IgnoreOctopused,
                          bool SearchEscaped) {
  NearestEnemyShip = nullptr;
  Vec3 here = Owner().Position();
  for (const Ref<Ship>& other : ShipsArray) {
    if (!IsAround(other) || !IsEnemyOf(*other) || other->DEFEATED) continue;
    if (other->ESC_SURREND && !SearchEscaped) continue;
    if (other->IsTower && !AlsoSearchTowersAndForts) continue;
    if (other->OctoOnMe && IgnoreOctopused) continue;
    float distance = Distance(here, *other);
    if (distance >= minDst) continue;
    NearestEnemyShip = other;
    NearestEnemyShip_dst = minDst = distance;
  }
}

Ref<Object> Ship::FindFarShip(float minDst) const {
  Vec3 here = Owner().Position();
  for (const Ref<Ship>& other : ShipsArray)
    if (IsAround(other) && other != this && !other->IsTower && Distance(here, *other) >= minDst)
      return other->Owner();
  return {};
}
