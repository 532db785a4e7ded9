#pragma once

#include <array>
#include <string>

#include "engine/base/math.h"

// The captain no longer gets on.
struct Stuck {
  std::string why;
};

// The log of a voyage: what frames cost and how much memory the game takes, half an hour after the other.
class LogBook {
 public:
  // After each frame. Throws a Stuck once something has stood still for too long.
  void Note();
  // What has not been printed yet.
  void Print();

 private:
  enum Where { Dark, Menu, Sea, Chart, Harbour, Deck, Ashore, WhereCount };
  static constexpr std::array<const char*, WhereCount> Names{"dark",    "menu", "sea",   "chart",
                                                             "harbour", "deck", "ashore"};

  // How many frames took how long. The steps are a twentieth apart.
  class Times {
   public:
    void Add(double milliseconds);
    int Count() const { return count; }
    // So that this share of the frames took no longer.
    double At(double share) const;

   private:
    static constexpr double First = 0.01, Growth = 1.05;
    std::array<int, 240> steps{};
    int count = 0;
  };

  static Where Here();
  void WatchWay(Where here);

  std::array<Times, WhereCount> times;
  int frames = 0, printed = 0;
  int dark = 0, still = 0, atOnePlace = 0;  // frames
  Where before = Dark;
  Vec3 lastPlace;
};
