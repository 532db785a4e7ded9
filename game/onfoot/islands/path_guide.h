#pragma once

#include <vector>

#include "engine/base/math.h"

class Relief;

// Leads the captain over an island: along its paths, as long as they don't lead far around.
class PathGuide {
 public:
  // Where he comes when he walks on for a while.
  Vec2 Ahead(const Relief& land, Vec2 from, Vec2 to);

 private:
  void Measure(const Relief& land, Vec2 to);
  int SquareAt(Vec2 place) const;
  Vec2 MiddleOf(int square) const;

  float reach = 0;
  int columns = 0;
  Vec2 goal;
  std::vector<float> ways;  // from each square to the goal; a path is shorter than the woods
};
