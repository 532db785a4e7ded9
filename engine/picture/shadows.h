#pragma once

#include "engine/base/math.h"

struct FrameValues;
struct View;
class Brush;
enum class ShaderUse;

// The sun's shadows of what stands in a ball before a camera.
class Shadows {
 public:
  // Draws the map from the sun's side, and puts what shaders need into the values, which say how strong the
  // shadows should be: 0 when there are none. Changes what is drawn on.
  Shadows(const View& view, FrameValues& values, Brush& brush);

  // How what lies in these bounds has to be drawn to show its shadows.
  ShaderUse UseFor(const Bounds& bounds, const View& view) const;

 private:
  // Whether it throws shadows into the ball, or lies in some.
  bool Reach(const Bounds& bounds) const;
  void Place(const View& view);
  // From the world to -1..1 in the sun's picture.
  Mat4 Matrix() const;
  void DrawMap(const View& view, Brush& brush) const;

  float radius = 0;
  Vec3 center, right, up, toSun;
};
