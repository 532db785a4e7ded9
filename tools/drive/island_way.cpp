/*
 * Finds the cheapest way over the current island on a grid of 250 by 250 squares, 50 units across
 * and centred on the island. Measure spreads out from the goal and notes in each square it reaches
 * what the way from there costs. NextStep then only follows falling costs, and measures anew when
 * the goal has moved by more than a square's width.
 */
#include "tools/drive/island_way.h"

#include <algorithm>
#include <cmath>
#include <queue>

#include "engine/scene/object.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/underfoot.h"

namespace {

constexpr float Width = 0.2f;  // of a square
constexpr int Side = 250;

// Stays off the outermost squares, so that all eight neighbours exist. At 1.1 along x the column
// is 5 + 125 = 130, and MiddleOf puts that at 5.5 * 0.2 = 1.1 again.
int SquareAt(Vec2 place) {
  auto along = [](float way) { return std::clamp(static_cast<int>(way / Width) + Side / 2, 1, Side - 2); };
  return along(place.y) * Side + along(place.x);
}

Vec3 MiddleOf(int square) {
  Vec3 island = TerrianIniter::currentIsland->Owner().Position();
  return island + Vec3{static_cast<float>(square % Side - Side / 2) + 0.5f, 0,
                       static_cast<float>(square / Side - Side / 2) + 0.5f} *
                      Width;
}

bool IsOpen(int square) {
  int column = square % Side, row = square / Side;
  return column > 0 && column < Side - 1 && row > 0 && row < Side - 1 &&
         Underfoot::IsWalkable(MiddleOf(square));
}

constexpr int Neighbours[] = {1, -1, Side, -Side, Side + 1, Side - 1, 1 - Side, -1 - Side};

}  // namespace

void IslandWay::Measure(Vec2 to) {
  constexpr float offPath = 3;
  using Reached = std::pair<float, int>;
  goal = to;
  ways.assign(Side * Side, INFINITY);
  std::priority_queue<Reached, std::vector<Reached>, std::greater<>> open;
  open.push({0, SquareAt(to)});
  ways[static_cast<size_t>(SquareAt(to))] = 0;
  while (!open.empty()) {
    auto [way, square] = open.top();
    open.pop();
    // A square is pushed again when a cheaper way to it turns up; its dearer entries are passed
    // over here.
    if (way > ways[static_cast<size_t>(square)]) continue;
    for (int step : Neighbours) {
      int next = square + step;
      if (!IsOpen(next)) continue;
      float length = std::abs(step) == 1 || std::abs(step) == Side ? 1 : 1.41f;
      // Where PathAt gives 1 a straight step costs 1, where it gives 0 it costs 1 + 3 = 4, so he
      // accepts long detours to stay on a path.
      float there = way + length * (1 + offPath * (1 - TerrianIniter::PathAt(MiddleOf(next))));
      if (there >= ways[static_cast<size_t>(next)]) continue;
      ways[static_cast<size_t>(next)] = there;
      open.push({there, next});
    }
  }
}

Vec3 IslandWay::NextStep(const Vec3& from, const Vec3& to) {
  constexpr int ahead = 3;
  Vec2 wanted = TerrianIniter::currentIsland->OnIsland(to);
  if ((wanted - goal).Length() > Width || ways.empty()) Measure(wanted);
  int square = SquareAt(TerrianIniter::currentIsland->OnIsland(from));
  for (int i = 0; i < ahead; ++i)
    square += *std::ranges::min_element(Neighbours, {},
                                        [&](int step) { return ways[static_cast<size_t>(square + step)]; });
  // Two steps cost 2 even on a full path, so less means the goal's square or one beside it. Then
  // he gets the exact place instead of a square's middle.
  bool isThere = ways[static_cast<size_t>(square)] < 2;
  return isThere ? to : Underfoot::On(MiddleOf(square));
}
