#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/math.h"

// An image file. Its size is known at once; the pixels are read when somebody needs them.
struct Texture {
  std::string path;
  int width = 0, height = 0;

  // Red, green, blue, alpha; the bottom row first.
  std::vector<uint8_t> ReadPixels() const;
};

// A texture, or a part of one, as it is drawn flat.
struct Sprite {
  std::string path;
  Asset<Texture> texture;
  Rect area;               // of the texture, in pixels
  Vec2 pivot{0.5f, 0.5f};  // as a share of the area
  float left = 0, bottom = 0, right = 0, top = 0;  // borders that keep their size when the sprite is stretched
  float pixelsPerUnit = 100;

  Vec2 Size() const { return area.size; }
};
