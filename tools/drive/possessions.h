#pragma once

#include <array>
#include <cstdint>
#include <string>

// What a captain would miss if it were gone: each as a number that differs when it does.
struct Possessions {
  static constexpr std::array Names{"gold",   "goods",  "equipment", "skills", "deeds",
                                    "damage", "morale", "loot",      "tasks",  "sea"};

  std::array<uint64_t, Names.size()> all{};
  double hours = 0;  // of the calendar

  static Possessions Now();
  // "gold, tasks"; empty when it is the same game.
  std::string DifferenceFrom(const Possessions& other) const;
};
