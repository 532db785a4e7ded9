/*
 * Gives gun tests a player's ship that is ready to fire and a way to place targets in front of a
 * chosen side. SetUp silences enemy guns and loads both sides; Abeam then spawns a ship and runs
 * frames until that side aims at her. The helpers work on the one ship, helm and profile of the
 * running game, so they may be called only after SetUp.
 */
#pragma once

#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/ships/aditional_canons.h"
#include "game/ships/canon_ball.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "tests/ships/fleet_test.h"

// The player's ship with both sides loaded, and enemies that lie still and hold their fire.
class GunsTest : public FleetTest {
 protected:
  static constexpr int Hostile = 105;

  void SetUp() override {
    FleetTest::SetUp();
    Ship::isDisabledEnemyFiring = AditionalCanons::isDisabledAdditionalCannons = true;
    Settings().cinematicCameraDuration = 0;
    Load();
  }

  static NewControlling& Helm() { return *NewControlling::singletone; }
  static const Tovar& Goods(std::string_view id) {
    return TowarListLoad::singletone->Tovars[TowarListLoad::singletone->GetTypeByID(id)];
  }
  static int StackOf(std::string_view id) { return Profile().FindStack(Goods(id)._SysIndex, 0); }
  // A reference into the profile, following whatever ammunition is selected at the time of the
  // call; writing to it changes the real stock.
  static int_z& Stock() { return Profile().itemCount[Profile().selectedAmunition_index]; }

  static void Load() { Me().left.AUTO_reload = Me().right.AUTO_reload = 100; }
  // On a parallel course, so far off that side. It is in the lane when this returns.
  static Ship& Abeam(const Broadside& side, float distance, const ShipParams& params = Class("Galleon")) {
    // The left side lies along the positive RightAxis, hence the sign.
    Vec3 offset = Me().Owner().RightAxis() * (side.isLeft ? distance : -distance);
    Ref<Ship> ship =
        Spawn(params,
              {.Flag = Hostile, .SpounX = offset.x, .SpounY = offset.z, .Angle = Me().Ship_RotationCurr360});
    EXPECT_TRUE(Until([&] { return side.AimedAt() == ship; }));
    return *ship;
  }
  // The condition is tested before the first frame and once more after the last, so success in
  // frame 240 still counts. It returns false on running out of time instead of failing the test
  // itself.
  static bool Until(const std::function<bool()>& holds, int frames = 240) {
    while (!holds() && frames-- > 0) Frames(1);
    return holds();
  }
  // Counts balls that exist but are inactive, which are those not yet fired; empty places are
  // skipped.
  static int Waiting(const Broadside& side) {
    return static_cast<int>(std::ranges::count_if(
        side.canonBalls, [](const Ref<CanonBall>& ball) { return ball && !ball->Owner().IsActive(); }));
  }
};
