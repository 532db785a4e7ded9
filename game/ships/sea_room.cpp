/*
 * Answers where a ship can sail, by casting rays at sea level. WaterFrom casts them all;
 * WaterToward starts them at the ship herself, while Course moves an imagined place and heading
 * along a turn and casts from there. The searches try headings in fixed steps, and the last
 * functions judge her rudder and speed. Nothing here changes the ship or is kept between calls, so
 * what was decided before comes in as an argument.
 */
#include "game/ships/sea_room.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "game/ships/ship_state.h"

// What floats is no land. A ship on a wave looks over no shoal.
static float WaterFrom(const ShipState& ship, const Vec3& place, float heading, float most) {
  Vec3 way = Quat::Yaw(heading) * -Forward;
  Physics::Hit hit = Physics::CastRay({{place.x, 0, place.z}, way}, most, Physics::RayLayers, ship.Owner());
  // A miss gives `most` itself, so callers find open water by comparing with it.
  return hit && !hit.object->Get<Body>() ? hit.distance : most;
}

float WaterToward(const ShipState& ship, float offBow, float most) {
  return WaterFrom(ship, ship.Owner().Position(), ship.Ship_RotationCurr360 + offBow, most);
}

bool IsBehindLand(const ShipState& ship, const Vec3& place, float radius) {
  const Vec3 way = ship.Owner().ToLocal(place);
  // Within the radius this is 0, and then nothing can hide the place. At 30 away with a radius of
  // 5, land nearer than 25 hides it.
  const float away = std::max(std::hypot(way.x, way.z) - radius, 0.0f);
  return WaterToward(ship, std::atan2(-way.x, -way.z) * RadToDeg, away) < away;
}

float CourseToOpenWater(const ShipState& ship, float room) {
  constexpr float besideBow = 12, step = 15;
  auto waterAt = [&](float course) {
    // The shortest of three rays counts, so a narrow gap straight ahead is not enough.
    float least = room;
    for (float aside : {-besideBow, 0.0f, besideBow})
      least = std::min(least, WaterToward(ship, course + aside, room));
    return least;
  };
  float best = 0, most = waterAt(0);
  // Only more water replaces the best, so among equals the smaller turn wins, then the right side.
  // With a room of 40, 25 ahead, 30 at 15 and 40 at -15, it returns -15.
  for (float turn = step; turn <= 180 && most < room; turn += step)
    for (float course : {turn, -turn})
      if (float water = waterAt(course); water > most) {
        most = water;
        best = course;
      }
  return best;
}

namespace {

// Where she will be, and how she will head. The faster she is, the wider she turns.
struct Course {
  static constexpr float tightest = 4, secondsForRadian = 3;

  const ShipState& ship;
  Vec3 place = ship.Owner().Position();
  float heading = ship.Ship_RotationCurr360;
  // At a speed of 2 she turns on a radius of 6.
  float radius = std::max(tightest, ship.rigidBody->velocity.Length() * secondsForRadian);

  // Hard over. False when land is in the way.
  bool Turn(float degrees) {
    constexpr float margin = 1;
    float length = radius * std::abs(degrees) * DegToRad;
    // The arc is taken as one straight leg along its middle heading: with a radius of 6, 20
    // degrees make a leg of 2.1. When land stops it, half the turn is already in the heading, so a
    // Course that failed must not be used further.
    heading += degrees / 2;
    if (WaterFrom(ship, place, heading, length + margin) < length + margin) return false;
    place += Quat::Yaw(heading) * -Forward * length;
    heading += degrees / 2;
    return true;
  }

  // Ahead, and so far to either side of that.
  bool IsOpen(float room, float aside) const {
    return WaterFrom(ship, place, heading - aside, room) >= room &&
           WaterFrom(ship, place, heading + aside, room) >= room;
  }
};

}  // namespace

bool IsWayClear(const ShipState& ship, float turn, float room) {
  constexpr float step = 20, besideHull = 5;
  Course course{ship};
  float side = turn < 0 ? -1.0f : 1.0f;
  // A turn of 50 goes in legs of 20, 20 and 10; one of 0 tests only the way ahead.
  for (float left = std::abs(turn); left > 0; left -= step)
    if (!course.Turn(side * std::min(left, step))) return false;
  return course.IsOpen(room, besideHull);
}

float TurnToOpenWater(const ShipState& ship, float side, float room, float onward) {
  constexpr float step = 10;
  Course course{ship};
  course.place += Quat::Yaw(course.heading) * -Forward * onward;
  auto isOpen = [&](float aside) { return course.IsOpen(room, aside); };
  float turn = 0;
  // Seven headings across 30 degrees must be open. After 180 the next step gives 190, which is
  // Blocked as well.
  while (turn <= 180 && !std::ranges::all_of(std::array{0, 5, 10, 15}, isOpen))
    turn = course.Turn(side * step) ? turn + step : Blocked;
  return std::min(turn, Blocked);
}

// Where she lies aground she has no way on, and still has to turn.
float RoomToTurnAway(const ShipState& ship) {
  constexpr float seconds = 8, atRest = 1.5f;
  return atRest + ship.rigidBody->velocity.Length() * seconds;
}

float CoursePastLand(const ShipState& ship, float offBow, float sight, float before) {
  constexpr float besideHull = 8, step = 10, most = 150, turningBack = 60;
  auto isOpen = [&](float course) {
    for (float beside : {-besideHull, 0.0f, besideHull})
      if (WaterToward(ship, course + beside, sight) < sight) return false;
    return true;
  };
  auto detour = [&](float side) {
    float way = 0;
    while (way < most && !isOpen(offBow + side * way)) way += step;
    return way;
  };
  float side = before < 0 ? -1.0f : 1.0f, onward = detour(side);
  if (onward == 0) return offBow;
  // Once she goes around one side, the other must be more than 60 degrees shorter: with `before`
  // at 20, 90 onward holds against 40 back, but yields to 20.
  float back = detour(-side), least = before == 0 ? back : back + turningBack;
  if (std::min(onward, back) >= most) return offBow;
  return offBow + (onward <= least ? side * onward : -side * back);
}

static bool TurnsToward(const ShipState& ship, const Vec3& place) {
  constexpr float clearly = 0.3f;
  bool isLeft = ship.Owner().ToLocal(place).x > 0;
  return isLeft ? ship.Ship_RotationChange < -clearly : ship.Ship_RotationChange > clearly;
}

bool LeavesAstern(const ShipState& ship, const Vec3& place, bool wasLeaving) {
  constexpr float astern = 140, abeam = 115, crawl = 0.05f;
  Vec3 way = ship.Owner().ToLocal(place);
  float offBow = std::abs(std::atan2(way.x, -way.z)) * RadToDeg;
  bool isUnderWay = ship.Speed > crawl || ship.Ship_TargetSpeed > 0;
  // Two limits keep the answer from flickering: at 130 degrees a ship that was leaving still is,
  // but none begins to.
  return isUnderWay && (wasLeaving ? offBow > abeam : offBow > astern && !TurnsToward(ship, place));
}

bool IsHardOver(const ShipState& ship) {
  constexpr float nearly = 0.6f;
  return std::abs(ship.Ship_RotationChange) > nearly;
}

bool TurnsAwayFrom(const ShipState& ship, const Vec3& place) {
  const bool isToTheRight = ship.Owner().ToLocal(place).x > 0;
  // The counterpart of TurnsToward: a local x of 2 takes a rudder above 0.3, one of -2 a rudder
  // below -0.3.
  return (isToTheRight ? 1.0f : -1.0f) * ship.Ship_RotationChange > SteadyRudder;
}
