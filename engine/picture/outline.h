#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "engine/base/math.h"

// What is seen of a picture lies within these corners: its middle is at 0, its edges are at -1 and 1. Whoever draws
// puffs of smoke one over the other need not colour their empty corners.
using Outline = std::array<Vec2, 8>;

// Where a picture is not empty, roughly.
class Silhouette {
 public:
  static constexpr int Grain = 8;  // pixels

  Silhouette() = default;
  // Of a picture that is smaller by Grain: red, green, blue and alpha.
  Silhouette(int width, int height, const std::vector<uint8_t>& pixels);

  // Of a part of the whole picture, in its pixels.
  const Outline& Around(const Rect& part);

 private:
  int width = 0, height = 0;
  std::vector<bool> isSeen;
  std::map<std::pair<int, int>, Outline> known;  // by the middle of the part, in half pixels
};
