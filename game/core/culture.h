#pragma once

#include <string>
#include <string_view>

// How numbers and lists are written for the player. Nothing in the game depends on the C library's locale.
struct Culture {
  // V_Localization sets both with the language.
  char decimalMark = '.';
  const char* listMark = ", ";

  // "rum", "rum, wine" and so on.
  void AddToList(std::string& list, std::string_view word) const {
    if (!list.empty()) list += listMark;
    list += word;
  }

  static Culture device;
};

inline Culture Culture::device;
