#pragma once

#include <limits>

// For what repeats while a key is held: it counts when it goes down, and again and again after a while.
class KeyRepeat {
 public:
  bool Counts(bool wentDown, bool isHeld, double pause);

 private:
  double next = std::numeric_limits<double>::infinity();  // real time
};
