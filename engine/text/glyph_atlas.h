#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/base/math.h"

class FontFace;

// A piece of a page and where it goes on the screen. Both have their origin left below, as textures have.
struct GlyphQuad {
  int page = 0;
  Rect area;   // of the page, 0..1
  Rect place;  // in pixels of the screen
};

// Pictures of glyphs for whoever draws. Each is made for the size in which it is shown, so that text is sharp
// on a small screen and on a large one. Knows nothing of graphics cards: it fills pages, and says which rows
// to send.
class GlyphAtlas {
 public:
  static constexpr int PageSize = 2048;

  // One byte for each dot, the bottom row first: 255 is the whole colour.
  struct Page {
    std::vector<uint8_t> dots;
    int changedFrom = 0, changedTo = 0;  // rows that are new since the last call of Sent

    void Sent() { changedFrom = changedTo = 0; }
  };

  // False when there is nothing to see. `pen` is the glyph's position and `pixels` the font size, both on the
  // screen. With an outline the glyph is that much fatter on every side: draw this one first, in the
  // outline's colour.
  bool Place(const FontFace& face, uint32_t glyph, float pixels, Vec2 pen, GlyphQuad& quad,
             float outline = 0);

  std::vector<Page>& Pages() { return pages; }

  // Once before each picture. Starts anew when too many sizes and signs have come together: true when all
  // quads from before have lost their glyphs.
  bool Tidy();
  // Needed after fonts were released.
  void Clear();

 private:
  struct Key {
    const FontFace* face;
    uint32_t glyph;
    uint16_t size, outline;  // in quarters of a pixel
    uint8_t shift;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    size_t operator()(const Key& key) const;
  };
  struct Picture {
    int page = 0, x = 0, y = 0, width = 0, height = 0;
    int left = 0, bottom = 0;  // seen from the pen
  };
  // A strip of the newest page, filled from the left.
  struct Row {
    int y, height, used;
  };

  const Picture& Find(const Key& key);
  void Insert(Picture& picture, const std::vector<uint8_t>& dots);
  Row& RowFor(int width, int height);

  std::vector<Page> pages;
  std::vector<Row> rows;
  std::unordered_map<Key, Picture, Hash> pictures;
};
