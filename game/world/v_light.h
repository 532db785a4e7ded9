#pragma once

#include "engine/base/math.h"

// The few lights that shots and explosions share for their flashes will live here.
class V_light {
 public:
  static constexpr Color colorCanonFire{1, 0.64f, 0.34f}, colorMeteorFire{0.9f, 0.4f, 0};
  static constexpr Color colorMinesExplosion{0.8f, 0.1f, 0}, colorTornado{0.66f, 0.66f, 1};

  // The intensity is in hundredths. It fades by itself.
  static void PutLight(Vec3 /*position*/, float /*range*/, float /*intensity*/, Color) {}
};
