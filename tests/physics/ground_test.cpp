/*
 * Checks a small square of land by the height it reports, by what a moving body meets at its shore
 * and by where rays strike it. The fixture lays five by five heights, high in the middle nine and
 * low on the rim. On the slope between them, heights and collisions answer differently, so they
 * are measured apart.
 */
#include "engine/physics/ground.h"

#include "engine/physics/query.h"
#include "tests/physics/physics_test.h"

namespace {

// Flat land that ends 3 units from its middle, where the ground falls a unit deep.
class GroundTest : public PhysicsTest {
 protected:
  GroundTest() {
    constexpr int d = -100, h = 100;
    land->Add<Ground>()->SetHeights(
        4, {d, d, d, d, d, d, h, h, h, d, d, h, h, h, d, d, h, h, h, d, d, d, d, d, d});
  }

  Ref<Object> land = Make("land", {});
};

}  // namespace

TEST_F(GroundTest, SaysHowHighItIs) {
  EXPECT_NEAR(Ground::HeightAt(1, -1), 1, 1e-4f);
  EXPECT_NEAR(Ground::HeightAt(-3, 0), 0, 1e-4f);
  EXPECT_EQ(Ground::HeightAt(5, 0), Ground::None);

  land->SetPosition({50, 0, 20});
  land->SetEuler({0, 45, 0});
  land->SetLocalScale({2, 2, 2});
  EXPECT_NEAR(Ground::HeightAt(50, 20), 2, 1e-4f);
  // Six units along the turned axis are the 3 of the shore, doubled by the scale.
  EXPECT_NEAR(Ground::HeightAt(50 + 6 / std::sqrt(2.0f), 20 + 6 / std::sqrt(2.0f)), 0, 1e-3f);
}

TEST_F(GroundTest, StopsAShipOnItsShore) {
  Ref<Body> ship = MakeBox("ship", {-8, 0, 0.3f}, {1, 0.2f, 0.3f});
  ship->velocity = {2, 0, 0};
  float furthest = -8;
  for (int i = 0; i < 40; ++i) {
    Run(0.1f);
    furthest = std::max(furthest, ship->Owner().Position().x);
  }
  // Four seconds at speed 2 would carry it to x = 0. With half its length of 1, its front is at
  // -2.2 when its middle stops at -2.7.
  EXPECT_NEAR(furthest, -2.7f, 0.1f) << "where the sea breaks on the cliff";
  EXPECT_NEAR(ship->Owner().Position().y, 0, 0.05f);
}

TEST_F(GroundTest, IsMetByRaysFromTheSeaAndFromAbove) {
  EXPECT_NEAR(Physics::CastRay({{-10, 0.1f, 0}, Right}, 20).distance, 7.76f, 0.05f);
  EXPECT_NEAR(Physics::CastRay({{0.3f, 5, 0.4f}, -Up}, 20).distance, 4, 0.01f);
  EXPECT_FALSE(Physics::RayHits({{-3.5f, 5, 0}, -Up}, 20));
}
