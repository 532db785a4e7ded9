#pragma once

// The window in which goods are looked through, bought and sold will live here.
class UI_Hold {
 public:
  static inline int WindowType = 0;  // whose goods: 0 the ship's, 1 the market's, 2 the warehouse's
};
