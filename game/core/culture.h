#pragma once

// How the player's device writes numbers. Nothing in the game depends on the C library's locale.
struct Culture {
  char decimalMark = '.';

  static Culture device;
};

inline Culture Culture::device;
