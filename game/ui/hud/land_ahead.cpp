#include "game/ui/hud/land_ahead.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/micro_event.h"
#include "game/onfoot/islands/landing_ring.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/helm_state.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship_state.h"
#include "game/town/town_detector.h"

static const ComponentClass<LandAhead> registered("LandAhead");

namespace {

// A ring on the water that stops her.
struct Ring {
  Vec3 place;
  float radius;
};

// That the captain wants to reach: beside a prize, or where a script awaits him.
std::optional<Ring> RingInSight(const ShipState& ship) {
  constexpr float inSight = 16, besidePrize = 0.6f;
  Vec3 here = ship.Owner().Position();
  if (Ref<Object> prize = BoardingRing::NearestTo(here, inSight)) return Ring{prize->Position(), besidePrize};
  if (Now::Combat()) return {};  // no other one stops her then
  for (const MicroEvent& place : World::All<MicroEvent>())
    if (place.CHECK_VISIT && !place.CHECK_KILL && (place.Goal() - here).Length() < inSight)
      return Ring{place.Goal(), MicroEvent::CircleRadius};
  return {};
}

// She comes into it before she comes to any land.
bool IsBoundFor(const Ring& ring, const ShipState& ship) {
  Vec3 way = ship.Owner().ToLocal(ring.place);
  if (way.z > 0 || std::abs(way.x) > ring.radius) return false;
  float until = std::max(-way.z - std::sqrt(ring.radius * ring.radius - way.x * way.x), 0.0f);
  return WaterToward(ship, 0, until) >= until;
}

// They come out to meet her, and furl her sails.
bool IsBoundForHarbour(const ShipState& ship) {
  constexpr float reach = 5.5f;
  for (const TownDetector& harbour : World::All<TownDetector>())
    if (!harbour.AskOnce && IsBoundFor({harbour.Owner().Position(), reach}, ship)) return true;
  return false;
}

}  // namespace

void LandAhead::Fields(FieldList& f) {
  f.Content("TurnLeft", &LandAhead::TurnLeft);
  f.Content("TurnRight", &LandAhead::TurnRight);
}

LandAhead::Side LandAhead::Cried() {
  Ref<LandAhead> lookout = World::First<LandAhead>();
  return lookout ? lookout->side : None;
}

LandAhead::Side LandAhead::Advised() {
  Ref<LandAhead> lookout = World::First<LandAhead>();
  return lookout ? lookout->advised : None;
}

void LandAhead::Advise(Side side) {
  if (Ref<LandAhead> lookout = World::First<LandAhead>()) lookout->advised = side;
}

void LandAhead::OnFrame() {
  constexpr float period = 0.25f, shortly = 5;
  // The first page at the quay stops the time, and his last cry would stay on behind it.
  if (Whereabouts::InHarbour()) return FallSilent();
  untilLook -= Time::Frame();
  // A new ship has no body before her first run.
  if (untilLook > 0 || !MyShip() || !MyShip()->rigidBody) return;
  untilLook = period;
  Side found = IsExpected(*MyShip()) ? None : SideToTurn(*MyShip());
  // Whoever turns against the cry and comes clear has seen the land: nobody argues with him, or tells him to
  // do what he does.
  const bool turnsClear = found != None && found == RudderOf(*MyShip()) && Turns(*MyShip());
  hasSeenLand = turnsClear && (hasSeenLand || found == -lastCried);
  if (hasSeenLand) lastCried = std::exchange(found, None);
  // In mid-turn a single look may find the other side. He calls her back when he is sure.
  constexpr int sure = 6;
  doubts = found != None && found == -lastCried ? doubts + 1 : 0;
  if (doubts == 0 || doubts == sure) {
    side = found;
    doubts = 0;
  }
  sinceCry = side == None ? sinceCry + period : 0;
  if (side != None) criedFor = side == lastCried ? criedFor + period : 0;
  if (side != None || sinceCry > shortly) lastCried = side;
  TurnLeft->SetActive(side == Left);
  TurnRight->SetActive(side == Right);
}

void LandAhead::FallSilent() {
  side = lastCried = None;
  TurnLeft->SetActive(false);
  TurnRight->SetActive(false);
}

LandAhead::Side LandAhead::RudderOf(const ShipState& ship) {
  constexpr float clearly = 0.5f;
  float rudder = ship.Ship_RotationChange;
  return rudder < -clearly ? Left : rudder > clearly ? Right : None;
}

bool LandAhead::Turns(const ShipState& ship) {
  constexpr float underWay = 0.15f;
  return ship.rigidBody->spin.y * static_cast<float>(RudderOf(ship)) > underWay;
}

// How much water lies there, out to so far away.
float LandAhead::WaterOn(Side side, const ShipState& ship, float sight) {
  constexpr int step = 20, astern = 180;
  float water = 0;
  for (int offBow = step; offBow < astern; offBow += step)
    water += WaterToward(ship, static_cast<float>(side * offBow), sight);
  return water;
}

bool LandAhead::IsExpected(const ShipState& ship) {
  if (NewControlling::PointTarget) return true;  // the helmsman finds his way around it
  std::optional<Ring> ring = RingInSight(ship);
  return LandingRing::IsAhead() || IsBoundForHarbour(ship) || (ring && IsBoundFor(*ring, ship));
}

// None when it lies behind the land: there is a way around either end of that.
LandAhead::Side LandAhead::SideOfRing(const ShipState& ship) {
  const std::optional<Ring> ring = RingInSight(ship);
  if (!ring || IsBehindLand(ship, ring->place, ring->radius)) return None;
  return ship.Owner().ToLocal(ring->place).x > 0 ? Left : Right;
}

LandAhead::Side LandAhead::SideToTurn(const ShipState& ship) const {
  // In a fight she may have to go near land, and a cry too many costs her a broadside.
  constexpr float besideHull = 5, clearlyMore = 1.2f, inFight = 0.7f;
  float reach = RoomToTurnAway(ship);
  if (HelmState::Opponent) reach *= inFight;
  if (side != None) reach *= clearlyMore;
  auto isLand = [&](float offBow) { return WaterToward(ship, offBow, reach) < reach; };
  if (ship.Ship_TargetSpeed == 0 || !(isLand(0) || isLand(-besideHull) || isLand(besideHull))) return None;
  // The cry shall neither tell her to turn back in mid-turn, nor lead her from one rock onto the next.
  constexpr float abeam = 90, clearlyWorse = 60, understood = 1.5f, alike = 20, moment = 1;
  float left = TurnToOpenWater(ship, Left, reach), right = TurnToOpenWater(ship, Right, reach);
  auto turnTo = [&](Side way) { return way == Left ? left : right; };
  // Whoever turns already hears that he shall go on, unless the other side is clearly better. Once he has
  // heard that, and still comes clear on his own side, he has seen the land: nobody argues with him.
  const Side rudder = RudderOf(ship);
  const bool turns = Turns(ship);
  if (rudder != None && turnTo(rudder) < Blocked &&
      turnTo(rudder) <= turnTo(Side(-rudder)) + (turns ? clearlyWorse : alike))
    return rudder;
  if (turns && lastCried == -rudder && turnTo(rudder) < Blocked)
    return criedFor < understood ? lastCried : None;
  Side told = lastCried != None ? lastCried : advised;
  if (told != None && turnTo(told) < Blocked && turnTo(told) <= turnTo(Side(-told)) + clearlyWorse)
    return told;
  // Else he goes where he wants to, if there is water even when he needs a moment before he turns; or to
  // where most of it is.
  const float onward = moment * ship.rigidBody->velocity.Length();
  const float lateLeft = TurnToOpenWater(ship, Left, reach, onward),
              lateRight = TurnToOpenWater(ship, Right, reach, onward);
  Side ring = SideOfRing(ship);
  if (ring != None && turnTo(ring) <= abeam && (ring == Left ? lateLeft : lateRight) < Blocked) return ring;
  if (std::min(lateLeft, lateRight) < Blocked) {
    left = std::max(left, lateLeft);
    right = std::max(right, lateRight);
  }
  // Past the nearer end of what lies ahead, as he would steer himself, unless much else is in the way there.
  const float past = CoursePastLand(ship, 0, reach, 0);
  const Side nearer = past < 0 ? Left : past > 0 ? Right : None;
  if (nearer != None && turnTo(nearer) < Blocked && turnTo(nearer) <= turnTo(Side(-nearer)) + clearlyWorse)
    return nearer;
  if (std::abs(left - right) > alike) return left < right ? Left : Right;
  return WaterOn(Left, ship, 3 * reach) >= WaterOn(Right, ship, 3 * reach) ? Left : Right;
}
