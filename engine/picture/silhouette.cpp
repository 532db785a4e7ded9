/*
 * Keeps one bit for each cell of a shrunken picture, and from these works out, once for each part
 * asked for, the box around what is seen there.
 */
#include "engine/picture/silhouette.h"

#include <algorithm>

Silhouette::Silhouette(int width, int height, const std::vector<uint8_t>& pixels)
    : width(width), height(height) {
  for (size_t i = 3; i < pixels.size(); i += 4) isSeen.push_back(pixels[i] > 0);
}

const Rect& Silhouette::Within(const Rect& part) {
  static constexpr Rect All{{-1, -1}, {2, 2}};
  if (isSeen.empty()) return All;
  // Parts that differ by fractions of a pixel share one entry. References into a std::map outlast
  // later insertions.
  auto [found, isNew] = known.try_emplace(
      {Truncate(part.min.x), Truncate(part.min.y), Truncate(part.size.x), Truncate(part.size.y)});
  if (!isNew) return found->second;

  Vec2 middle = part.Center();
  Rect seen;
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column) {
      Rect cell{Vec2{static_cast<float>(column), static_cast<float>(row)} * Grain, {Grain, Grain}};
      if (isSeen[static_cast<size_t>(row * width + column)] && cell.Overlaps(part)) seen = seen.With(cell);
    }
  // In a part from 0 to 64, an edge at 16 gives (16 - 32) * 2 / 64 = -0.5.
  auto share = [&](Vec2 place) {
    Vec2 off = (place - middle) * Vec2{2 / part.size.x, 2 / part.size.y};
    return Vec2{Clamp(off.x, -1, 1), Clamp(off.y, -1, 1)};
  };
  Vec2 low = share(seen.min);
  return found->second = {low, share(seen.Max()) - low};
}
