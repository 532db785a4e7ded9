#pragma once

#include <string>

#include "engine/base/list.h"

class FieldList;
struct Tovar;

// Goods of the catalogue, or gold.
struct Reward {
  std::string itemID = "empty";
  bool isEpic = false;  // shown larger, and last
  int count = 1;

  bool IsGold() const;
  // None for gold, and for an id that the catalogue lacks.
  const Tovar* Goods() const;
  int Count() const { return count < 1 ? 1 : count; }

  static void Fields(FieldList& f);
  bool operator==(const Reward&) const = default;
};

struct OneDayRewards {
  List<Reward> rewardList;

  static void Fields(FieldList& f);
  bool operator==(const OneDayRewards&) const = default;
};

// The captain's gifts, day by day.
struct FullRewardList {
  List<OneDayRewards> oneDayRewards;

  int GetDaysCount() const { return oneDayRewards.Count(); }
  bool IsNextRewardHasShip(int index) const;
};
