#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/math.h"

// An image file of content/pictures (PNG or JPEG), or a picture that code paints. The size of a file is known
// at once; its pixels are read when somebody needs them.
struct Texture {
  std::string path;
  int width = 0, height = 0;
  // Of a painted one: red, green, blue, alpha; the bottom row first.
  std::vector<uint8_t> painted;

  uint64_t version = 0;
  // After painting: the next frame shows it.
  void Changed() { version = ++versions; }

  // As above. Empty when the file is broken.
  std::vector<uint8_t> ReadPixels() const;

 private:
  static inline uint64_t versions = 0;
};
template <>
Asset<Texture> Assets::Find(std::string_view path);

// A texture, or a part of one, as it is drawn flat.
//
// Every texture is a sprite of its own path. A file `icons/flags.xml` beside `icons/flags.png` says more of
// it, and cuts parts out of it that have paths of their own, here "icons/flags/red":
//
//   <sprite border="12 12 12 12" pixelsPerUnit="50">
//     <part name="red" area="0 64 64 32" pivot="0.5 0"/>
//   </sprite>
//
// The area is what image editors show: left, top, width, height in pixels from the top left corner. A border
// is left, bottom, right, top. What a part does not say is as in the whole.
struct Sprite {
  std::string path;
  Asset<Texture> texture;
  Rect area;               // of the texture, in pixels from the bottom left
  Vec2 pivot{0.5f, 0.5f};  // as a share of the area
  // Borders in pixels, that keep their size when the sprite is stretched.
  float left = 0, bottom = 0, right = 0, top = 0;
  float pixelsPerUnit = 100;  // of the world
  // How a control shows the same thing while a finger is over it, on it, while it is locked, and while it is
  // on: parts that are called like this one with "-over", "-down", "-off" or "-on" behind. None when there is
  // none.
  Asset<Sprite> over, down, off, on;

  Vec2 Size() const { return area.size; }
  // The interface shows a pixel as one of its units; where there are 400 to a unit of the world, as a
  // quarter: so pictures are sharp on large screens, and their borders no wider than meant.
  float InterfaceScale() const { return 100 / pixelsPerUnit; }
};
template <>
Asset<Sprite> Assets::Find(std::string_view path);
