/*
 * Turns the alpha of a shrunken picture into eight-cornered outlines. The constructor keeps one
 * flag for each pixel; Around measures how far the seen cells of a part reach along eight ways,
 * and Corner joins neighbouring limits. Results stay in a map, so a middle met again needs no
 * scan.
 */
#include "engine/picture/outline.h"

#include <algorithm>

namespace {

// Eight ways out of the middle, one after the other.
constexpr std::array<Vec2, 8> Ways{
    {{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}}};

// Where the lines meet that close off two neighbouring ways.
Vec2 Corner(size_t way, float reach, float nextReach) {
  // Solves p·a = reach and p·b = nextReach: ways (1, 0) and (1, 1) with reaches 1 and 2 meet at
  // (1, 1).
  Vec2 a = Ways[way], b = Ways[(way + 1) % Ways.size()];
  return Vec2{reach * b.y - nextReach * a.y, nextReach * a.x - reach * b.x} / (a.x * b.y - a.y * b.x);
}

}  // namespace

Silhouette::Silhouette(int width, int height, const std::vector<uint8_t>& pixels)
    : width(width), height(height) {
  for (size_t i = 3; i < pixels.size(); i += 4) isSeen.push_back(pixels[i] > 0);
}

const Outline& Silhouette::Around(const Rect& part) {
  Vec2 middle = part.Center();
  auto [found, isNew] = known.try_emplace({Truncate(middle.x * 2), Truncate(middle.y * 2)});
  if (!isNew) return found->second;

  std::array<float, Ways.size()> reach{};
  // Without pixels the outline is the full square; diagonals reach 2 because their ways are not of
  // unit length.
  if (isSeen.empty()) reach = {1, 2, 1, 2, 1, 2, 1, 2};
  auto clipped = [](float place) { return Clamp(place, -1, 1); };
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column) {
      if (!isSeen[static_cast<size_t>(row * width + column)]) continue;
      Rect cell{Vec2{static_cast<float>(column), static_cast<float>(row)} * Grain, {Grain, Grain}};
      if (!cell.Overlaps(part)) continue;
      for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
        Vec2 off = (cell.min + cell.size * corner - middle) * Vec2{2 / part.size.x, 2 / part.size.y};
        for (size_t way = 0; way < Ways.size(); ++way)
          reach[way] = std::max(reach[way], clipped(off.x) * Ways[way].x + clipped(off.y) * Ways[way].y);
      }
    }
  for (size_t way = 0; way < Ways.size(); ++way)
    found->second[way] = Corner(way, reach[way], reach[(way + 1) % Ways.size()]);
  return found->second;
}
