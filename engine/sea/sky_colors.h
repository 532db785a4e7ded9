#pragma once

#include "engine/base/math.h"

// A part of the world has an air of its own, which shows at every hour.
enum class Climate {
  Warm,   // clear and blue, with white heaps of clouds
  Hazy,   // golden over green water
  Cold,   // pale, with a low sun; by night, northern lights
  Dusty,  // red, under towers of clouds
};

// The colours of sky and light at one moment, as the eye sees them.
struct SkyColors {
  Color zenith, horizon, glow;  // the sky above, around, and toward the sun
  Color sun;                    // of its light; by night the moon's
  float strength;               // of the same
  Color skyLight, groundLight;  // light that comes from everywhere
  Color cloudLight, cloudShade;
  Color ceiling;  // the underside of a closed sky, and a storm that stands far off

  static SkyColors Blend(const SkyColors& a, const SkyColors& b, float t);
  // In fair weather.
  static SkyColors Fair(Climate climate, float hour);
  // Under a closed sky, with so much rain. `fair` is the same hour in fair weather.
  static SkyColors Bad(float rain, const SkyColors& fair);
  // In thick fog.
  static SkyColors Misty(const SkyColors& clear);
};
