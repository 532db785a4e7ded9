#pragma once

#include "engine/base/math.h"

// What the sea's surface depends on, besides the place.
struct SeaState {
  double time = 0;       // seconds
  float storm = 0.15f;   // 0: a lazy swell; 1: the worst storm
  float height = 1;      // multiplies the height of all waves
  float choppiness = 1;  // how much crests lean together; 0 leaves round waves
  Vec2 origin;           // where the world's origin lies on the sea
};

// The sea's surface at one moment: long swells that carry ships, and shorter waves over them.
//
// A wave pulls the water toward its crest, which makes crests narrow and troughs wide. The height at a place
// is the sum of all waves at the place that the water there came from. engine/sea/waves.glsl computes the
// same from the same numbers.
class Waves {
 public:
  static constexpr int Count = 8;

  Waves() : Waves(SeaState{}) {}
  explicit Waves(const SeaState& state);

  float Height(float x, float z) const;
  // How far the waves have moved the water that is now near this place, along x and z.
  Vec2 Displacement(float x, float z) const;
  // The height without the pull toward crests: half the work, and close to it on long waves.
  float RoundHeight(float x, float z) const;
  Vec3 Normal(float x, float z) const;
  // Along x and z. The waves run with it, more or less.
  static Vec2 WindDirection();

  // One number for each wave, in the layout that shaders take.
  struct Numbers {
    // Turns for each unit along x and z, and at the origin.
    alignas(16) float alongX[Count], alongZ[Count], start[Count];
    float height[Count];
    float pullX[Count], pullZ[Count];
  };
  const Numbers& ForShader() const { return numbers; }

 private:
  Numbers numbers;
};
