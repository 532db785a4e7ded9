// Whom a ship sees. Distances are squared, and measured along the water.

#include "game/ships/ship_search.h"

#include <algorithm>

#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

static float Distance(const Vec3& from, const Ship& other) {
  Vec3 to = other.Owner().Position();
  return V_math::FindDistance2D_opt(from.x, from.z, to.x, to.z);
}

// The list may hold ships that have gone, so the reference is tested before its owner.
static bool IsAround(const Ref<Ship>& ship) { return ship && ship->Owner().IsActiveInHierarchy(); }

bool IsEnemyWithin(const Ship& ship, const Ref<Ship>& other, float within, bool AlsoSearchTowersAndForts,
                   bool IgnoreOctopused, bool SearchEscaped) {
  if (!IsAround(other) || !ship.IsEnemyOf(*other) || other->DEFEATED) return false;
  if (other->ESC_SURREND && !SearchEscaped) return false;
  if (other->IsTower && !AlsoSearchTowersAndForts) return false;
  if (other->OctoOnMe && IgnoreOctopused) return false;
  return Distance(ship.Owner().Position(), *other) < within;
}

// Towers of one fort share a parent, so a hit on one makes all of them count, even after the tower
// that was hit has fallen. One without a parent counts by its own hit alone.
bool IsOfAttackedFort(const ShipState& towerOrBeast) {
  if (towerOrBeast.wasHitByPlayer) return true;
  const Ref<Object> fort = towerOrBeast.Owner().Parent();
  return fort && std::ranges::any_of(Ship::ShipsArray, [&fort](const Ref<Ship>& other) {
           return other && other->IsTower && other->wasHitByPlayer && other->Owner().Parent() == fort;
         });
}

Ref<Ship> AttackedTower(float within) {
  Ref<Ship> nearest;
  if (!B_Core::MyShip) return nearest;
  const Ship& mine = *B_Core::MyShip;
  for (const Ref<Ship>& other : Ship::ShipsArray) {
    if (!IsEnemyWithin(mine, other, within, true, false, false)) continue;
    // The test above lets towers in but does not keep other ships out.
    if (!other->IsTower || !IsOfAttackedFort(*other)) continue;
    nearest = other;
    // Each find shrinks the bound, so of two equals the first stays.
    within = Distance(mine.Owner().Position(), *other);
  }
  return nearest;
}

void Ship::FindNearesShip(bool AlsoSearchTowersAndForts, float minDst, bool IgnoreOctopused,
                          bool SearchEscaped) {
  NearestEnemyShip = nullptr;
  for (const Ref<Ship>& other : ShipsArray) {
    if (!IsEnemyWithin(*this, other, minDst, AlsoSearchTowersAndForts, IgnoreOctopused, SearchEscaped))
      continue;
    NearestEnemyShip = other;
    // With a bound of 400 and enemies at 300, 350 and 100, it takes 300, skips 350 and ends with
    // 100. If nobody is found, the earlier distance stays.
    NearestEnemyShip_dst = minDst = Distance(Owner().Position(), *other);
  }
}

// The first in the list that is at least this far off, friend or foe, and not the farthest.
Ref<Object> Ship::FindFarShip(float minDst) const {
  Vec3 here = Owner().Position();
  for (const Ref<Ship>& other : ShipsArray)
    if (IsAround(other) && other != this && !other->IsTower && Distance(here, *other) >= minDst)
      return other->Owner();
  return {};
}
