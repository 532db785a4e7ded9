/*
 * Checks how a floating body follows the sea, or does without it. The fixture places a sea and a
 * box with Buoyancy, and each test sets a few switches, runs the physics and reads height, tilt or
 * speed. Depth is the height of the water above the hull's middle, so it is negative when she
 * rides high.
 */
#include "game/ships/buoyancy.h"

#include "engine/picture/mesh_renderer.h"
#include "engine/sea/sea.h"
#include "tests/physics/physics_test.h"

namespace {

class BuoyancyTest : public PhysicsTest {
 protected:
  BuoyancyTest() {
    body->drag = 0.5f;
    body->turnDrag = 1;
    floats->LoadFromDescriptor({.size = {0.3f, 1}, .magnitude = 4, .CenterOfMassOffset = -0.05f});
  }

  float Depth() const { return sea->Height(hull.Position().x, hull.Position().z) - hull.Position().y; }
  // The clamp keeps rounding from handing acos more than 1. A hull upside down therefore reads 90
  // degrees, not 180.
  float Tilt() const { return std::acos(Clamp01(hull.UpAxis().y)) * RadToDeg; }

  Ref<Sea> sea = Make("Sea", {})->Add<Sea>();
  Ref<Body> body = MakeBox("Hull", {3, 2, 5}, {0.3f, 0.2f, 1});
  Object& hull = body->Owner();
  Ref<Buoyancy> floats = hull.Add<Buoyancy>();
};

TEST_F(BuoyancyTest, AHullRidesTheWavesThatThePictureShows) {
  for (bool isAccurate : {true, false}) {
    floats->moreAccurate = isAccurate;
    float deepest = 0, low = 1, high = -1, tilt = 0;
    // Twenty seconds of waves. The least rise and tilt are checked as well, since a hull that
    // never moved would pass the upper limits.
    for (int frame = 0; frame < 1200; ++frame) {
      Run(1 / 60.0f);
      deepest = std::max(deepest, std::fabs(Depth()));
      low = std::min(low, hull.Position().y);
      high = std::max(high, hull.Position().y);
      tilt = std::max(tilt, Tilt());
    }
    EXPECT_LT(deepest, 0.06f);
    EXPECT_GT(high - low, 0.15f);
    EXPECT_GT(tilt, 2);
    EXPECT_LT(tilt, 20);
  }
}

TEST_F(BuoyancyTest, WithTheSeaSwitchedOffItSettlesLevelAtHeightZero) {
  floats->SlicesX = floats->SlicesZ = 1;
  hull.SetEuler({10, 30, -20});
  Run(1);
  sea->SetEnabled(false);
  Run(10);
  EXPECT_NEAR(hull.Position().y, 0, 0.001f);
  EXPECT_LT(Tilt(), 0.2f);
}

TEST_F(BuoyancyTest, AShipNeverCapsizesAndKeepsItsHeading) {
  floats->correction_enabled = true;
  RunSteps(1);
  hull.SetEuler({0, 120, 80});
  RunSteps(2);
  // A list of 80 degrees is brought back to 45 while the heading of 120 stays.
  EXPECT_NEAR(SignedDegrees(hull.Euler().z), 45, 2);
  EXPECT_NEAR(hull.Euler().y, 120, 1);
}

TEST_F(BuoyancyTest, ItSinksAsFastAsItsWeightsSayAndANewSeaBringsItBack) {
  Run(1);
  floats->Sink(true);
  Run(4);
  // The weights against the floats' damping and the body's drag. Waves lift it and let it fall again.
  float from = hull.Position().y, seconds = 12;
  Run(seconds);
  // The pull of -0.1 over a resistance of 4 * 0.6 + 0.5 = 2.9 gives about -0.034 a second, some
  // 0.41 in twelve seconds.
  EXPECT_NEAR((hull.Position().y - from) / seconds, -0.1f / (4 * 0.6f + 0.5f), 0.004f);

  InGameEventManager::SendEvent(InGameEvents::OnOceanQualityChanged);
  EXPECT_NEAR(Depth(), 0, 0.005f);
}

TEST_F(BuoyancyTest, WhatNobodySeesMayRest) {
  hull.Add<MeshRenderer>();
  // Gravity is switched on here so that its being off afterwards shows that the floats put the
  // body to rest.
  body->gravity = floats->cvisible = floats->wvisible = floats->svisible = floats->WindAffectsPosition = true;
  RunSteps(1);
  Vec3 place = hull.Position();
  Run(2);
  EXPECT_FALSE(body->gravity);
  EXPECT_EQ(hull.Position(), place);
}

TEST_F(BuoyancyTest, DriftwoodGoesWithTheWind) {
  floats->WindAffectsPosition = floats->ChoppynessAffectsPosition = true;
  floats->WindFactor = 1;
  Run(20);
  // The way from the place where the box was made, with height left out.
  Vec3 way = hull.Position() - Vec3{3, 0, 5};
  EXPECT_GT(Dot(Vec2{way.x, way.z}, Waves::WindDirection()), 4);
}

TEST_F(BuoyancyTest, ABodySlidesDownItsOwnPitch) {
  floats->xAngleAddsSliding = true;
  floats->slideFactor = 1;
  hull.SetEuler({30, 0, 0});
  RunSteps(5);
  EXPECT_GT(body->velocity.z, 0.1f);
}

}  // namespace
