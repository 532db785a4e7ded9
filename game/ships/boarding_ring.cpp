/*
 * Answers which enemy can be boarded and from where, and brings a ship into that place. The
 * searches get each ring through Of, Haul works out a way to it round the prize, and Tow turns
 * that way into a push. Haul and Tow add one frame's share of a correction, so they have to be
 * called in each frame for as long as the pull should last. The only state kept here is whether a
 * boarding has taken place in this fight.
 */
#include "game/ships/boarding_ring.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/object.h"
#include "game/catalogue/tovar.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/helm_state.h"
#include "game/ships/prize.h"
#include "game/ships/readiness.h"
#include "game/ships/ship.h"

static bool hasBoarded = false;  // in this fight
static const FreshStart fresh(&BoardingRing::NoteFightIsOver);

void BoardingRing::NoteBoarding() { hasBoarded = true; }
void BoardingRing::NoteFightIsOver() { hasBoarded = false; }
bool BoardingRing::IsLeftToGuns(const Ship& ship) {
  if (!hasBoarded || ship.is_Me || Prize::IsWanted(ship) || Readiness::Shot() == 0) return false;
  return !B_Core::MyShip->debuf_P_freez && !IsAboutToBoard(ship);
}

bool BoardingRing::IsShown(const Ship& ship) { return !!Of(ship); }

// Whether an area is active is not asked here, unlike in Of. A missing one counts as the largest
// float, so the other wins, and a ship with neither is farther than anything.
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

// `within` shrinks to the best way so far, so one comparison serves both the limit and the search.
// A ring exactly at the limit is refused, and of two equally near the earlier in ShipsArray stays.
// Both arguments need the same unit: NearestTo measures plain lengths, while WayTo gives squares.
Ref<Object> BoardingRing::Nearest(const std::function<float(const Object& ring)>& wayTo, float within) {
  Ref<Object> nearest;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    Ref<Object> ring = ship && ship->IsEnemy() && ship->Owner().IsActive() ? Of(*ship) : nullptr;
    if (!ring) continue;
    float way = wayTo(*ring);
    if (way >= within) continue;
    within = way;
    nearest = ring;
  }
  return nearest;
}

Ref<Object> BoardingRing::NearestTo(const Vec3& place, float within) {
  return Nearest([&](const Object& ring) { return (ring.Position() - place).Length(); }, within);
}

bool BoardingRing::IsCrewThinned(const Ship& enemy) {
  constexpr float weakened = 0.75f;
  const Tovar* shot = HelmState::SelectedAmunition;
  return shot && V_math::Share(enemy.team_HP, enemy.Max_HP_team) > weakened &&
         shot->_damage_team > std::max(shot->_damage_case, shot->_damage_parus);
}

bool BoardingRing::IsAboutToBoard(const Ship& enemy) {
  return HelmState::BoundFor && HelmState::BoundFor->IsBelow(enemy.Owner());
}

// The captain's throw so far that he gets there with any ship: a long one turns widely. Others leave him the
// time to get away.
float BoardingRing::HowFarMenThrow(const ShipState& ship) {
  if (ship.is_Me) return 1.4f + 2 * ship.Get<Buoyancy>()->size.y;
  return ship.debuf_P_freez ? 2.5f : 1.3f;
}

// Around her bow or stern: hauled against it, he would push her before him for ever.
static Vec3 WayInto(const Object& ring, const Vec3& from) {
  constexpr float berth = 3;
  const Object& prize = *ring.Parent();
  Vec3 here = prize.ToLocal(from), mark = prize.ToLocal(ring.Position());
  // Beside her means on the ring's side and farther out than it: with the ring at x = 2, a ship at
  // 3 gives 6 > 4, but one at 1 or -3 does not.
  bool isBesideHer = here.x * mark.x > mark.x * mark.x;
  // The mark moves outward while she is still ahead or astern of it: one unit off along z turns x
  // = 2 into 8. It comes back to the ring as she draws level.
  if (!isBesideHer) mark.x *= 1 + berth * std::abs(here.z - mark.z);
  return prize.ToWorld(mark) - from;
}

// Side by side: bow first, a long ship would not get there.
void BoardingRing::Haul(const ShipState& ship, const Object& ring) {
  constexpr float grip = 2.5f, turn = 1.2f;
  Vec3 here = ship.Owner().Position();
  const float line = ship.Ship_TargetSpeed == 0 ? WayBack : 0;
  if ((ring.Position() - here).Length() > HowFarMenThrow(ship) + line) return;
  Tow(ship, WayInto(ring, here));
  Body& hull = *ship.rigidBody;
  // The remainder lies between -90 and 90 degrees, so she settles on the same or the opposite
  // heading, whichever is nearer: 170 becomes -10.
  float off = std::remainder(ring.Parent()->Euler().y - ship.Owner().Euler().y, 180.0f) * DegToRad;
  hull.Turn(Up * ((off * turn - hull.spin.y) * grip * Time::Frame()), By::Velocity);
}

void BoardingRing::Tow(const ShipState& ship, const Vec3& way) {
  constexpr float pace = 1.3f, grip = 2.5f;
  const Vec3 level{way.x, 0, way.z};
  Body& hull = *ship.rigidBody;
  // From one unit away the wanted speed is 1.3, and nearer it falls with the distance, to 0.65 at
  // half a unit. Subtracting the present velocity leaves only the change still needed.
  Vec3 wanted = level * (pace / std::max(level.Length(), 1.0f)) - hull.velocity;
  hull.Push(Vec3{wanted.x, 0, wanted.z} * (grip * Time::Frame()), By::Velocity);
}
