#pragma once

#include "engine/base/list.h"
#include "engine/picture/renderer.h"

// A ribbon along points that always shows its broad side: ropes, aiming lines, traces of shots.
class LineRenderer : public Renderer {
 public:
  List<Vec3> points;
  bool inWorld = false;  // else in the object's own space
  bool closed = false;
  float startWidth = 0.01f, endWidth = 0.01f;
  float tapers = 0;  // so far from its first point it has its whole width: one that strikes ends in a point
  Color startColor, endColor;
  bool lit = false;  // takes the light of the hour

  static void Fields(FieldList& f);

  Bounds WorldBounds() const override;

 private:
  Vec3 Point(int i) const;
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;
};
