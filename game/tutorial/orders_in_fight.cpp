#include "game/tutorial/orders_in_fight.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/canon_ball.h"
#include "game/ships/gunnery.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

namespace {

// ---- sides and bearings, in degrees from the bow: left is below 0

enum Side { Left = -1, Nowhere, Right };

struct Way {
  float bearing, distance;
};

Way WayTo(const Ship& mine, const Ship& enemy) {
  Vec3 way = mine.Owner().ToLocal(enemy.Owner().Position());
  return {std::atan2(-way.x, -way.z) * RadToDeg, way.Length()};
}

bool LeadsUnderBlow(const Ship& mine, float bearing, float room) {
  Vec3 course = Quat::Yaw(mine.Ship_RotationCurr360 + bearing) * -Forward;
  for (const Telegraph& zone : World::All<Telegraph>()) {
    if (!OrdersInFight::IsAboutToStrike(zone, mine)) continue;
    Vec3 way = zone.Owner().Position() - mine.Owner().Position();
    float along = Clamp(Dot(way, course), 0, room);
    if (way.Length() > zone.Radius && (way - course * along).Length() < zone.Radius) return true;
  }
  return false;
}

bool IsFree(const Ship& mine, float bearing, float room) {
  return WaterToward(mine, bearing, room) >= room && !LeadsUnderBlow(mine, bearing, room);
}

// The side to which she can turn by so many degrees; or the other one, by the rest of half a circle. There
// she needs room to sail on, or the next order would be to turn away from land.
Side FreeSide(const Ship& mine, Side wanted, float degrees) {
  constexpr float turningCircle = 4;
  float room = std::max(turningCircle, RoomToTurnAway(mine));
  for (Side side : {wanted, wanted == Left ? Right : Left}) {
    auto turn = static_cast<float>(side);
    float inTheEnd = side == wanted ? degrees : 180 - degrees;
    if (IsFree(mine, 30 * turn, turningCircle) && IsFree(mine, 60 * turn, turningCircle) &&
        IsFree(mine, inTheEnd * turn, room))
      return side;
  }
  return Nowhere;
}

std::string_view Turn(Side side, std::string_view toLeft, std::string_view toRight) {
  return side == Left ? toLeft : side == Right ? toRight : "";
}

// ---- out of reach

// Toward her, or past what lies between.
float CourseTo(const Ship& mine, Way way) {
  constexpr float beforeHer = 3, sight = 10;
  float room = Clamp(way.distance - beforeHer, 0, sight);
  for (float aside = 0; aside <= 90; aside += 15)
    for (float bearing : {way.bearing - aside, way.bearing + aside})
      if (IsFree(mine, bearing, room)) return SignedDegrees(bearing);
  return way.bearing;
}

std::string_view HowToCloseIn(const Ship& mine, Way way, std::string_view given) {
  float course = CourseTo(mine, way);
  float ahead = given == "mate_close_in" ? 40 : 25, astern = 150;
  if (std::abs(course) < ahead && IsFree(mine, 0, RoomToTurnAway(mine))) return "mate_close_in";
  Side side = course < 0 ? Left : Right;
  if (std::abs(course) > astern && given == "mate_close_left") side = Left;
  if (std::abs(course) > astern && given == "mate_close_right") side = Right;
  return Turn(FreeSide(mine, side, std::min(std::abs(course), 90.0f)), "mate_close_left", "mate_close_right");
}

// ---- in reach

// Ahead and astern of her, either side will do.
Side SideToTurn(float bearing, std::string_view given) {
  constexpr float either = 20;
  float offBow = std::abs(bearing);
  if (offBow < either || offBow > 180 - either) {
    if (given == "mate_turn_left") return Left;
    if (given == "mate_turn_right") return Right;
  }
  return (bearing < 0) == (offBow < 90) ? Right : Left;
}

// Turning the other side to her takes as long as loading, and only leads them round in circles.
std::string_view HowToTurn(const Ship& mine, Way way, std::string_view given) {
  constexpr float timeToTurn = 4;
  float abeam = given == "mate_loading" ? 35 : 15;
  const Broadside& facing = way.bearing < 0 ? mine.left : mine.right;
  float untilLoaded = Ship::PlayersReloadTime() - facing.AUTO_reload;
  bool isAbeam = std::abs(std::abs(way.bearing) - 90) < abeam;
  if (untilLoaded > timeToTurn || (untilLoaded > 0 && isAbeam)) return "mate_loading";
  float degrees = std::abs(std::abs(way.bearing) - 90);
  return Turn(FreeSide(mine, SideToTurn(way.bearing, given), degrees), "mate_turn_left", "mate_turn_right");
}

std::string_view HowToAim(const Broadside& side) {
  if (SavesManager::Instance->Settings().autoshoot || !Aim::IsWorthVolley(side)) return "mate_aiming";
  return Aim::IsLastVolley(side) ? "mate_finish" : "mate_fire";
}

bool IsLoaded(const Broadside& side) { return side.AUTO_reload > Ship::PlayersReloadTime(); }

}  // namespace

bool OrdersInFight::IsAboutToStrike(const Telegraph& zone, const Ship& mine) {
  bool isDue = zone.WithDamage && zone.GetVisiblity && zone.DmgTimer < zone.DmgStartAfterSec;
  return isDue && zone.IsCircle() && zone.OwnerShip() != &mine;
}

int OrdersInFight::SideOf(std::string_view order) {
  if (!IsCourse(order)) return 0;
  return order.ends_with("left") ? -1 : order.ends_with("right") ? 1 : 0;
}

bool OrdersInFight::HasShot() {
  return SavesManager::Profile()->GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Canonballs,
                                                             SaveDataProfile::Hold) > 0;
}

const Ship& OrdersInFight::WhomToFireAt(const Ship& mine, const Ship& enemy) {
  const Ship* other = nullptr;
  for (const Broadside* side : {&mine.left, &mine.right}) {
    if (!IsLoaded(*side) || !Aim::IsWorthVolley(*side)) continue;
    if (side->AimedAt() == &enemy) return enemy;
    other = side->AimedAt().Get();
  }
  return other ? *other : enemy;
}

bool OrdersInFight::IsCourse(std::string_view order) {
  return order.starts_with("mate_close") || order.starts_with("mate_turn");
}

std::string_view OrdersInFight::Next(const Ship& mine, const Ship& enemy, std::string_view given) {
  if (!HasShot()) return "mate_must_flee";
  for (const Broadside* side : {&mine.left, &mine.right})
    if (IsLoaded(*side) && side->AimedAt() == &enemy) return HowToAim(*side);
  if (mine.Ship_TargetSpeed == 0) return "mate_set_sail";
  // Abeam she would slip out of the lanes at their very end.
  Way way = WayTo(mine, enemy);
  float reach = Aim::ReachOf(mine);
  // Below the water it waits for whoever comes quite near.
  if (!enemy.canBeTargeted) return HowToCloseIn(mine, way, given);
  bool isFar = way.distance > reach * (given.starts_with("mate_close") ? 0.85f : 0.95f);
  return isFar && reach > 0 ? HowToCloseIn(mine, way, given) : HowToTurn(mine, way, given);
}

std::string_view OrdersInFight::WordsFor(const Broadside& volley) {
  if (2 * volley.Hits() >= volley.ZalpMAX) return "mate_hit_well";
  Ref<Ship> enemy = volley.AimedAt();
  if (enemy && !Aim::IsWorthVolley(volley)) return "mate_hit_early";
  return volley.Band() == Gunnery::Far ? "mate_hit_far" : "mate_hit_unlucky";
}
