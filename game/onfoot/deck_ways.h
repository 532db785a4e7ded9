#pragma once

#include <functional>
#include <vector>

#include "engine/base/math.h"

// The ways over two decks that lie side by side, by squares in the space of one of the ships (x and z).
class DeckWays {
 public:
  // On narrow ones nobody can stand, for a mast or a wall is too near. Who was pushed there gets out again.
  enum class Room : char { None, Narrow, Free };
  static constexpr float Width = 0.0125f;  // of a square

  void Survey(const Rect& around, const std::function<Room(Vec2 place)>& look);
  // Where to go first in order to get there: as far as that can be seen from here.
  Vec2 NextStep(Vec2 from, Vec2 to);

 private:
  using Square = int;
  // How far each square is from one of them.
  struct Distances {
    Square to;
    std::vector<int> of;
  };

  Square SquareAt(Vec2 place) const;
  Vec2 MiddleOf(Square square) const;
  Room At(Square square) const { return rooms[static_cast<size_t>(square)]; }
  bool SeesOver(Vec2 from, Vec2 to) const;
  const std::vector<int>& DistancesTo(Vec2 place);
  std::vector<int> Measure(Square to) const;

  Vec2 corner;
  int columns = 0, rows = 0;
  std::vector<Room> rooms;
  std::vector<Distances> known;  // those asked for last come first
};
