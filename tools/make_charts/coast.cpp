/*
 * Finds the lines between land and water and gives them out in two forms. Trace follows the cells'
 * sides from corner to corner into closed outlines, and both public functions start from it.
 * OutlinesOf then keeps only the points where a line turns. DrawnCoasts cuts the sides into short
 * steps, softens and ripples them, and at last holds each point close to where it began.
 */
#include "tools/make_charts/coast.h"

#include <cstdint>
#include <utility>

#include "tools/make_charts/sea_source.h"

namespace {

// In steps of a cell's side, for the sea and so many cells beyond its edge.
template <class Condition>
List<Outline> Trace(int beyond, Condition isLandInCell) {
  int columns = SeaGrid::Columns + 2 * beyond, rows = SeaGrid::Rows + 2 * beyond;
  // Outside the frame there is no land, so an outline closes along the frame where land reaches
  // it.
  auto isLand = [&](int column, int row) {
    return column >= 0 && column < columns && row >= 0 && row < rows &&
           isLandInCell(GridPlace{column - beyond, row - beyond});
  };

  // From each corner of a cell to the next one along the coast: only one, for no lands touch at a corner.
  int corners = columns + 1;
  // There is one corner more than cells in each direction. -1 says that no coast leaves the
  // corner.
  List<int> next(corners * (rows + 1), -1);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      if (!isLand(column, row)) continue;
      int corner = row * corners + column;
      // The four sides run so that land stays to the left. A lone cell at corner c gives c, c + 1,
      // c + 1 + corners, c + corners, and c again.
      if (!isLand(column, row - 1)) next[corner] = corner + 1;
      if (!isLand(column + 1, row)) next[corner + 1] = corner + 1 + corners;
      if (!isLand(column, row + 1)) next[corner + 1 + corners] = corner + corners;
      if (!isLand(column - 1, row)) next[corner + corners] = corner;
    }

  List<Outline> outlines;
  for (int first = 0; first < next.Count(); ++first) {
    Outline outline;
    // Each link is removed as it is followed. So the walk stops when it is back at its first
    // corner, and no outline is found twice.
    for (int corner = first; next[corner] >= 0; corner = std::exchange(next[corner], -1))
      outline.push_back(
          {static_cast<float>(corner % corners - beyond), static_cast<float>(corner / corners - beyond)});
    if (!outline.empty()) outlines.push_back(outline);
  }
  return outlines;
}

// ---- small coves and heads: the same on every machine

float Chance(int x, int y) {
  // Unsigned numbers wrap around by the rules of the language, so negative places and large
  // products give the same result everywhere.
  uint32_t mixed = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u;
  mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
  // The lowest 16 bits become a number from -1 to 1: 0 gives -1, and 65535 gives 1.
  return static_cast<float>((mixed ^ (mixed >> 16)) & 0xffff) / 32767.5f - 1;
}

float Waves(Vec2 place) {
  int column = static_cast<int>(std::floor(place.x)), row = static_cast<int>(std::floor(place.y));
  // Its slope is 0 at both ends, so the waves have no crease where one square meets the next.
  auto smooth = [](float t) { return t * t * (3 - 2 * t); };
  float x = smooth(place.x - std::floor(place.x)), y = smooth(place.y - std::floor(place.y));
  auto along = [&](int row) { return Lerp(Chance(column, row), Chance(column + 1, row), x); };
  return Lerp(along(row), along(row + 1), y);
}

Vec2 Ripple(Vec2 place) {
  Vec2 ripple;
  // The heights add up to 0.225 of a cell, the most that a ripple moves a point along either axis.
  for (auto [size, height] : {std::pair(1.7f, 0.12f), {0.7f, 0.07f}, {0.3f, 0.035f}})
    ripple += Vec2{Waves(place / size), Waves(place / size + Vec2{500, 500})} * height;
  return ripple;
}

constexpr int PointsPerSide = 5;

// Each point moves to the middle of those along about two cells.
Outline Softened(Outline points) {
  // A round adds half a squared step to the spread. After 50 rounds that is 25, a spread of five
  // points, which is one side of a cell.
  constexpr int rounds = 2 * PointsPerSide * PointsPerSide;
  for (int round = 0; round < rounds; ++round) {
    // The copy makes all points of a round move by the old places, whatever the order of the loop.
    Outline before = points;
    for (int i = 0; i < points.Count(); ++i)
      points[i] =
          (before[(i ? i : points.Count()) - 1] + before[i] * 2 + before[(i + 1) % points.Count()]) / 4;
  }
  return points;
}

// Without the cells' steps. To soften it alone would shrink the islands.
Outline Smooth(const Outline& points) {
  Outline soft = Softened(points), softer = Softened(soft);
  // What a second softening would take away is added back, which mostly makes up for the first
  // one.
  for (int i = 0; i < soft.Count(); ++i) soft[i] += soft[i] - softer[i];
  return soft;
}

}  // namespace

List<Outline> OutlinesOf(const SeaSource& sea) {
  List<Outline> outlines = Trace(0, [&](GridPlace cell) { return sea.IsLand(cell); });
  for (Outline& outline : outlines) {
    Outline corners;
    for (int i = 0; i < outline.Count(); ++i) {
      Vec2 from = outline[(i ? i : outline.Count()) - 1], to = outline[(i + 1) % outline.Count()];
      // A point stays when its neighbours differ in both column and row. Between 3, 2 and 5, 2 the
      // point 4, 2 is dropped; between 3, 2 and 4, 3 it is kept.
      if (from.x != to.x && from.y != to.y) corners.push_back(outline[i]);
    }
    outline = corners;
  }
  return outlines;
}

List<Outline> DrawnCoasts(const SeaSource& sea) {
  // The frame, along which Trace closes the lines, so lies four cells outside the sea.
  constexpr int beyond = 4;
  constexpr float farthest = 0.36f;  // from the cells' sides
  List<Outline> coasts;
  auto isDrawn = [&](GridPlace cell) { return sea.IsLand(cell) && sea.At(cell) != Ground::Island; };
  for (const Outline& outline : Trace(beyond, isDrawn)) {
    Outline sides;
    for (int i = 0; i < outline.Count() * PointsPerSide; ++i)
      sides.push_back(Lerp(outline[i / PointsPerSide], outline[(i / PointsPerSide + 1) % outline.Count()],
                           static_cast<float>(i % PointsPerSide) / PointsPerSide));
    Outline coast = Smooth(sides);
    for (int i = 0; i < coast.Count(); ++i) {
      Vec2 moved = coast[i] + Ripple(coast[i]) - sides[i];
      // A move of 0.72 is halved to 0.36, and shorter ones stay as they are. The larger of both as
      // divisor also keeps a move of 0 from dividing by zero.
      coast[i] = sides[i] + moved * std::min(1.0f, farthest / std::max(moved.Length(), farthest));
    }
    coasts.push_back(coast);
  }
  return coasts;
}
