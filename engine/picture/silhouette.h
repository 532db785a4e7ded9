#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

#include "engine/base/math.h"

// Where a picture is not empty, roughly. Whoever draws puffs of smoke one over the other need not colour
// their empty margins.
class Silhouette {
 public:
  static constexpr int Grain = 8;  // pixels

  Silhouette() = default;
  // Of a picture that is smaller by Grain: red, green, blue and alpha.
  Silhouette(int width, int height, const std::vector<uint8_t>& pixels);

  // What is seen of a part of the whole picture, which is given in its pixels: from -1 to 1 across and
  // upwards.
  const Rect& Within(const Rect& part);

 private:
  int width = 0, height = 0;
  std::vector<bool> isSeen;
  std::map<std::array<int, 4>, Rect> known;  // by the part: where it begins, and its size, in pixels
};
