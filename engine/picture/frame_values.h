#pragma once

#include "engine/base/math.h"

struct View;

// What all shaders share while one camera draws: the block `Frame` of content/shaders/frame.glsl, number for
// number.
struct FrameValues {
  static constexpr unsigned Binding = 0;
  static constexpr int ShadowUnit = 14;
  static constexpr int MostLights = 8;

  struct PointLight {
    Vec3 position;
    float reach = 0;  // 1 / its range, squared
    Vec3 color;
    float unused = 0;
  };

  Mat4 viewProjection;
  Mat4 view;
  Mat4 toShadow;  // from the world to the shadow map, 0..1 in each axis
  Vec3 eye;
  float time = 0;  // game seconds; starts again now and then, always at a whole number of minutes
  Vec3 toSun;
  float shadowStrength = 0;  // 0 without shadows
  Vec3 sunColor;
  float fogDensity = 0;  // of exponential fog, a world unit
  Vec3 skyLight;         // ambient light from above
  float fogStart = 0;    // of linear fog
  Vec3 groundLight;      // ambient light from below
  float fogScale = 0;    // of linear fog: 1 / length
  Vec3 fogColor;
  float lightCount = 0;
  Vec3 fogGlow;        // the fog's colour toward the sun
  float landHaze = 0;  // over land, a world unit
  Vec2 pixels;         // size of the picture
  float clearing = 0;  // as Camera has it, and so the place and radius below
  float snow = 0;
  Vec3 shownPlace;
  float shownRadius = 0;
  Vec3 laneEnd;
  float laneWidth = 0;
  Vec2 ledge;
  float ledgeAt = 0, ledgeBehind = 0;
  PointLight lights[MostLights];

  FrameValues() = default;
  // As the scene stands, for what this camera sees.
  explicit FrameValues(const View& view);

  // To the graphics card, for all that is drawn next.
  void Send() const;
};
