#pragma once

#include <string>

#include "engine/base/list.h"

class FieldList;
struct NamedReward;

// Goods of the catalogue, or gold.
struct Reward {
  std::string itemID = "empty";
  bool isEpic = false;  // shown larger, and last
  int count = 1;

  NamedReward Named() const;
  // What the catalogue lacks is neither shown nor paid.
  bool IsKnown() const;
  bool IsShip() const;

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
