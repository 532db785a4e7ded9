#pragma once

#include <functional>
#include <vector>

#include "tools/shipwright/carving.h"

// Whoever fights on foot: carved wooden toys that look along +z, a man 60 thousandths high. All share one
// skeleton, and so all clips. At rest their arms hang, and what they hold points ahead.

struct Fighter {
  explicit Fighter(Draft& model);

  struct Limbs {
    float side;  // 1 for the right ones, -1 for the left ones
    Bone arm, forearm, hand, grip, leg, shin, foot, tail;
  };

  Draft& model;
  Part& wood;
  Bone hips, chest, head, plait;
  std::vector<Limbs> limbs;  // right, left

  const Limbs& Right() const { return limbs.front(); }
  // What has been carved since the last such call bends with hips and chest.
  void FollowTrunk();
};

// One thing of which a fighter is put together: a limb, a face, a coat. It takes its colors when it is
// listed.
using Piece = std::function<void(Fighter&)>;

namespace Wardrobe {

// Shows the color of his crew.
constexpr Color paint{0, 0, 0, 0};

// A cut through the trunk at so many thousandths above the ground, with that much room around it.
Joint Around(float height, float room = 0);

// ---- bodies
Piece Trunk(Color cloth);
Piece Arms(Color upper, Color lower, Color hand);
Piece Legs(Color thigh);
Piece Boots(Color leather);

// ---- heads
Piece Head(Color skin, Color brows);

// ---- clothes
Piece Stripes(Color color);
Piece Belt(Color leather, Color buckle);
Piece Cap(Color wool, Color edge);

// ---- what they hold
Piece Cutlass();
// In the left hand, with a point `Muzzle`. It is shown when he aims.
Piece Pistol();

}  // namespace Wardrobe
