/*
 * Draws each glyph once for each size, outline and part of a pixel, and packs the pictures into
 * pages. Place turns a pen position into a key, Find looks it up or draws it, and Insert copies
 * the dots into a strip that RowFor chooses. Strips exist for the newest page alone. Pages, rows
 * and pictures refer to each other, so they are emptied together.
 */
#include "engine/text/glyph_atlas.h"

#include <algorithm>
#include <cmath>

#include "engine/text/font_face.h"

namespace {

constexpr int Gap = 1;  // between two pictures, so that no edge shows its neighbour
constexpr int Rim = 1;  // of nothing around each, or the edges of leaning letters would be hard
constexpr size_t MaxPages = 6;

// Small letters stand between pixels, or their distances would dance; large ones need not.
constexpr float LargeText = 40;
constexpr int Shifts = 4;

// The nearest size that pictures are made for, in quarters of a pixel: at most 1.6% off, so that a growing
// label does not fill the pages.
int SizeStep(float pixels) {
  int quarters = std::clamp(static_cast<int>(std::lround(pixels * 4)), 4, 4 * 512);
  // The step doubles until fewer than 64 of them make up the size. 30.3 pixels are 121 quarters,
  // the step becomes 2, and 122 quarters come out: 30.5 pixels.
  int step = 1;
  while (quarters / step >= 64) step *= 2;
  return (quarters + step / 2) / step * step;
}

}  // namespace

size_t GlyphAtlas::Hash::operator()(const Key& key) const {
  uint64_t mixed = reinterpret_cast<uintptr_t>(key.face) ^ static_cast<uint64_t>(key.glyph) << 40;
  mixed ^= static_cast<uint64_t>(key.size) << 24 ^ static_cast<uint64_t>(key.outline) << 8 ^ key.shift;
  mixed *= 0x9E3779B97F4A7C15ull;
  return mixed ^ mixed >> 32;
}

bool GlyphAtlas::Place(const FontFace& face, uint32_t glyph, float pixels, Vec2 pen, GlyphQuad& quad,
                       float outline) {
  int size = SizeStep(pixels);
  int shifts = pixels < LargeText ? Shifts : 1;
  int x = static_cast<int>(std::lround(pen.x * static_cast<float>(shifts)));
  // Rounded down, not towards zero, so that the rest is never negative. Below LargeText, 10.6
  // becomes 42 quarters: pixel 10 and shift 2. -0.3 becomes -1 quarter: pixel -1 and shift 3.
  int wholeX = static_cast<int>(std::floor(static_cast<float>(x) / static_cast<float>(shifts)));
  Key key{&face, glyph, static_cast<uint16_t>(size), static_cast<uint16_t>(std::lround(outline * 4)),
          static_cast<uint8_t>((x - wholeX * shifts) * Shifts / shifts)};

  const Picture& picture = Find(key);
  if (picture.width == 0) return false;
  auto point = [](int x, int y) { return Vec2{static_cast<float>(x), static_cast<float>(y)}; };
  quad.page = picture.page;
  quad.area = {point(picture.x, picture.y) / PageSize, point(picture.width, picture.height) / PageSize};
  quad.place = {point(wholeX + picture.left, static_cast<int>(std::lround(pen.y)) + picture.bottom),
                point(picture.width, picture.height)};
  return true;
}

const GlyphAtlas::Picture& GlyphAtlas::Find(const Key& key) {
  auto [found, isNew] = pictures.try_emplace(key);
  Picture& picture = found->second;
  if (!isNew) return picture;

  GlyphPicture drawn =
      key.face->Draw(key.glyph, static_cast<float>(key.size) / 4, static_cast<float>(key.shift) / Shifts,
                     static_cast<float>(key.outline) / 4);
  const int width = drawn.width + 2 * Rim, height = drawn.height + 2 * Rim;
  // The empty picture stays in the map, so a blank or a glyph too large for a page is not drawn
  // again, and Place returns false for it.
  if (drawn.width == 0 || drawn.height == 0 || width > PageSize || height > PageSize) return picture;
  picture.width = width;
  picture.height = height;
  picture.left = drawn.left - Rim;
  picture.bottom = drawn.top - drawn.height - Rim;
  Insert(picture, drawn.dots);
  return picture;
}

void GlyphAtlas::Insert(Picture& picture, const std::vector<uint8_t>& dots) {
  // Comes before the page number is taken, because it may add a page.
  Row& row = RowFor(picture.width, picture.height);
  picture.page = static_cast<int>(pages.size()) - 1;
  picture.x = row.used;
  picture.y = row.y;
  row.used += picture.width + Gap;

  Page& page = pages.back();
  const int width = picture.width - 2 * Rim, height = picture.height - 2 * Rim;
  for (int y = 0; y < height; ++y) {
    // FreeType's top row goes to the top of a page that counts from the bottom. The rim is skipped
    // and keeps the page's zeros.
    auto from = dots.begin() + (height - 1 - y) * width;
    std::copy(from, from + width, page.dots.begin() + (picture.y + Rim + y) * PageSize + picture.x + Rim);
  }
  // With nothing waiting to be sent, the range starts at this picture; the minimum with an old 0
  // would send all rows below it too.
  bool isClean = page.changedFrom == page.changedTo;
  page.changedFrom = isClean ? picture.y : std::min(page.changedFrom, picture.y);
  page.changedTo = std::max(page.changedTo, picture.y + picture.height);
}

// The lowest row that the picture does not waste, else a new one, else a new page.
GlyphAtlas::Row& GlyphAtlas::RowFor(int width, int height) {
  constexpr int roundTo = 8;
  Row* best = nullptr;
  for (Row& row : rows) {
    // A picture 30 high takes a row of 30 to 45; failing that, it opens one of 32.
    bool fits =
        row.used + width <= PageSize && row.height >= height && row.height <= height + height / 4 + roundTo;
    if (fits && (!best || row.height < best->height)) best = &row;
  }
  if (best) return *best;

  int top = rows.empty() ? 0 : rows.back().y + rows.back().height + Gap;
  int rounded = std::min((height + roundTo - 1) / roundTo * roundTo, PageSize);
  if (pages.empty() || top + rounded > PageSize) {
    pages.emplace_back().dots.resize(static_cast<size_t>(PageSize) * PageSize);
    rows.clear();
    top = 0;
  }
  return rows.emplace_back(Row{top, rounded, 0});
}

bool GlyphAtlas::Tidy() {
  if (pages.size() <= MaxPages) return false;
  Clear();
  return true;
}

// Keys hold bare face pointers: a new face at a released one's address would otherwise be given
// the old pictures.
void GlyphAtlas::Clear() {
  pages.clear();
  rows.clear();
  pictures.clear();
}
