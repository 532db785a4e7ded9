#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A floor to which steps lead up from all sides, as before a door. Whoever walks there climbs a slope.
class Doorstep : public Component {
 public:
  Vec2 size;  // of the floor
  float height = 0;
  float steps = 0;  // how far they reach out

  // On it or beside it, where the ground is so high.
  static float HeightAt(const Vec3& place, float ground);

  static void Fields(FieldList& f);
};
