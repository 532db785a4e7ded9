#pragma once

#include <string>
#include <string_view>

#include "engine/base/plural.h"

// How numbers, the words beside them and lists are written for the player. Nothing in the game depends on the
// C library's locale.
struct Culture {
  // V_Localization sets all of it with the language.
  char decimalMark = '.';
  const char* listMark = ", ";
  // Behind a number: French, German and Spanish leave a narrow gap there.
  const char* percent = "%";
  Plural plural = Plural::One;

  // "rum", "rum, wine" and so on.
  void AddToList(std::string& list, std::string_view word) const {
    if (!list.empty()) list += listMark;
    list += word;
  }

  // Tables of numbers call their units by one name in all languages.
  std::string Unit(const char* unit) const { return std::string_view(unit) == "%" ? percent : unit; }

  static Culture device;
};

inline Culture Culture::device;
