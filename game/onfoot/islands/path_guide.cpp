/*
 * Leads a walker by a map of efforts that is measured from the goal outwards. Measure runs
 * Dijkstra's algorithm over a grid of squares and leaves in `ways` what it costs to get from each
 * square to the goal. Ahead then steps from square to square towards lower numbers until it is far
 * enough ahead. The map is kept between calls and measured anew only when the goal has moved or
 * the walker stands where it doesn't reach. Ahead needs TerrianIniter::currentIsland.
 */
#include "game/onfoot/islands/path_guide.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <queue>
#include <utility>

#include "engine/scene/object.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/underfoot.h"
#include "game/world/relief.h"

namespace {

constexpr float Width = 0.25f;  // of a square
constexpr std::pair<int, int> Steps[] = {{1, 0}, {-1, 0}, {0, 1},  {0, -1},
                                         {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};

// Steep slopes and water are left to whoever is in them already.
float EffortAt(const Relief& land, Vec2 place) {
  // With WayAt at 1 a square costs 1, with WayAt at 0 it costs 6, so a path may be nearly six
  // times as long before the woods win. Barred squares are dear but not infinite: somebody who
  // stands in one still finds a way out.
  constexpr float woods = 5, barred = 200, steepest = 0.9f;
  float height = land.HeightAt(place);
  // The rise over half a square along each axis, so the limit below is scaled by the same half.
  Vec2 rise{land.HeightAt(place + Vec2{Width / 2, 0}) - height,
            land.HeightAt(place + Vec2{0, Width / 2}) - height};
  if (height < 0 || rise.Length() > steepest * Width / 2) return barred;
  return 1 + woods * (1 - land.WayAt(place));
}

}  // namespace

int PathGuide::SquareAt(Vec2 place) const {
  auto number = [this](float along) {
    // The outermost squares are never given out, so that all eight neighbours of a square lie
    // within the grid. A place beyond the edge counts as the nearest square inside.
    return std::clamp(static_cast<int>((along + reach) / Width), 1, columns - 2);
  };
  return number(place.y) * columns + number(place.x);
}

Vec2 PathGuide::MiddleOf(int square) const {
  return Vec2{static_cast<float>(square % columns) + 0.5f, static_cast<float>(square / columns) + 0.5f} *
             Width -
         Vec2{reach, reach};
}

// As far as he needs to know it, and a little farther.
void PathGuide::Measure(const Relief& land, Vec2 from, Vec2 to) {
  constexpr float farther = 20;
  goal = to;
  reach = land.Reach();
  columns = static_cast<int>(2 * reach / Width);
  ways.assign(static_cast<size_t>(columns * columns), INFINITY);
  using Reached = std::pair<float, int>;
  std::priority_queue<Reached, std::vector<Reached>, std::greater<>> open;
  ways[static_cast<size_t>(SquareAt(to))] = 0;
  open.emplace(0.0f, SquareAt(to));
  // A reference, not a copy: it is infinite until the search gets to the walker's square, and from
  // then on it sets the end, 20 beyond his own way. `ways` must not be resized while the loop
  // runs.
  const float& wayFromHere = ways[static_cast<size_t>(SquareAt(from))];
  while (!open.empty() && open.top().first < wayFromHere + farther) {
    auto [way, square] = open.top();
    open.pop();
    // A square is queued again whenever a shorter way to it is found; its older entries are
    // dropped here.
    if (way > ways[static_cast<size_t>(square)]) continue;
    // The search runs backwards, so this is the square that the walker enters from `next`, and he
    // pays for entering it.
    float effort = EffortAt(land, MiddleOf(square));
    for (auto [right, far] : Steps) {
      int column = square % columns + right, row = square / columns + far;
      if (column < 1 || row < 1 || column > columns - 2 || row > columns - 2) continue;
      int next = row * columns + column;
      float length = way + effort * (right != 0 && far != 0 ? 1.414f : 1);
      if (length >= ways[static_cast<size_t>(next)]) continue;
      ways[static_cast<size_t>(next)] = length;
      open.emplace(length, next);
    }
  }
}

Vec3 PathGuide::Ahead(const Vec3& from, const Vec3& to, float way) {
  const TerrianIniter& island = *TerrianIniter::currentIsland;
  Vec2 here = island.OnIsland(from), wanted = island.OnIsland(to);
  // A goal that has moved by less than a square keeps the old map.
  bool isKnown = !ways.empty() && (wanted - goal).Length() < Width &&
                 ways[static_cast<size_t>(SquareAt(here))] < INFINITY;
  if (!isKnown) Measure(island.Land(), here, wanted);
  int square = SquareAt(here);
  while (ways[static_cast<size_t>(square)] > 0 && (MiddleOf(square) - here).Length() < way) {
    int nearest = square;
    for (auto [right, far] : Steps) {
      int next = square + far * columns + right;
      // The border needs no test here: its squares stay infinite and are never chosen.
      if (ways[static_cast<size_t>(next)] < ways[static_cast<size_t>(nearest)]) nearest = next;
    }
    // No neighbour is nearer to the goal; without this the loop would never end.
    if (nearest == square) break;
    square = nearest;
  }
  // In the goal's own square the exact spot counts, not the middle of the square.
  if (ways[static_cast<size_t>(square)] == 0) return to;
  Vec2 place = MiddleOf(square);
  return Underfoot::On(island.Owner().Position() + Vec3{place.x, 0, place.y});
}
