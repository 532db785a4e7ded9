#pragma once

#include "engine/base/list.h"
#include "engine/scene/signal.h"

// The arena's list: the captain's best visits among those of ten captains of the four seas. So there is
// somebody to beat, with or without an account.
class V_Leaderboards {
 public:
  struct Visit {
    int captain;  // one of the ten, or Own
    int score;
    // Who has beaten so many waves, and then left or fallen.
    int Waves() const;
  };
  static constexpr int Own = -1, Captains = 10;

  // Somebody wants to see it.
  static inline Signal<> Wanted;
  static void ShowLeaderboard() { Wanted.Raise(); }

  // Only the best ones are kept. A visit that goes on takes the place of its score `before`. Saves the game.
  static void AddScoreToArenaLeaderboard(int score, int before = 0);
  // The best one first.
  static List<Visit> Visits();
};
