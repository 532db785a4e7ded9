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
  // What the first frame of the next game changes: a fight that is won ends and pays, ships of a place lie in
  // wait there again, a task acts that a page has held back, and a crate beside the ship comes aboard.
  bool isTaskDue = false;
  int crates = 0;  // afloat

  static Possessions Now();
  // "gold, tasks"; empty when a game that was left like this may begin like that.
  std::string DifferenceFrom(const Possessions& left) const;
};
