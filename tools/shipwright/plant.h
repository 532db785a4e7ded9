#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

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
    bool hasLeaves = nature.a > 0 || nature.r < longLeaves;
    // Half way to its top, a crown is still wide.
    const std::vector<float> rings = isFar       ? std::vector<float>{0, 2, 3}
                                     : hasLeaves ? std::vector<float>{0, 1, 2, 3}
                                                 : std::vector<float>{0, 1, 2, 2.5f, 3};
    int sides = isFar ? 3 : hasLeaves ? 10 : 5;
    woods.Tube(static_cast<int>(rings.size()), sides, [&](int ring, int side) {
      float angle = turn - 2 * Pi * Share(side, sides);
      nature.b = side % 2 && !isFar ? 0 : 1;
      Vec2 ringAndSize{rings[static_cast<size_t>(ring)], size};
      return Part::Knot{{foot, ringAndSize, {std::sin(angle), std::cos(angle)}}, nature};
    });
  }

  float size, turn;
  Color nature;
};
