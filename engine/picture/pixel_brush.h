#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/assets/picture.h"
#include "engine/base/math.h"
#include "engine/picture/gl.h"

class Material;

// Draws flat things right onto the screen, in its pixels. What looks the same and is covered by nothing in
// between is drawn at one stroke, whatever was added meanwhile.
class PixelBrush {
 public:
  struct Corner {
    Vec2 pixel;
    uint32_t color;
    Vec2 picture;  // place on the texture, 0..1
  };

  // Shows only what lies within a picture: the colours are multiplied by its alpha.
  struct Stencil {
    const CardTexture* texture = nullptr;
    // From a pixel of the screen to the place on the texture: x * right + y * up + start.
    Vec2 right, up, start;

    bool operator==(const Stencil&) const = default;
  };

  struct Look {
    const CardTexture* texture = nullptr;
    const Material* material = nullptr;  // none: as it is
    Rect area;                           // of the screen; nothing is drawn outside of it
    Stencil stencil;

    bool operator==(const Look&) const = default;
  };

  static uint32_t Pack(const Color& color);

  void SetLook(const Look& next) { look = next; }
  // Corners in order around a shape that bulges everywhere.
  void Add(std::span<const Corner> corners);
  // Draws all that was added.
  void Finish();

 private:
  struct Stroke {
    Look look;
    Rect around;
    std::vector<Corner> corners;
    std::vector<uint32_t> triangles;
  };

  Stroke& StrokeFor(const Rect& around);
  // All strokes together: the card gets them at once.
  void Send();
  void Draw(const Stroke& stroke, int first) const;

  Look look;
  std::vector<Stroke> strokes;  // they keep their memory
  std::vector<size_t> order;    // in which they are drawn
  std::vector<Corner> corners;
  std::vector<uint32_t> triangles;
  VertexArray card;
};
