#pragma once

#include <algorithm>
#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"
#include "tools/shipwright/joinery.h"

// A plant as its material grows it: each corner only knows the foot, its ring, and its bearing.
struct Plant {
  Plant(Chance& chance, float smallest, float largest, bool isOnBeach)
      : size(chance(smallest, largest)),
        turn(chance(0, 2 * Pi)),
        nature{chance(0, 1), chance(0, 1), 0, isOnBeach ? 1.0f : 0} {}

  void Grow(Part& woods, Vec3 foot, Grain grain) {
    // A palm on a beach stands alone before the sky: one knows it by its trunk.
    bool isFar = grain == Grain::Far && nature.a == 0;
    // Inland too there is one with long leaves now and then, but not in a far wood.
    constexpr float longLeaves = 0.13f;
    if (isFar) nature.r = std::max(nature.r, longLeaves);
    int sides = isFar ? 3 : nature.a > 0 || nature.r < longLeaves ? 10 : 6;
    woods.Tube(isFar ? 3 : 4, sides, [&](int ring, int side) {
      float angle = turn - 2 * Pi * Share(side, sides);
      nature.b = side % 2 && !isFar ? 0 : 1;
      Vec2 ringAndSize{static_cast<float>(isFar && ring > 0 ? ring + 1 : ring), size};
      return Part::Knot{{foot, ringAndSize, {std::sin(angle), std::cos(angle)}}, nature};
    });
  }

  float size, turn;
  Color nature;
};
