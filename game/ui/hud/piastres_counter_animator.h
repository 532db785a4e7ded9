#pragma once

// The counter of gold that rolls to its new value will live here.
class PiastresCounterAnimator {
 public:
  // False when there is no such counter.
  static bool SetValue(long long /*gold*/) { return false; }
};
