// What those who fight on foot wear over their bodies, and what they hold.

#include "tools/shipwright/fighters.h"

namespace Wardrobe {

Piece Stripes(Color color) {
  return [=](Fighter& f) {
    for (float y : {27.0f, 31.0f, 35.0f}) Carve(f.wood, {Around(y, 0.25f), Around(y + 2, 0.25f)}, color);
    f.FollowTrunk();
  };
}

Piece Belt(Color leather, Color buckle) {
  return [=](Fighter& f) {
    Carve(f.wood, {Around(21.4f, 0.7f), Around(24.4f, 0.8f)}, leather);
    f.wood.Box(Milli(0, 22.9f, 6), Milli(3.6f, 3.6f, 0.8f), buckle);
    f.FollowTrunk();
  };
}

Piece Cutlass() {
  return [](Fighter& f) {
    const Color steel{0.80f, 0.84f, 0.88f}, brass{0.92f, 0.70f, 0.28f}, leather{0.24f, 0.15f, 0.10f};
    Part& part = f.model.Add("Weapon", "carved");
    part.holder = f.Right().grip;
    part.pose.position = part.holder.place;
    part.Pole(Milli(0, 0, -4), Milli(0, 0, 4.4f), 0.0011f, 0.0011f, 6, leather);
    part.Pole(Milli(0, 0, 4.2f), Milli(0, 0, 5), 0.0032f, 0.0032f, 8, brass);
    // A broad blade that bends upward, edge below.
    Carve(part,
          {Milli(0, 0, 4.5f, 0.45f, 1.6f), Milli(0, 0, 14, 0.45f, 2), Milli(0, 1, 23, 0.4f, 2.3f),
           Milli(0, 3.4f, 30, 0.1f, 0.3f)},
          steel, 4);
  };
}

Piece Pistol() {
  return [](Fighter& f) {
    const Color steel{0.34f, 0.36f, 0.40f}, brass{0.92f, 0.70f, 0.28f}, wood{0.42f, 0.24f, 0.13f};
    const Bone& grip = f.limbs.back().grip;
    Part& part = f.model.Add("Pistol", "carved");
    part.holder = grip;
    part.pose.position = grip.place;
    Carve(part,
          {Milli(0, -3.4f, -2.2f, 1.3f, 1.5f), Milli(0, -0.5f, -0.6f, 1, 1.3f), Milli(0, 2, 1.4f, 1.1f, 1.4f),
           Milli(0, 2.4f, 9, 1, 1)},
          wood, 6);
    part.Pole(Milli(0, 3.4f, 0.5f), Milli(0, 3.4f, 14), 0.001f, 0.0009f, 6, steel);
    part.Pole(Milli(0, 3.4f, 13), Milli(0, 3.4f, 14.6f), 0.0014f, 0.0016f, 6, brass);
    part.Box(Milli(0, 5, 0.4f), Milli(0.7f, 2.2f, 1.2f), steel);
    Part& muzzle = f.model.Add("Muzzle");
    muzzle.holder = grip;
    muzzle.pose.position = grip.place + Milli(0, 3.4f, 15);
  };
}

}  // namespace Wardrobe
