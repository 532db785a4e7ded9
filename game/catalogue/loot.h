#pragma once

#include <string>

#include "engine/base/list.h"

// What a beaten ship, a tower or a fight may yield. The four lists are equally long: an entry for each thing.
struct Loot {
  // In the place of goods: a chest that pays its count in gold, and one that pays thirteen times as much.
  static constexpr int PiastresChest = -1, GoldChest = -2;
  // The gold for each of its count: none for what is no chest.
  static constexpr int WorthOf(int chest) { return chest == GoldChest ? 13 : chest == PiastresChest ? 1 : 0; }

  std::string ID;
  List<int> TowarIndex;
  List<int> TowarMin, TowarMax;  // the count stays below the maximum
  List<int> TowarChance;         // percent
};
