#pragma once

#include "engine/picture/material.h"
#include "engine/picture/renderer.h"

// A piece of the sea's surface that a shader paints: a strip or a fan that begins below its object and runs
// along the object's +z, however that leans. The graphics card lays it on the waves, so it may be large. The
// material's shader rests on shaders/patch.glsl.
class SeaPatch : public Renderer {
 public:
  WornMaterial material;

  void SetStrip(float length, float width);
  // The fan opens by so many radians to each side; from Pi on it is a disc.
  void SetFan(float radius, float halfAngle);

  static void Fields(FieldList& f);

  Bounds WorldBounds() const override;

 private:
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;

  bool isFan = false;
  float reach = 0;
  float half = 0;  // of its width, or of its angle
};
