#pragma once

#include <vector>

#include "engine/base/math.h"

// How the test captain finds his way over an island: by its paths, and around cliffs and water.
class IslandWay {
 public:
  // Where to go first.
  Vec3 NextStep(const Vec3& from, const Vec3& to);

 private:
  void Measure(Vec2 to);

  Vec2 goal{INFINITY, 0};
  std::vector<float> ways;  // from each square to the goal
};
