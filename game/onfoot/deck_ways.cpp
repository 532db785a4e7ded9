/*
 * Finds ways over a grid of squares laid across the decks. Survey comes first: it sizes the grid
 * and asks its caller about each square. NextStep goes straight to a goal that is near or in
 * sight. Otherwise it takes the distances of the squares from that goal and walks down them for as
 * long as it can see the next one. The distances are kept for later calls until the next Survey.
 */
#include "game/onfoot/deck_ways.h"

#include <algorithm>
#include <utility>

#include "game/onfoot/square_ways.h"

constexpr int ThroughNarrows = 40;  // so many times as long

void DeckWays::Survey(const Rect& around, const std::function<Room(Vec2 place)>& look) {
  corner = around.min;
  columns = static_cast<int>(around.size.x / Width) + 1;
  rows = static_cast<int>(around.size.y / Width) + 1;
  // These are numbered by the squares of the old grid.
  known.clear();
  rooms.clear();
  for (Square square = 0; square < columns * rows; ++square) rooms.push_back(look(MiddleOf(square)));
}

// The nearest one, for what lies beyond the edge.
DeckWays::Square DeckWays::SquareAt(Vec2 place) const {
  Vec2 off = (place - corner) / Width;
  return std::clamp(static_cast<int>(off.y), 0, rows - 1) * columns +
         std::clamp(static_cast<int>(off.x), 0, columns - 1);
}

Vec2 DeckWays::MiddleOf(Square square) const {
  return corner +
         Vec2{static_cast<float>(square % columns) + 0.5f, static_cast<float>(square / columns) + 0.5f} *
             Width;
}

bool DeckWays::SeesOver(Vec2 from, Vec2 to) const {
  Vec2 way = to - from;
  // The samples lie at most half a square apart: a way of 0.04 is 6.4 halves, so it takes 7 steps
  // and looks at 6 places. Neither end is tested.
  int steps = static_cast<int>(way.Length() / (Width / 2)) + 1;
  for (int i = 1; i < steps; ++i)
    if (At(SquareAt(from + way * (static_cast<float>(i) / static_cast<float>(steps)))) != Room::Free)
      return false;
  return true;
}

// Whoever is followed walks on, and most of the way to him stays the same.
const std::vector<int>& DeckWays::DistancesTo(Vec2 place) {
  constexpr float sameWay = 0.04f;
  constexpr size_t most = 24;
  auto found = std::ranges::find_if(known, [&](const Distances& distances) {
    Vec2 there = MiddleOf(distances.to);
    return (there - place).Length() < sameWay && SeesOver(there, place);
  });
  if (found == known.end()) {
    if (known.size() >= most) known.pop_back();
    Square square = SquareAt(place);
    found = known.insert(known.end(), {square, Measure(square)});
  }
  // The one in use moves to the front, so the last is the one unused for longest, and it goes
  // first when 24 are held. The returned reference holds only until the next call.
  std::rotate(known.begin(), found, found + 1);
  return known.front().of;
}

std::vector<int> DeckWays::Measure(Square to) const {
  return SquareWays::Measure<ThroughNarrows>(
      rooms.size(), to, [this](Square square, const SquareWays::Step& step) -> std::pair<Square, int> {
        int column = square % columns + step.across, row = square / columns + step.along;
        // Without the test of the column, a step to the left from column 0 would land at the end
        // of the row before.
        if (column < 0 || column >= columns || row < 0 || row >= rows) return {-1, 0};
        Square next = row * columns + column;
        if (At(next) == Room::None) return {-1, 0};
        return {next, At(next) == Room::Narrow ? ThroughNarrows : 1};
      });
}

Vec2 DeckWays::NextStep(Vec2 from, Vec2 to) {
  constexpr float there = 2.5f * Width;
  constexpr int first = 2;  // in any case, for he may stand in a narrow place
  if (rooms.empty() || (to - from).Length() < there || SeesOver(from, to)) return to;
  const std::vector<int>& distances = DistancesTo(to);
  auto wayFrom = [&](Square square) { return distances[static_cast<size_t>(square)]; };
  Square square = SquareAt(from);
  Vec2 next = to;
  for (int steps = 1; wayFrom(square) > 0; ++steps) {
    Square nearest = square;
    for (const SquareWays::Step& step : SquareWays::Steps) {
      int column = square % columns + step.across, row = square / columns + step.along;
      if (column < 0 || column >= columns || row < 0 || row >= rows) continue;
      if (wayFrom(row * columns + column) < wayFrom(nearest)) nearest = row * columns + column;
    }
    // No neighbour is nearer to the goal. If that is so on the first step, he is sent straight
    // towards it.
    if (nearest == square) break;
    square = nearest;
    // As next is set after this test, the answer is the last square in sight and not the first
    // hidden one.
    if (steps > first && !SeesOver(from, MiddleOf(square))) break;
    next = MiddleOf(square);
  }
  return next;
}
