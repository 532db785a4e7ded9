#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

enum class LightKind { Directional, Point };

// The sun (the first directional one that runs; it shines along its object's +z), or a lamp, a muzzle flash,
// a fire. Of the points, the eight that matter most to the camera are drawn.
class Light : public Component {
 public:
  LightKind kind = LightKind::Point;
  Color color;
  float intensity = 1;
  float range = 10;     // where a point light ends
  bool shadows = true;  // of the sun

  static void Fields(FieldList& f);
};
