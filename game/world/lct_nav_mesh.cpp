#include "game/world/lct_nav_mesh.h"

#include <algorithm>
#include <limits>
#include <queue>

namespace {

int SignOf(int value) { return (value > 0) - (value < 0); }

GridPlace operator+(GridPlace a, GridPlace b) { return {a.column + b.column, a.row + b.row}; }
GridPlace operator-(GridPlace a, GridPlace b) { return {a.column - b.column, a.row - b.row}; }

float Distance(GridPlace a, GridPlace b) {
  GridPlace way = a - b;
  return std::hypot(static_cast<float>(way.column), static_cast<float>(way.row));
}

// Whether a cell comes too near to the straight way from (0, 0) to `way`. Both ends are middles of water.
bool IsTooNear(GridPlace cell, GridPlace way) {
  auto dx = static_cast<float>(way.column), dy = static_cast<float>(way.row);
  auto x = static_cast<float>(cell.column), y = static_cast<float>(cell.row);
  // All distances are multiplied by the way's length.
  float aside = x * dy - y * dx;
  float length = std::hypot(dx, dy);
  if (std::fabs(aside) - (std::fabs(dx) + std::fabs(dy)) / 2 >= LctNavMesh::Clearance * length) return false;
  // The corner that comes nearest lies beside the way, or before or behind it.
  float half = aside > 0 ? 0.5f : -0.5f;
  float cornerX = x - half * static_cast<float>(SignOf(way.row));
  float cornerY = y + half * static_cast<float>(SignOf(way.column));
  float ahead = cornerX * dx + cornerY * dy;
  return ahead > 0 && ahead < length * length;
}

}  // namespace

void LctNavMesh::createDomain(const Rect& domain) {
  origin = domain.min;
  columns = RoundEven(domain.size.x);
  rows = RoundEven(domain.size.y);
}

void LctNavMesh::CreateMesh(const List<List<Vec3>>& contours) {
  land.assign(static_cast<size_t>(columns * rows), false);
  // First where a row goes from water to land, or back.
  for (const List<Vec3>& contour : contours)
    for (int i = 0; i < contour.Count(); ++i) {
      Vec3 a = contour[i], b = contour[(i + 1) % contour.Count()];
      if (a.z > b.z) std::swap(a, b);
      auto firstBeyond = [](float line) { return static_cast<int>(std::ceil(line - 0.5f)); };
      int end = std::min(firstBeyond(b.z - origin.y), rows);
      for (int row = std::max(firstBeyond(a.z - origin.y), 0); row < end; ++row) {
        float share = (static_cast<float>(row) + 0.5f + origin.y - a.z) / (b.z - a.z);
        int column = std::max(firstBeyond(Lerp(a.x, b.x, share) - origin.x), 0);
        if (column < columns) land[row * columns + column] = !land[row * columns + column];
      }
    }
  for (int row = 0; row < rows; ++row)
    for (int i = row * columns + 1; i < (row + 1) * columns; ++i) land[i] = land[i] != land[i - 1];
  FindCapes();
}

void LctNavMesh::FindCapes() {
  capes.clear();
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      Cape cape{{column, row}};
      if (IsLand(cape.place)) continue;
      for (GridPlace corner : {GridPlace{-1, -1}, {1, -1}, {-1, 1}, {1, 1}})
        if (IsLand(cape.place + corner) && !IsLand(cape.place + GridPlace{corner.column, 0}) &&
            !IsLand(cape.place + GridPlace{0, corner.row}))
          cape.corners.push_back(corner);
      if (!cape.corners.empty()) capes.push_back(cape);
    }
  for (int i = 0; i < capes.Count(); ++i)
    for (int j = 0; j < i; ++j) {
      Cape &a = capes[i], &b = capes[j];
      if (!Touches(a, b.place) || !Touches(b, a.place) || !Sees(a.place, b.place)) continue;
      a.inSight.push_back(j);
      b.inSight.push_back(i);
    }
}

LctPath LctNavMesh::GetPath(float x1, float y1, float x2, float y2) const {
  GridPlace start = CellAt(x1, y1), target = CellAt(x2, y2);
  if (!Has(start) || !Has(target) || IsLand(start) || IsLand(target)) return {};
  LctPath route{{MiddleOf(target)}};
  if (!Sees(start, target)) {
    List<int> turns = FindTurns(start, target);
    if (turns.empty()) return {};
    for (int cape : turns) route.path.push_back(MiddleOf(capes[cape].place));
  }
  route.path.push_back(MiddleOf(start));
  std::ranges::reverse(route.path);
  return route;
}

// The last one first; none when there is no way.
List<int> LctNavMesh::FindTurns(GridPlace start, GridPlace target) const {
  struct Way {
    float length = std::numeric_limits<float>::max();
    int before = -1;  // the cape from which it comes
  };
  List<Way> ways(capes.size());
  using Open = std::pair<float, int>;  // how long a route is at least that turns off this cape
  std::priority_queue<Open, std::vector<Open>, std::greater<>> open;
  auto reach = [&](int cape, float length, int before) {
    if (length >= ways[cape].length) return;
    ways[cape] = {length, before};
    open.emplace(length + Distance(capes[cape].place, target), cape);
  };

  for (int i = 0; i < capes.Count(); ++i)
    if (Touches(capes[i], start) && Sees(start, capes[i].place))
      reach(i, Distance(start, capes[i].place), -1);
  while (!open.empty()) {
    auto [length, cape] = open.top();
    open.pop();
    const Cape& here = capes[cape];
    if (length > ways[cape].length + Distance(here.place, target)) continue;  // a shorter way was found
    if (Sees(here.place, target)) {
      List<int> turns;
      for (; cape >= 0; cape = ways[cape].before) turns.push_back(cape);
      return turns;
    }
    for (int next : here.inSight)
      reach(next, ways[cape].length + Distance(here.place, capes[next].place), cape);
  }
  return {};
}

bool LctNavMesh::Has(GridPlace place) const {
  return place.column >= 0 && place.column < columns && place.row >= 0 && place.row < rows;
}

GridPlace LctNavMesh::CellAt(float x, float y) const {
  return {static_cast<int>(std::floor(x - origin.x)), static_cast<int>(std::floor(y - origin.y))};
}

PPoint LctNavMesh::MiddleOf(GridPlace place) const {
  return {{origin.x + static_cast<float>(place.column) + 0.5f, 0,
           origin.y + static_cast<float>(place.row) + 0.5f}};
}

// Whether the straight way between the middles of two cells keeps clear of all land.
bool LctNavMesh::Sees(GridPlace from, GridPlace to) const {
  GridPlace way = to - from;
  bool isSteep = std::abs(way.row) > std::abs(way.column);
  int length = isSteep ? way.row : way.column, step = SignOf(length);
  float slope = length ? static_cast<float>(isSteep ? way.column : way.row) / static_cast<float>(length) : 0;
  // Of a cell beside the way that may come too near.
  float farthest = (1 + std::fabs(slope)) / 2 + Clearance * std::hypot(1.0f, slope);
  for (int ahead = 0; ahead != length + step; ahead += step) {
    float middle = slope * static_cast<float>(ahead);
    for (int aside = static_cast<int>(std::ceil(middle - farthest)); aside <= middle + farthest; ++aside) {
      GridPlace cell = isSteep ? GridPlace{aside, ahead} : GridPlace{ahead, aside};
      if (IsLand(from + cell) && IsTooNear(cell, way)) return false;
    }
  }
  return true;
}

// Whether a way from there can bend around the cape: it does not run straight at the land, or away from it.
bool LctNavMesh::Touches(const Cape& cape, GridPlace from) {
  GridPlace way = from - cape.place;
  return std::ranges::any_of(cape.corners, [way](GridPlace corner) {
    return SignOf(way.column) * SignOf(way.row) * corner.column * corner.row <= 0;
  });
}
