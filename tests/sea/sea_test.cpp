/*
 * Runs the sea through ten seconds of rising storm, a pause and a move of its origin, and checks
 * that its height at one place does not jump.
 */
#include "engine/sea/sea.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/time.h"
#include "engine/scene/object.h"

TEST(Sea, FollowsTheWeatherWithoutAJump) {
  Ref<Sea> sea = Object::Create("sea")->Add<Sea>();
  ASSERT_TRUE(sea->HasData());
  Engine::RunFrame(1 / 60.0);
  Engine::RunFrame(1 / 60.0);

  sea->weatherIntensity = 1;
  float calm = sea->Wind().Length(), height = sea->Height(2, 3);
  for (int i = 0; i < 600; ++i) {
    Engine::RunFrame(1 / 60.0);
    EXPECT_NEAR(sea->Height(2, 3), height, 0.01f);
    height = sea->Height(2, 3);
  }
  EXPECT_LT(calm, 0.3f);
  EXPECT_GT(sea->Wind().Length(), 0.95f);

  Time::SetScale(0);
  Engine::RunFrame(1 / 60.0);
  EXPECT_EQ(sea->Height(2, 3), height) << "the sea stands still while the game is paused";
  sea->SetOrigin({100, 50});
  // With the origin at {100, 50}, the water that was at {2, 3} is found at {-98, -47}, without a
  // frame in between.
  EXPECT_NEAR(sea->Height(2 - 100, 3 - 50), height, 1e-4f) << "at once";
  Engine::Reset();
}
