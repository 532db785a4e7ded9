#pragma once

#include "engine/scene/signal.h"

struct SaveDataProfile;

// What the captain's data tells of itself where InGameEvents has no word for it. It knows neither screens nor
// ships: who acts on the news, and in which order, stands in game/session/listeners.cpp.
struct ProfileNews {
  // The gold as it is now, for whoever shows it; and what was won or lost, for a toast.
  static inline Signal<int> GoldCounted, GoldChanged;
  static inline Signal<> GoldMissing;
  static inline Signal<> ExperienceCounted;
  static inline Signal<int> ExperienceChanged;
  // A faction, and what it thinks better of the captain; 0 when it would not change its mind.
  static inline Signal<int, int> ReputationJudged;

  // Goods found no room at this place.
  static inline Signal<int> GoodsRefused;
  // The hold has a stack that may go into a free slot at once.
  static inline Signal<SaveDataProfile&, int> GoodsToEquip;
  static inline Signal<> AmmunitionCounted;
  // A stack in the hold is used up, and the slots that held it are empty.
  static inline Signal<> StackUsedUp;
};
