#pragma once

// What the totems of a landing give the captain for some days, if he charges them in turn. `Explore` inherits
// it.
struct TotemPower {
  static constexpr int PowerHours = 140;
  // Which of the nine they promise; -1 where there are none.
  static inline int AwaitTotEnergy = -1;

  // The place where he has landed says which; anywhere else it is drawn.
  static void PromisePower();
  // He has it, or has spoilt it. Back at sea a page tells him so.
  static void EnaTotPow(bool Get);
  static void GrantPower(int power);
};
