/*
 * Opens a font with FreeType and answers for it: glyph numbers, measures and grey pictures.
 * Measures are loaded unscaled and multiplied by `unit`, so the size that Draw sets on the face
 * does not touch them. Each load overwrites the face's one glyph slot, so a result is read before
 * the next load.
 */
#include "engine/text/font_face.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/base/error.h"

namespace {

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw GameError("FreeType does not start");
    return made;
  }();
  return library;
}

// FreeType counts 64 parts of a pixel.
FT_Pos To64ths(float pixels) { return std::lround(pixels * 64); }

struct GlyphEnd {
  void operator()(FT_Glyph glyph) const { FT_Done_Glyph(glyph); }
};
using OwnGlyph = std::unique_ptr<FT_GlyphRec_, GlyphEnd>;

// Takes the glyph and gives back its outer border, `outline` pixels further out. StrokeBorder
// swaps the pointer only on success, so whatever stands in `grown` afterwards is the one to own.
OwnGlyph Grow(OwnGlyph glyph, float outline) {
  FT_Stroker stroker;
  if (FT_Stroker_New(Library(), &stroker)) return glyph;
  FT_Stroker_Set(stroker, To64ths(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph grown = glyph.release();
  FT_Glyph_StrokeBorder(&grown, stroker, false, true);
  FT_Stroker_Done(stroker);
  return OwnGlyph(grown);
}

}  // namespace

FontFace::FontFace(const std::string& file, float fatter) : fatter(fatter) {
  if (FT_New_Face(Library(), file.c_str(), 0, &face))
    throw FormatError(file.substr(file.rfind('/') + 1) + " is no font");
  unit = 1.0f / static_cast<float>(std::max<int>(face->units_per_EM, 1));
  constexpr float usual = 0.7f;
  // Without an H the face would load glyph 0 and report no error, so the number is checked too.
  // With 1000 units_per_EM, an H of 700 gives 0.7.
  bool hasCapitals = !FT_Load_Glyph(face, FindGlyph('H'), FT_LOAD_NO_SCALE) && FindGlyph('H');
  capitalHeight = hasCapitals ? static_cast<float>(face->glyph->metrics.horiBearingY) * unit : usual;
}

FontFace::~FontFace() { FT_Done_Face(face); }

uint32_t FontFace::FindGlyph(char32_t character) const { return FT_Get_Char_Index(face, character); }

float FontFace::Advance(uint32_t glyph) const {
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE)) return 0;
  return static_cast<float>(face->glyph->metrics.horiAdvance) * unit;
}

bool FontFace::IsWhole() const {
  // FreeType leaves out a table that reaches beyond the end of the file. Their number stands in its fifth and
  // sixth byte.
  FT_Byte said[2] = {};
  FT_ULong length = sizeof said, known = 0;
  if (FT_Load_Sfnt_Table(face, 0, 4, said, &length) || FT_Sfnt_Table_Info(face, 0, nullptr, &known))
    return false;
  // The high byte comes first: 0 and 17 mean 17 tables, 1 and 2 mean 258.
  if (known < said[0] * 256u + said[1]) return false;
  for (FT_Long glyph = 0; glyph < face->num_glyphs; ++glyph)
    if (FT_Load_Glyph(face, static_cast<FT_UInt>(glyph), FT_LOAD_NO_SCALE)) return false;
  return true;
}

float FontFace::Kerning(uint32_t left, uint32_t right) const {
  uint64_t glyphs = static_cast<uint64_t>(left) << 32 | right;
  // Each slot keeps its latest pair: (1, 0) and (0, 61) both fall on 61 and push each other out.
  // That costs a new lookup, not a wrong value, as both numbers are compared.
  Pair& pair = pairs[(left * 61 + right) % pairs.size()];
  if (pair.glyphs != glyphs) {
    FT_Vector distance{};
    FT_Get_Kerning(face, left, right, FT_KERNING_UNSCALED, &distance);
    pair = {glyphs, static_cast<float>(distance.x) * unit};
  }
  return pair.kerning;
}

GlyphPicture FontFace::Draw(uint32_t glyph, float pixels, float shift, float outline) const {
  GlyphPicture picture;
  FT_Glyph loaded = nullptr;
  // At 72 dots per inch a point is a pixel.
  FT_Set_Char_Size(face, 0, To64ths(pixels), 72, 72);
  if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return picture;
  if (FT_Pos wider = To64ths(fatter * pixels)) {
    FT_Outline_Embolden(&face->glyph->outline, wider);
    // Embolden lets the outline grow to the right and up; going back by half keeps it centred.
    FT_Outline_Translate(&face->glyph->outline, -wider / 2, -wider / 2);
  }
  if (FT_Get_Glyph(face->glyph, &loaded)) return picture;

  OwnGlyph drawn(loaded);
  if (outline > 0) drawn = Grow(std::move(drawn), outline);
  FT_Vector origin{To64ths(shift), 0};
  loaded = drawn.release();
  FT_Error error = FT_Glyph_To_Bitmap(&loaded, FT_RENDER_MODE_NORMAL, &origin, true);
  // After success `loaded` is the bitmap and the outline is freed; after failure it is still the
  // outline. Either way `drawn` has to own it again.
  drawn.reset(loaded);
  if (error) return picture;

  const auto* dots = reinterpret_cast<FT_BitmapGlyph>(drawn.get());
  const FT_Bitmap& bitmap = dots->bitmap;
  picture.width = static_cast<int>(bitmap.width);
  picture.height = static_cast<int>(bitmap.rows);
  picture.left = dots->left;
  picture.top = dots->top;
  picture.dots.reserve(bitmap.width * bitmap.rows);
  for (int y = 0; y < picture.height; ++y) {
    const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
    picture.dots.insert(picture.dots.end(), row, row + picture.width);
  }
  return picture;
}
