#pragma once

#include "engine/scene/component.h"

// The wall of offers, on which the player earns gold in other games, will live here.
class TapjoyHolder : public Component {
 public:
  static inline bool isTapJoyActive = false;  // it is on the screen

  static void Fields(FieldList& f);
};
