#pragma once

#include <cstdint>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"

class Font;
class FontFace;

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

// How a text stands in its box. Sizes are in interface units.
struct TextFormat {
  Asset<Font> font;  // none: the font called "text"
  float size = 24;
  HorizontalAlign horizontal = HorizontalAlign::Left;
  VerticalAlign vertical = VerticalAlign::Top;
  float lineSpacing = 1;  // 1.5: half a line more between two baselines
  bool wrap = true;       // breaks lines that are wider than the box
  bool truncate = false;  // leaves out the lines that stand below the box; the first one stays
  bool colorTags = true;  // <color=#RRGGBB>, <color=#RRGGBBAA>, <color=red>, </color>
  bool bestFit = false;   // the largest size that fits the box, instead of `size`
  float smallestSize = 10;
  float largestSize = 40;  // 0: `size`

  bool operator==(const TextFormat&) const = default;
};

// A character's place in the laid-out text. Positions are in interface units from the left bottom corner of
// the box; y grows upwards.
struct TextGlyph {
  const FontFace* face;
  uint32_t glyph;  // number within the face
  Vec2 position;   // of the pen: on the baseline, at the left
  float advance;   // to the next one's position
  float size;
  int line;
  int character;         // its place in the text as it was given, in bytes
  bool colored = false;  // by a tag
  Color tag;

  // As it is drawn in a label of that colour: a tag replaces the colour, and fades with the label.
  Color In(const Color& label) const { return colored ? tag.WithAlpha(tag.a * label.a) : label; }
};

// Blanks have no glyph: what is listed can be seen.
struct TextBlock {
  List<TextGlyph> glyphs;
  Vec2 size;           // that the lines take up
  float fontSize = 0;  // that was used
  int lines = 0;
  bool cutsWord = false;  // one is wider than the box
};

TextBlock LayOutText(std::string_view text, const TextFormat& format, Vec2 box);
// The room that the text takes at `format.size`, its lines broken at this width; 0 breaks none.
Vec2 PreferredTextSize(std::string_view text, const TextFormat& format, float width = 0);
