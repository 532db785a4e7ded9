#include "game/tutorial/orders_in_fight.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/canon_ball.h"
#include "game/ships/gunnery.h"
#include "game/ships/monsters/octopus_kraken.h"
#include "game/ships/prize.h"
#include "game/ships/readiness.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"
#include "game/ships/telegraph.h"

namespace {

using enum FightOrder;

// ---- the orders

enum Side { Left = -1, Nowhere, Right };
enum class About { OwnShip, Enemy, Course };

struct OrderRow {
  FightOrder order;
  const char* words;  // a key
  About about;
  Side side = Nowhere;
};

constexpr OrderRow Orders[] = {
    {None, "", About::Enemy},
    {Flee, "mate_must_flee", About::OwnShip},
    {Escape, "mate_must_escape", About::OwnShip},
    {Stand, "mate_must_stand", About::OwnShip},
    {SetSail, "mate_set_sail", About::OwnShip},
    {Load, "mate_loading", About::OwnShip},
    {Aim, "mate_aiming", About::Enemy},
    {Fire, "mate_fire", About::Enemy},
    {LongShot, "mate_long_shot", About::Enemy},
    {Finish, "mate_finish", About::Enemy},
    {Spare, "mate_spare_prize", About::Enemy},
    {Await, "mate_await", About::Enemy},
    {CloseIn, "mate_close_in", About::Course},
    {CloseLeft, "mate_close_left", About::Course, Left},
    {CloseRight, "mate_close_right", About::Course, Right},
    {TurnLeft, "mate_turn_left", About::Course, Left},
    {TurnRight, "mate_turn_right", About::Course, Right},
};
static_assert(std::size(Orders) == static_cast<size_t>(TurnRight) + 1);

const OrderRow& RowOf(FightOrder order) { return *std::ranges::find(Orders, order, &OrderRow::order); }

bool ClosesIn(FightOrder order) { return order == CloseIn || order == CloseLeft || order == CloseRight; }

FightOrder Turn(Side side, FightOrder toLeft, FightOrder toRight) {
  return side == Left ? toLeft : side == Right ? toRight : None;
}

// ---- bearings, in degrees from the bow: left is below 0

struct Way {
  float bearing, distance;
  float clear;  // so much of it has to be open water
};

Way WayTo(const Ship& mine, const Vec3& place) {
  Vec3 way = mine.Owner().ToLocal(place);
  constexpr float beforeHer = 3;
  return {std::atan2(-way.x, -way.z) * RadToDeg, way.Length(), way.Length() - beforeHer};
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

// When she turns by so many degrees, and then sails on so far.
bool IsFree(const Ship& mine, float turn, float room) {
  return IsWayClear(mine, turn, room) && !LeadsUnderBlow(mine, turn, room);
}

// The side to which she can turn by so many degrees; or the other one, by the rest of half a circle. There
// she needs room to sail on, or the next order would be to turn away from land.
Side FreeSide(const Ship& mine, Side wanted, float degrees) {
  constexpr float least = 45;  // he holds the rudder until he hears the next order
  float room = RoomToTurnAway(mine), side = static_cast<float>(wanted);
  if (IsFree(mine, side * degrees, room))
    return IsFree(mine, side * std::max(degrees, least), room) ? wanted : Nowhere;
  Side other = wanted == Left ? Right : Left;
  return IsFree(mine, static_cast<float>(other) * (180 - degrees), room) ? other : Nowhere;
}

// ---- out of reach

// Where she has to lie: the kraken goes down when she is farther away than it can strike.
float RangeAgainst(const Ship& mine, const Ship& enemy) {
  float reach = Aim::ReachOf(mine);
  return enemy.Get<Octopus_kraken>() ? std::min(reach, std::sqrt(Octopus_kraken::Reach)) : reach;
}

// By how much she turns toward her, or past what lies between; none where she cannot get by. More than half a
// circle leads to the side on which the enemy lies.
std::optional<float> CourseTo(const Ship& mine, float bearing, float room) {
  for (float aside = 0; aside <= 90; aside += 15)
    for (float course : {bearing - aside, bearing + aside})
      if (IsFree(mine, course, room)) return course;
  return {};
}

FightOrder HowToCloseIn(const Ship& mine, Way way, FightOrder given) {
  constexpr float sight = 12, early = 1.3f, astern = 150;
  float room = std::max(std::min(way.clear, sight), early * RoomToTurnAway(mine));
  std::optional<float> course = CourseTo(mine, way.bearing, room);
  if (!course) return {};
  float ahead = given == CloseIn ? 40 : 25, turn = std::abs(SignedDegrees(*course));
  if (turn < ahead && IsFree(mine, 0, room)) {
    // Past land or a wreck she may lie abeam. Nobody believes then that straight on leads to her.
    float seenAhead = given == CloseIn ? 60 : 50;
    return std::abs(way.bearing) < seenAhead ? CloseIn : None;
  }
  Side told = ClosesIn(given) ? RowOf(given).side : Nowhere;
  bool isOnHerWay = turn > astern && told != Nowhere && IsFree(mine, static_cast<float>(told) * turn, room);
  return Turn(isOnHerWay ? told : *course < 0 ? Left : Right, CloseLeft, CloseRight);
}

// ---- in reach

// Right ahead and astern of her, either side will do.
Side SideToTurn(float bearing, FightOrder given) {
  if (Aim::IsInLine(bearing)) {
    if (given == TurnLeft) return Left;
    if (given == TurnRight) return Right;
  }
  return Aim::BearsByLeftTurn(bearing) ? Left : Right;
}

// Turning the other side to her takes as long as loading, and only leads them round in circles. But whoever
// sails straight on meanwhile leaves her behind: he turns with her.
FightOrder HowToTurn(const Ship& mine, Way way, FightOrder given) {
  constexpr float timeToTurn = 4;
  bool isTurning = given == TurnLeft || given == TurnRight;
  float abeam = given == Load ? 35 : 15, astern = isTurning ? 75 : 95;
  const Broadside& facing = way.bearing < 0 ? mine.left : mine.right;
  float untilLoaded = (Ship::PlayersReloadTime() - facing.AUTO_reload) / facing.Pace();
  bool isAbeam = std::abs(std::abs(way.bearing) - 90) < abeam;
  bool isAstern = std::abs(way.bearing) > astern;
  if (!isAstern && (untilLoaded > timeToTurn || (untilLoaded > 0 && isAbeam))) return Load;
  float degrees = std::abs(std::abs(way.bearing) - 90);
  return Turn(FreeSide(mine, SideToTurn(way.bearing, given), degrees), TurnLeft, TurnRight);
}

// From nearer more than half of the balls would hit.
bool IsLongShot(const Broadside& side) { return side.Band() >= Gunnery::Middle && Aim::HitChance(side) < 50; }

FightOrder HowToAim(const Broadside& side) {
  // A ball may fly for longer than her dome still stands. But nobody believes that while he sees it.
  if (side.AimedAt()->Artef_Shld > 0) return None;
  if (SavesManager::Instance->Settings().autoshoot) return Aim;
  // Once the ring is closed, poor odds get no better by waiting: whether to fire is up to the captain.
  if (!Aim::IsWorthVolley(side)) return Aim::IsRingClosed(side) ? None : Aim;
  if (Aim::IsLastVolley(side)) return Finish;
  return IsLongShot(side) ? LongShot : Fire;
}

// Unless the enemy is even worse off.
bool IsNearlyLost(const Ship& mine, const Ship& enemy) {
  float left = V_math::Share(mine.case_HP, mine.Max_HP_case);
  return left < ShipRules::NearlySunk && left < V_math::Share(enemy.case_HP, enemy.Max_HP_case);
}

bool IsLoaded(const Broadside& side) { return side.AUTO_reload > Ship::PlayersReloadTime(); }

}  // namespace

bool OrdersInFight::IsAboutToStrike(const Telegraph& zone, const Ship& mine) {
  bool isDue = zone.WithDamage && zone.GetVisiblity && zone.DmgTimer < zone.DmgStartAfterSec;
  return isDue && zone.IsCircle() && zone.OwnerShip() != &mine;
}

const char* OrdersInFight::WordsOf(FightOrder order) { return RowOf(order).words; }
bool OrdersInFight::IsCourse(FightOrder order) { return RowOf(order).about == About::Course; }
bool OrdersInFight::IsOfOwnShip(FightOrder order) { return RowOf(order).about == About::OwnShip; }
int OrdersInFight::SideOf(FightOrder order) { return RowOf(order).side; }

const Ship& OrdersInFight::WhomToFireAt(const Ship& mine, const Ship& enemy) {
  const Ship* other = nullptr;
  for (const Broadside* side : {&mine.left, &mine.right}) {
    if (!IsLoaded(*side) || !Aim::IsWorthVolley(*side)) continue;
    if (side->AimedAt() == &enemy) return enemy;
    other = side->AimedAt().Get();
  }
  return other ? *other : enemy;
}

FightOrder OrdersInFight::Next(const Ship& mine, const Ship& enemy, FightOrder given) {
  // Towers, beasts and other captains board nobody.
  bool mayBoard = !enemy.IsTower && !enemy.IsCaptains();
  if (Readiness::Shot() == 0) return mine.debuf_P_freez && mayBoard ? Stand : Flee;
  if (Prize::IsSpared(enemy)) return Spare;
  for (const Broadside* side : {&mine.left, &mine.right})
    if (IsLoaded(*side) && side->AimedAt() == &enemy) return HowToAim(*side);
  if (mine.Ship_TargetSpeed == 0) return SetSail;
  if (IsNearlyLost(mine, enemy)) return Escape;
  // Abeam she would slip out of the lanes at their very end.
  Way way = WayTo(mine, enemy.Owner().Position());
  float reach = RangeAgainst(mine, enemy);
  if (Ref<Octopus_kraken> kraken = enemy.Get<Octopus_kraken>(); kraken && kraken->IsComing()) return Await;
  // Below the water it waits for whoever comes quite near.
  if (!enemy.canBeTargeted) return HowToCloseIn(mine, way, given);
  bool isFar = way.distance > reach * (ClosesIn(given) ? 0.85f : 0.95f);
  if (!isFar || reach <= 0) return HowToTurn(mine, way, given);
  // A tower stands on land: that begins before it.
  constexpr float wellInReach = 0.8f;
  if (enemy.IsTower) way.clear = way.distance - wellInReach * reach;
  return HowToCloseIn(mine, way, given);
}

FightOrder OrdersInFight::TowardRing(const Ship& mine, const Object& ring, FightOrder given) {
  return HowToCloseIn(mine, WayTo(mine, ring.Position()), given);
}

std::string_view OrdersInFight::WordsFor(const Broadside& volley) {
  if (3 * volley.Hits() >= 2 * volley.ZalpMAX)
    return SavesManager::Instance->Settings().autoshoot ? "mate_hit_by_gunners" : "mate_hit_well";
  bool wasWorthIt = Aim::IsWorthVolley(volley);
  if (volley.AimedAt() && !wasWorthIt && !Aim::IsRingClosed(volley)) return "mate_hit_early";
  // Where even a closed ring promises little, nearer is better.
  int farEnough = wasWorthIt && !IsLongShot(volley) ? Gunnery::Far : Gunnery::Middle;
  return volley.Band() >= farEnough ? "mate_hit_far" : "mate_hit_unlucky";
}
