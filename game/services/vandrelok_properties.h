#pragma once

// The numbers that our server may change will live here.
class VandrelokProperties {
 public:
  static inline int TestGroup = 0;  // 0 is A, 1 is B: two groups of players may get different numbers
  static inline float speedUpTimeScale = 3;    // how much faster time passes at a captain's wish
  static inline int eventBattlegoldRate = 50;  // percent on top, during a sea robbery
};
