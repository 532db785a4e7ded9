#pragma once

#include <vector>

#include "engine/assets/picture.h"
#include "engine/base/math.h"

class Canvas;
class Graphic;
class Image;
class UiRect;

// What there is to see of the interface in this frame, for those who draw it.

// An area outside of which nothing is drawn.
struct DrawnMask {
  const UiRect* rect;
  const Image* shape;  // only where this picture is; none: the whole rectangle
  int above;           // the mask around this one, or -1
  Rect pixels;         // around what this one and those above leave, from the bottom left of the screen
};

struct DrawnGraphic {
  const Graphic* graphic;  // an Image or a Label
  Asset<Sprite> sprite;    // of an image, as the state of its control wants it
  Color color;             // with the state of its control and the alpha of its groups
  int mask;                // the innermost, or -1
};

// Corners are those of Graphic::Rectangle. A canvas on the screen stands in interface units with their origin
// in the middle of it, one in the world is seen by Canvas::Eye.
struct DrawnCanvas {
  const Canvas* canvas;
  std::vector<DrawnMask> masks;
  std::vector<DrawnGraphic> graphics;  // from back to front
};

// From back to front, those in the world first. Valid until the next call or the next change.
const std::vector<DrawnCanvas>& CollectDrawn();
