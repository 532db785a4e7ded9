#pragma once

#include <algorithm>
#include <cmath>
#include <iterator>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"
#include "tools/shipwright/joinery.h"

// A plant as its material grows it: each corner only knows the foot, its ring, and its bearing, as the table
// in content/shaders/woods.glsl says.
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
    if (isFar) return GrowCrown(woods, foot);
    // Half way to its top, a crown is still wide.
    constexpr float rings[] = {0, 1, 2, 2.5f, 3};
    int sides = hasLeaves ? 8 : 5;
    woods.Tube(std::size(rings), sides, [&](int ring, int side) {
      float angle = turn - 2 * Pi * Share(side, sides);
      nature.b = side % 2 ? 0 : 1;
      return Part::Knot{{foot, {rings[ring], size}, {std::sin(angle), std::cos(angle)}}, nature};
    });
  }

  // From afar it is a crown that reaches into the ground.
  void GrowCrown(Part& woods, Vec3 foot) {
    constexpr float rings[] = {-1, 2, 2.6f, 3};
    constexpr int sides = 5;
    nature.b = 1;
    woods.Tube(std::size(rings), sides, [&](int ring, int side) {
      float angle = turn - 2 * Pi * Share(side, sides),
            wide = 1 + 0.16f * std::sin(5 * turn + 2.4f * static_cast<float>(side + ring));
      return Part::Knot{{foot, {rings[ring], size}, {std::sin(angle) * wide, std::cos(angle) * wide}},
                        nature};
    });
  }

  float size, turn;
  Color nature;
};
