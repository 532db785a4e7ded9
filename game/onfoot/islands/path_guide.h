#pragma once

#include <vector>

#include "engine/base/math.h"

class Relief;

// Leads over the island on which the captain walks: along its paths, as long as they don't lead far around.
class PathGuide {
 public:
  // Where somebody comes who walks on for so long a way.
  Vec3 Ahead(const Vec3& from, const Vec3& to, float way);

 private:
  void Measure(const Relief& land, Vec2 from, Vec2 to);
  int SquareAt(Vec2 place) const;
  Vec2 MiddleOf(int square) const;

  float reach = 0;
  int columns = 0;
  Vec2 goal;
  std::vector<float> ways;  // from each square to the goal; a path is shorter than the woods
};
