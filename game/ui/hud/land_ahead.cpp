#include "game/ui/hud/land_ahead.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/onfoot/islands/landing_ring.h"
#include "game/ships/helm_state.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship_state.h"

static const ComponentClass<LandAhead> registered("LandAhead");

void LandAhead::Fields(FieldList& f) {
  f.Content("TurnLeft", &LandAhead::TurnLeft);
  f.Content("TurnRight", &LandAhead::TurnRight);
}

LandAhead::Side LandAhead::Cried() {
  Ref<LandAhead> lookout = World::First<LandAhead>();
  return lookout ? lookout->side : None;
}

void LandAhead::Advise(Side side) {
  if (Ref<LandAhead> lookout = World::First<LandAhead>()) lookout->advised = side;
}

void LandAhead::OnFrame() {
  constexpr float period = 0.25f;
  untilLook -= Time::Frame();
  // A new ship has no body before her first run.
  if (untilLook > 0 || !MyShip() || !MyShip()->rigidBody) return;
  untilLook = period;
  side = LandingRing::IsAhead() ? None : SideToTurn(*MyShip());
  TurnLeft->SetActive(side == Left);
  TurnRight->SetActive(side == Right);
}

LandAhead::Side LandAhead::RudderOf(const ShipState& ship) {
  constexpr float clearly = 0.5f;
  float rudder = ship.Ship_RotationChange;
  return rudder < -clearly ? Left : rudder > clearly ? Right : None;
}

// How many degrees it is to this side until a stretch of water lies open that is wide enough for her.
int LandAhead::TurnTo(Side side, const ShipState& ship, float sight) {
  constexpr int step = 10, astern = 180, wideEnough = 3;
  int open = 0;
  for (int offBow = 0; offBow <= astern; offBow += step) {
    open = WaterToward(ship, static_cast<float>(side * offBow), sight) < sight ? 0 : open + 1;
    if (open == wideEnough) return offBow;
  }
  return astern + step;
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
  constexpr int abeam = 90, clearlyWorse = 60;
  Side turning = side != None ? side : advised != None ? advised : RudderOf(ship);
  if (turning != None) {
    int there = TurnTo(turning, ship, reach), back = TurnTo(turning == Left ? Right : Left, ship, reach);
    if (there <= std::max(abeam, back + clearlyWorse)) return turning;
  }
  for (float sight : {2 * reach, reach}) {
    int left = TurnTo(Left, ship, sight), right = TurnTo(Right, ship, sight);
    if (left != right) return left < right ? Left : Right;
  }
  return Left;
}
