/*
 * Drives a kinematic ship in small steps past things that carry GivesWay, checking at each step
 * that they keep clear, then takes the ship far off and expects them back at their old places.
 */
#include "engine/sea/gives_way.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "tests/physics/physics_test.h"

class GivesWayTest : public PhysicsTest {};

TEST_F(GivesWayTest, ABoatLetsAShipPassAndComesBack) {
  Ref<Object> boat = Make("boat", {0.1f, 0, 0}), ship = Make("ship", {0, 0, -3});
  boat->Add<GivesWay>();
  ship->Add<Body>()->kinematic = true;
  ship->Add<BoxCollider>()->SetSize({0.4f, 0.4f, 1.6f});
  for (float z = -3; z < 3; z += 0.01f) {
    ship->SetPosition({0, 0, z});
    RunSteps(1);
    // The ship is 0.4 wide and 1.6 long, so while its centre is within 0.8 of the boat along z,
    // the boat must be beyond its side at x = 0.2.
    EXPECT_TRUE(boat->Position().x > 0.2f || std::abs(z) > 0.8f) << z;
  }
  ship->SetPosition({0, 0, 9});
  Run(10);
  EXPECT_NEAR(boat->Position().x, 0.1f, 0.001f);
}

TEST_F(GivesWayTest, FloesThatAShipMovesAsideKeepApartAndComeBack) {
  constexpr float wide = 0.35f;
  Ref<Object> field = Make("field", {}), ship = Make("ship", {0, 0, -3});
  Ref<Object> near = Make("near", {0.1f, 0, 0.1f}, field), far = Make("far", {0.9f, 0, 0}, field);
  for (const Ref<Object>& floe : {near, far}) floe->Add<GivesWay>()->around = wide;
  ship->Add<Body>()->kinematic = true;
  ship->Add<BoxCollider>()->SetSize({0.8f, 0.4f, 1.6f});
  float farthest = 0;
  for (float z = -3; z < 3; z += 0.01f) {
    ship->SetPosition({0, 0, z});
    RunSteps(1);
    EXPECT_GT((near->Position() - far->Position()).Length(), 1.9f * wide) << z;
    farthest = std::max(farthest, far->Position().x);
  }
  // The ship's side reaches x = 0.4 and far's rim starts at 0.9 - 0.35 = 0.55, so a floe outside
  // the ship's path has moved by 0.4 too.
  EXPECT_GT(farthest, 1.3f);
  ship->SetPosition({0, 0, 9});
  Run(10);
  EXPECT_NEAR(near->Position().x, 0.1f, 0.002f);
  EXPECT_NEAR(far->Position().x, 0.9f, 0.002f);
}
