#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

struct FT_FaceRec_;

// A glyph as grey dots, the top row first.
struct GlyphPicture {
  int width = 0, height = 0;
  int left = 0, top = 0;  // of its left upper corner, seen from the pen; up is positive
  std::vector<uint8_t> dots;
};

// One font file. Its measures are shares of the font size and the same on every machine, whatever the screen.
class FontFace {
 public:
  // A FormatError when the file is no font. `fatter` makes strokes that much wider, as a share of the font
  // size: so a thin face goes with a bold one.
  explicit FontFace(const std::string& file, float fatter = 0);
  ~FontFace();
  FontFace(const FontFace&) = delete;

  // 0 when the face lacks the character.
  uint32_t FindGlyph(char32_t character) const;
  float Advance(uint32_t glyph) const;
  // Whether every glyph can be drawn. It takes a while.
  bool IsWhole() const;
  // What two neighbours move together (below 0) or apart.
  float Kerning(uint32_t left, uint32_t right) const;
  // Of a letter without accent: what the eye takes for the height of a line.
  float CapitalHeight() const { return capitalHeight; }

  // `pixels` is the font size, `shift` a part of a pixel to the right. With an outline the glyph grows by
  // that many pixels on every side.
  GlyphPicture Draw(uint32_t glyph, float pixels, float shift = 0, float outline = 0) const;

 private:
  struct Pair {
    uint64_t glyphs = ~0ull;
    float kerning = 0;
  };

  FT_FaceRec_* face = nullptr;
  float fatter;
  float unit = 0;  // of the file's whole numbers
  float capitalHeight = 0;
  mutable std::array<Pair, 4096> pairs;  // that were asked for lately
};
