#include "game/world/lct_nav_mesh.h"

#include <algorithm>
#include <limits>
#include <queue>

namespace {

int SignOf(int value) { return (value > 0) - (value < 0); }

// Whether a cell comes too near to the straight way from (0, 0) to `way`. Both ends are middles of water.
bool IsTooNear(GridPlace cell, GridPlace way) {
  auto dx = static_cast<float>(way.column), dy = static_cast<float>(way.row);
  auto x = static_cast<float>(cell.column), y = static_cast<float>(cell.row);
  // All distances are multiplied by the way's length.
  float aside = x * dy - y * dx;
  float length = way.Length();
  if (std::fabs(aside) - (std::fabs(dx) + std::fabs(dy)) / 2 >= LctNavMesh::Clearance * length) return false;
  // The corner that comes nearest lies beside the way, or before or behind it.
  float half = aside > 0 ? 0.5f : -0.5f;
  float cornerX = x - half * static_cast<float>(SignOf(way.row));
  float cornerY = y + half * static_cast<float>(SignOf(way.column));
  float ahead = cornerX * dx + cornerY * dy;
  return ahead > 0 && ahead < length * length;
}

// The first line of cells whose middles lie at this number or beyond it.
int FirstFrom(float number) { return std::max(static_cast<int>(std::ceil(number - 0.5f)), 0); }

}  // namespace

void LctNavMesh::CreateMesh(const List<List<Vec3>>& contours) {
  constexpr int columns = SeaGrid::Columns, rows = SeaGrid::Rows;
  std::ranges::fill(land, false);
  // First, where each row goes from water to land or back.
  for (const List<Vec3>& contour : contours)
    for (int i = 0; i < contour.Count(); ++i) {
      Vec3 south = contour[i], north = contour[(i + 1) % contour.Count()];
      if (south.z > north.z) std::swap(south, north);
      for (int row = FirstFrom(south.z); row < std::min(FirstFrom(north.z), rows); ++row) {
        float share = (PPoint::MiddleOf({0, row}).p.z - south.z) / (north.z - south.z);
        int column = FirstFrom(Lerp(south.x, north.x, share));
        if (column < columns) land[row * columns + column] = !land[row * columns + column];
      }
    }
  for (int i = 0; i < land.Count(); ++i)
    if (i % columns != 0) land[i] = land[i] != land[i - 1];
  FindCapes();
}

void LctNavMesh::FindCapes() {
  capes.clear();
  for (int row = 0; row < SeaGrid::Rows; ++row)
    for (int column = 0; column < SeaGrid::Columns; ++column) {
      Cape cape{{column, row}};
      for (GridPlace corner : {GridPlace{-1, -1}, {1, -1}, {-1, 1}, {1, 1}})
        if (IsLand(cape.place + corner) && !IsLand({column + corner.column, row}) &&
            !IsLand({column, row + corner.row}))
          cape.corners.push_back(corner);
      if (IsWater(cape.place) && !cape.corners.empty()) capes.push_back(cape);
    }
}

const List<int>& LctNavMesh::InSightOf(int cape) const {
  const Cape& here = capes[cape];
  if (here.inSight) return *here.inSight;
  here.inSight.emplace();
  for (int i = 0; i < capes.Count(); ++i) {
    // Always from the later one, so that both have the same answer.
    const Cape &from = capes[std::max(i, cape)], &to = capes[std::min(i, cape)];
    if (i != cape && Touches(from, to.place) && Touches(to, from.place) && Sees(from.place, to.place))
      here.inSight->push_back(i);
  }
  return *here.inSight;
}

LctPath LctNavMesh::GetPath(GridPlace start, GridPlace target) const {
  if (!IsWater(start) || !IsWater(target)) return {};
  if (Sees(start, target)) return {{PPoint::MiddleOf(start), PPoint::MiddleOf(target)}};
  List<int> turns = FindTurns(start, target);
  if (turns.empty()) return {};
  LctPath route{{PPoint::MiddleOf(start)}};
  for (int cape : turns) route.path.push_back(PPoint::MiddleOf(capes[cape].place));
  route.path.push_back(PPoint::MiddleOf(target));
  return route;
}

// The capes that it rounds; none when there is no way.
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
    open.emplace(length + (target - capes[cape].place).Length(), cape);
  };

  for (int i = 0; i < capes.Count(); ++i)
    if (Touches(capes[i], start) && Sees(start, capes[i].place))
      reach(i, (capes[i].place - start).Length(), -1);
  while (!open.empty()) {
    auto [length, cape] = open.top();
    open.pop();
    const Cape& here = capes[cape];
    if (length > ways[cape].length + (target - here.place).Length()) continue;  // a shorter way was found
    if (Sees(here.place, target)) {
      List<int> turns;
      for (; cape >= 0; cape = ways[cape].before) turns.push_back(cape);
      std::ranges::reverse(turns);
      return turns;
    }
    for (int next : InSightOf(cape))
      reach(next, ways[cape].length + (capes[next].place - here.place).Length(), cape);
  }
  return {};
}

bool LctNavMesh::IsWater(GridPlace place) const {
  Vec3 middle = PPoint::MiddleOf(place).p;
  return edges.Contains({middle.x, middle.z}) && !IsLand(place);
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
