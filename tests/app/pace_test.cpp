/*
 * Feeds a Pace the clock readings of screens showing 20 to 1000 pictures a second and counts the
 * frames it hands out: about 600 in ten seconds, whatever the screen.
 */
#include "engine/app/pace.h"

#include <gtest/gtest.h>

namespace {

// Frames in ten seconds with a picture every so often.
int FramesOf(double picturesPerSecond) {
  Pace pace(0);
  int frames = 0;
  for (int i = 1; i <= 10 * picturesPerSecond; ++i) frames += pace.Take(i / picturesPerSecond).frames;
  return frames;
}

}  // namespace

TEST(Pace, RunsSixtyFramesASecondOnAnyScreen) {
  for (double screen : {20.0, 30.0, 50.0, 59.94, 60.0, 75.0, 144.0, 1000.0})
    EXPECT_NEAR(FramesOf(screen), 600, 1) << screen;
}

TEST(Pace, MakesOneLongFrameOfAGap) {
  Pace pace(100);
  Pace::Due due = pace.Take(102);
  EXPECT_EQ(due.frames, 1);
  EXPECT_EQ(due.seconds, 2);
  // A millisecond after the long frame is too soon for another one.
  EXPECT_EQ(pace.Take(102.001).frames, 0);
}
