/*
 * Places glyph pictures in the atlas and reads their dots back from its pages through Shown. The
 * tests check that pictures survive later ones, that small letters can stand between whole pixels,
 * and that a full atlas is emptied and can be used again.
 */
#include "engine/text/glyph_atlas.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/text/font.h"
#include "engine/text/font_face.h"

namespace {

// What the screen would show of the quad without its empty rim, the top row first.
std::vector<uint8_t> Shown(GlyphAtlas& atlas, const GlyphQuad& quad) {
  auto dots = [](float share) { return static_cast<int>(std::lround(share * GlyphAtlas::PageSize)); };
  // The area is given in shares of a page. One dot of rim on each side is skipped, hence + 1 and -
  // 2.
  int x = dots(quad.area.min.x) + 1, width = dots(quad.area.size.x) - 2;
  std::vector<uint8_t> shown;
  // Larger y is higher up. For an area from 10 to 18 the rows 16 down to 11 are read, leaving out
  // the rim at 10 and 17.
  for (int y = dots(quad.area.Max().y) - 2; y > dots(quad.area.min.y); --y) {
    auto row = atlas.Pages()[static_cast<size_t>(quad.page)].dots.begin() + y * GlyphAtlas::PageSize + x;
    shown.insert(shown.end(), row, row + width);
  }
  return shown;
}

}  // namespace

TEST(GlyphAtlas, PicturesKeepTheirPlaceWhileOthersCome) {
  Asset<Font> font = Assets::Load<Font>("text");
  struct Placed {
    FontGlyph glyph;
    float size, outline;
    GlyphQuad quad;
  };
  GlyphAtlas atlas;
  std::vector<Placed> all;
  // Sizes are mixed on purpose of order, large before small: 5 sizes, 2 outlines and 58 characters
  // make 580 pictures.
  for (float size : {320.f, 12.f, 32.f, 120.f, 16.f})
    for (float outline : {0.f, 2.f})
      for (char32_t c = U'A'; c <= U'z'; ++c) {
        Placed placed{font->Find(c), size, outline, {}};
        ASSERT_TRUE(atlas.Place(*placed.glyph.face, placed.glyph.glyph, size, {5, 7}, placed.quad, outline));
        all.push_back(placed);
      }
  EXPECT_GT(atlas.Pages().size(), 1u);
  // Compared only once all are placed, so that a picture overwritten by a later one is noticed.
  for (const Placed& one : all) {
    GlyphPicture picture = one.glyph.face->Draw(one.glyph.glyph, one.size, 0, one.outline);
    ASSERT_EQ(Shown(atlas, one.quad), picture.dots) << one.size;
  }
}

TEST(GlyphAtlas, SmallLettersMoveByPartsOfAPixel) {
  FontGlyph glyph = Assets::Load<Font>("text")->Find('l');
  GlyphAtlas atlas;
  auto center = [&](float x) {
    GlyphQuad quad;
    atlas.Place(*glyph.face, glyph.glyph, 16, {x, 0}, quad);
    std::vector<uint8_t> dots = Shown(atlas, quad);
    // The centre is the mean of the columns, each weighted by how strong its dots are. It moves
    // smoothly even when the letter shifts by a quarter of a pixel.
    float sum = 0, weighted = 0;
    for (size_t i = 0; i < dots.size(); ++i) {
      float column = static_cast<float>(i % static_cast<size_t>(quad.place.size.x - 2));
      sum += dots[i], weighted += dots[i] * (quad.place.min.x + column);
    }
    return weighted / sum;
  };
  for (float x : {-3.75f, -0.25f, 0.25f, 0.5f, 0.75f, 1.f}) EXPECT_NEAR(center(x) - center(0), x, 0.03f) << x;
}

TEST(GlyphAtlas, StartsAnewWhenFull) {
  FontGlyph glyph = Assets::Load<Font>("text")->Find('W');
  GlyphAtlas atlas;
  GlyphQuad quad;
  int size = 100;
  // Each size adds twenty outlines before Tidy is asked again. The bound of 5000 ends the loop if
  // the atlas never reports that it was full.
  for (; !atlas.Tidy() && size < 5000; ++size)
    for (float outline = 0; outline < 20; ++outline)
      atlas.Place(*glyph.face, glyph.glyph, static_cast<float>(size), {}, quad, outline);
  EXPECT_LT(size, 5000);
  EXPECT_TRUE(atlas.Pages().empty());
  EXPECT_TRUE(atlas.Place(*glyph.face, glyph.glyph, 20, {}, quad));
}
