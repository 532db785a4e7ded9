#pragma once

#include <algorithm>

#include "engine/base/math.h"

// A piece of ground that people have levelled: none rises through its paving, and around it begins a slope.
struct Paving {
  Vec3 middle;       // so high the ground may lie there
  Vec2 side, front;  // from its middle to two of its edges

  // How far it lies outside; 0 on the stones.
  float WayTo(Vec2 place) const {
    float outside = 0;
    for (Vec2 edge : {side, front})
      outside = std::max(
          outside, std::fabs(Dot(place - Vec2{middle.x, middle.z}, edge)) / edge.Length() - edge.Length());
    return outside;
  }

  float HighestAt(Vec2 place) const {
    constexpr float around = 0.12f, slope = 2;
    return middle.y + slope * std::max(WayTo(place) - around, 0.0f);
  }
};
