#pragma once

#include <array>
#include <climits>
#include <utility>
#include <vector>

// Ways over a net of squares, for those who go on foot.
namespace SquareWays {

constexpr int NeverReached = INT_MAX;

// To each neighbour, by columns and rows, and how long that is.
struct Step {
  int across, along, length;
};
constexpr Step Steps[] = {{1, 0, 5}, {-1, 0, 5}, {0, 1, 5},  {0, -1, 5},
                          {1, 1, 7}, {-1, 1, 7}, {1, -1, 7}, {-1, -1, 7}};

// From each of so many squares, how far it is to one of them. `enter` gives the neighbour to which a step
// leads, below 0 for none, and how many times as long as in the open that is, at most `Slowest`.
template <int Slowest, class Enter>
std::vector<int> Measure(size_t squares, int to, const Enter& enter) {
  constexpr int longest = 7 * Slowest;
  std::vector<int> of(squares, NeverReached);
  // Squares that are so far away, and by up to a step more.
  std::array<std::vector<int>, longest + 1> open;
  of[static_cast<size_t>(to)] = 0;
  open[0].push_back(to);
  for (int way = 0, idle = 0; idle <= longest; ++way) {
    std::vector<int> reached = std::exchange(open[static_cast<size_t>(way % (longest + 1))], {});
    idle = reached.empty() ? idle + 1 : 0;
    for (int square : reached) {
      if (of[static_cast<size_t>(square)] < way) continue;
      for (const Step& step : Steps) {
        auto [next, slower] = enter(square, step);
        if (next < 0) continue;
        int length = way + step.length * slower;
        if (of[static_cast<size_t>(next)] <= length) continue;
        of[static_cast<size_t>(next)] = length;
        open[static_cast<size_t>(length % (longest + 1))].push_back(next);
      }
    }
  }
  return of;
}

}  // namespace SquareWays
