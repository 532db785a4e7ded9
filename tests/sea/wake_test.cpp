/*
 * Sails a ship frame by frame and measures the trail that Wake leaves on the sea, through a move
 * of the world, a sudden change of place, a way astern and a long rest.
 */
#include "engine/sea/wake.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/object.h"
#include "engine/sea/sea.h"

namespace {

// Ahead, along its -z.
void Sail(Object& ship, float speed, int frames) {
  for (int i = 0; i < frames; ++i) {
    ship.SetPosition(ship.Position() - ship.ForwardAxis() * (speed / 60));
    Engine::RunFrame(1 / 60.0);
  }
}

}  // namespace

TEST(Wake, FollowsAShipAndIsForgotten) {
  Ref<Sea> sea = Object::Create("sea")->Add<Sea>();
  Ref<Object> ship = Object::Create("ship");
  Ref<Wake> wake = ship->Add<Wake>();
  Sail(*ship, 0.5f, 360);
  EXPECT_NEAR(wake->Speed(), 0.5f, 0.02f);
  auto length = [&] { return (wake->Trail().front().place - wake->Trail().back().place).Length(); };
  // 360 frames are 6 seconds, and at a speed of 0.5 that makes a way of 3.
  EXPECT_NEAR(length(), 3, 0.3f);
  EXPECT_GT(wake->Trail().back().place.y, ship->Position().z) << "it begins at the stern";

  // The world is moved back to its origin: the trail stays where it is on the sea.
  ship->SetPosition(ship->Position() + Vec3{100, 0, 50});
  sea->SetOrigin({-100, -50});
  Sail(*ship, 0.5f, 1);
  EXPECT_NEAR(length(), 3, 0.3f);

  ship->SetPosition({7, 0, 7});
  Sail(*ship, 0.5f, 30);
  // This jump comes without a move of the sea's origin, so the old trail must go. What is left is
  // the new way of 0.5 * 0.5 = 0.25.
  EXPECT_LT(length(), 1) << "none on the way to where it was set down";

  Sail(*ship, 0.5f, 360);
  Sail(*ship, -0.5f, 120);
  for (const Wake::Mark& mark : wake->Trail())
    EXPECT_GE(mark.place.y, wake->Trail().back().place.y - 0.02f) << "none below a ship that goes astern";

  Sail(*ship, 0, 60 * 12);
  EXPECT_LT(length(), 0.1f);
  EXPECT_LT(wake->Speed(), 0.01f);
  Engine::Reset();
}
