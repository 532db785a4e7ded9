#pragma once

#include <string_view>

#include "engine/scene/component.h"

// The captain's own town, and how it grows, will live here.
class OurTownScript : public Component {
 public:
  static inline Ref<OurTownScript> Singleton;

  // Finds the town's event among freshly loaded ones.
  void UpdateTownEve() {}
  // Gives that event the looks and goods of the town's level.
  void ValidateTown() {}
  // Remembers a quest of the town that is done. Others are none of its business.
  static void CheckQuest(std::string_view questID);

  // The ship lies there.
  static bool InOurTown();

  void OnCreated() override { Singleton = this; }
};
