#include "engine/sea/waves.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

const SeaState storm{.time = 1234.5, .storm = 1};

}  // namespace

TEST(Waves, AreSmoothInPlaceTimeAndWeather) {
  // Nothing moves faster than a steep wave, even where its cosine starts a new turn.
  SeaState later = storm, worse = storm;
  later.time += 0.02;
  worse.storm -= 0.001f;
  Waves now(storm), soon(later), weaker(worse);
  for (float x = -30; x < 30; x += 0.01f) {
    float z = x * 0.7f, height = now.Height(x, z);
    EXPECT_NEAR(now.Height(x + 0.01f, z), height, 0.01f) << x;
    EXPECT_NEAR(soon.Height(x, z), height, 0.01f) << x;
    EXPECT_NEAR(weaker.Height(x, z), height, 0.001f) << x;
  }
}

TEST(Waves, LeanTowardTheirCrests) {
  Waves waves(storm);
  float highest = -1, lowest = 1, error = 0;
  for (float x = -60; x < 60; x += 0.5f)
    for (float z = -60; z < 60; z += 0.5f) {
      // Water that rests at a place has moved to where the surface is as high as its wave.
      Vec2 moved = waves.Displacement(x, z);
      error = std::max(error, std::fabs(waves.Height(x + moved.x, z + moved.y) - waves.RoundHeight(x, z)));
      float height = waves.Height(x, z);
      highest = std::max(highest, height);
      lowest = std::min(lowest, height);
    }
  EXPECT_LT(error, (highest - lowest) * 0.06f);
  EXPECT_GT(highest, 0.25f) << "a storm has high waves";
  SeaState round = storm;
  round.choppiness = 0;
  EXPECT_EQ(Waves(round).Height(3, 4), Waves(round).RoundHeight(3, 4));
}

TEST(Waves, StayInPlaceWhenTheWorldIsMoved) {
  SeaState moved = storm;
  moved.origin = {640, -320};
  Waves before(storm), after(moved);
  for (float x = 0; x < 20; x += 1.7f)
    EXPECT_NEAR(after.Height(x - 640, x + 320), before.Height(x, x), 2e-4f);
}
