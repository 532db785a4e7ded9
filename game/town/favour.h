#pragma once

#include <functional>
#include <string>

#include "engine/base/list.h"

// What a faction does for a captain who lies in its town. It goes by the number of the faction; only the
// Kingdom has two.
struct Favour {
  static constexpr int Search = 1, Withdrawal = 55;

  std::string terms;            // what it does now, or why it does nothing
  std::function<void()> grant;  // none then
  int price = 0;                // in gold, which is gone then

  // As things are at this moment.
  static Favour Of(int number);
  // The numbers of those that he can ask for in the present town.
  static List<int> Here();
  // One of them would mend his ship.
  static bool MendsShip();
};
