#pragma once

// How numbers are written for the player. Nothing in the game depends on the C library's locale.
struct Culture {
  char decimalMark = '.';  // V_Localization sets it with the language

  static Culture device;
};

inline Culture Culture::device;
