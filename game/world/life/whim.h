#pragma once

#include "engine/base/time.h"
#include "game/core/chance.h"

// What comes over a thing now and then, each time after a while that chance decides.
class Whim {
 public:
  explicit Whim(float firstSeconds = 0) : left(firstSeconds) {}

  // To be asked once a frame.
  bool Comes(float leastSeconds, float mostSeconds) {
    left -= Time::Frame();
    if (left >= 0) return false;
    left = Chance::show.Range(leastSeconds, mostSeconds);
    return true;
  }

 private:
  float left;
};
