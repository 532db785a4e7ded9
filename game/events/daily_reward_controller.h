#pragma once

#include "game/core/singleton.h"

// The gifts for coming back day after day will live here.
class DailyRewardController : public SingletonBehaviour<DailyRewardController> {
 public:
  // False when none is due.
  static bool TryToShowDailyRewardWindow() { return false; }
  static bool IsAnyRewardsLeft() { return false; }
  static bool IsNextRewardHasShip(int /*received*/) { return false; }
  static bool IsWindowActive() { return false; }
};
