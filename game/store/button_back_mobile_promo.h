#pragma once

// The way back out of the store's great offers will live here.
class ButtonBackMobilePromo {
 public:
  static bool IsShown() { return false; }
};
