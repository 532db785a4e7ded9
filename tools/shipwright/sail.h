#pragma once

#include <optional>
#include <vector>

#include "tools/shipwright/draft.h"
#include "tools/shipwright/measures.h"

struct Edge {
  Vec3 from, to;

  Vec3 At(float share) const { return Lerp(from, to, share); }
  Vec3 Way() const { return to - from; }
};

// One piece of canvas, cut as the wind fills it. `across` runs along its spar, `down` away from it.
struct Sail {
  // The far edge hangs free in an arch, ends in a point, or has a spar of its own that comes along.
  enum class Cut { Square, Triangle, Gaff, Panel };

  // Where a coat of arms is painted.
  struct Arms {
    Vec3 middle;
    float size;
  };

  // How much of a square sail its arch takes away in the middle: stays pass there.
  static constexpr float Arch = 0.18f;

  Cut cut;
  Edge spar, far;
  Vec3 belly;
  float atHalf = 0.5f;  // how much of it stands at half sail
  Edge bundle = spar;   // where it lies furled
  std::optional<Arms> arms;
  bool HasArms() const { return arms.has_value(); }
  // Where the ropes from the ends of its far edge are made fast.
  std::vector<Vec3> cleats;
  // A staysail moves with the yards, or it would cut through their sails.
  bool isBetweenMasts = false;

  Vec3 At(float across, float down) const;
  // At its spar, with +z toward the far edge.
  Pose Frame() const;
  // Each sail of a ship has another number, and with it other holes.
  Part Sew(const Measures& m, int number) const;
  // The ropes to its cleats, which follow it.
  Part Sheets() const;
};

// A slanting pole or rope whose ends move so far with a sail that is furled.
void Carry(Part& pole, const Edge& ends, const Edge& ways);

inline const Color RopeColor{0.20f, 0.16f, 0.12f};
