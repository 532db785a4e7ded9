#pragma once

#include "engine/assets/picture.h"
#include "engine/base/list.h"
#include "engine/picture/renderer.h"

// A picture that lies on the waves below its object, and spreads, turns and fades there: a ring of foam, a
// whirl, driftwood, a glow. It lives on the game clock.
class SeaMark : public Renderer {
 public:
  Asset<Sprite> sprite;
  float delay = 0, life = 1;  // seconds
  bool loops = false;
  // Spread evenly over its life.
  List<float> sizes;
  List<Color> colors;
  float spin = 0;  // degrees a second, clockwise
  bool additive = false;
  bool lit = true;  // takes the light of the hour

  static void Fields(FieldList& f);

  Bounds WorldBounds() const override;
  void OnEnabled() override;

 private:
  float Age() const;
  // Of its life; outside 0 to 1 it is not seen.
  float ShareAt(float age) const;

  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;
  float SeenFor() const override { return delay + life; }
  int DrawQueue() const override;
  void DrawAt(Brush& brush, const Moment& moment) const override;

  double born = 0;
};
