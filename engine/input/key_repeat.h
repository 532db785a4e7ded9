#pragma once

#include <limits>

// For what repeats while a key is held: it counts when it goes down, and again and again after a while.
class KeyRepeat {
 public:
  bool Counts(bool wentDown, bool isHeld, double pause);
  // The same at a pace that grows: for what is wanted twice or a hundred times.
  bool CountsFaster(bool wentDown, bool isHeld);

 private:
  double pace = 0;                                        // seconds
  double next = std::numeric_limits<double>::infinity();  // real time
};
