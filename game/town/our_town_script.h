#pragma once

#include "engine/scene/component.h"

// The captain's own town, and how it grows, will live here.
class OurTownScript : public Component {
 public:
  static inline Ref<OurTownScript> Singleton;

  // Finds the town's event among freshly loaded ones.
  void UpdateTownEve() {}
  // Gives that event the looks and goods of the town's level.
  void ValidateTown() {}

  void OnCreated() override { Singleton = this; }
};
