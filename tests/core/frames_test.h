#pragma once

#include <gtest/gtest.h>

#include <cmath>

#include "engine/app/engine.h"

// For tests that let time pass, and leave nothing to the next one.
class FramesTest : public testing::Test {
 protected:
  ~FramesTest() override { Engine::Reset(); }

  static void Frames(long count) {
    while (count-- > 0) Engine::RunFrame(1.0 / 60);
  }
  static void Seconds(double seconds) { Frames(std::lround(seconds * 60)); }
};
