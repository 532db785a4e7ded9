#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship_state.h"

// Cries out while the ship steers for land, and lights the button that turns her clear of it: the player may
// be looking back at an enemy.
class LandAhead : public Component {
 public:
  Ref<Object> TurnLeft, TurnRight;

  static void Fields(FieldList& f) {
    f.Content("TurnLeft", &LandAhead::TurnLeft);
    f.Content("TurnRight", &LandAhead::TurnRight);
  }

  void OnFrame() override {
    constexpr float period = 0.25f;
    untilLook -= Time::Frame();
    // A new ship has no body before her first run.
    if (untilLook > 0 || !MyShip() || !MyShip()->rigidBody) return;
    untilLook = period;
    side = SideToTurn(*MyShip());
    TurnLeft->SetActive(side == Left);
    TurnRight->SetActive(side == Right);
  }

 private:
  enum Side { Left = -1, None, Right };

  // How many degrees it is to this side until a stretch of water lies open that is wide enough for her.
  static int TurnTo(Side side, const ShipState& ship, float sight) {
    constexpr int step = 10, astern = 180, wideEnough = 3;
    int open = 0;
    for (int offBow = 0; offBow <= astern; offBow += step) {
      open = WaterToward(ship, static_cast<float>(side * offBow), sight) < sight ? 0 : open + 1;
      if (open == wideEnough) return offBow;
    }
    return astern + step;
  }

  Side SideToTurn(const ShipState& ship) const {
    // Hard over, she needs half of these to turn away.
    constexpr float seconds = 8, besideHull = 5, clearlyMore = 1.2f;
    // Where she lies aground she has no way on, and still has to turn.
    float reach = 1.5f + ship.rigidBody->velocity.Length() * seconds;
    if (side != None) reach *= clearlyMore;
    auto isLand = [&](float offBow) { return WaterToward(ship, offBow, reach) < reach; };
    if (ship.Ship_TargetSpeed == 0 || !(isLand(0) || isLand(-besideHull) || isLand(besideHull))) return None;
    // The cry shall neither lead her from one rock onto the next, nor tell her to turn back in mid-turn.
    constexpr int mindChangesFor = 30;
    for (float sight : {2 * reach, reach}) {
      int left = TurnTo(Left, ship, sight), right = TurnTo(Right, ship, sight);
      if (side != None) (side == Left ? left : right) -= mindChangesFor;
      if (left != right) return left < right ? Left : Right;
    }
    return Left;
  }

  Side side = None;
  float untilLook = 0;
};

static const ComponentClass<LandAhead> registered("LandAhead");
