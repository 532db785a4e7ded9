#pragma once

#include "engine/assets/picture.h"
#include "engine/picture/renderer.h"

// Shows a sprite flat in its object's x and y, as large as its pixels say.
class SpriteRenderer : public Renderer {
 public:
  Asset<Sprite> sprite;
  Color color;
  bool flipX = false, flipY = false;
  bool facesCamera = false;  // always turned to whoever looks
  bool lit = false;          // takes the light of the hour
  float nearer = 0;          // drawn so much nearer to the eye, and as large as before: no hump cuts it

  static void Fields(FieldList& f);

  Bounds WorldBounds() const override;

 private:
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;
};
