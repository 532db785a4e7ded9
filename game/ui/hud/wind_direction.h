#pragma once

#include "engine/scene/component.h"

// The streaks around the player's ship that show where the wind blows will live here.
class WindDirection : public Component {
 public:
  float moveDistance = 0;  // how far a streak travels

  // Where they begin, along the wind.
  void SetOffset(float /*offset*/) {}
};
