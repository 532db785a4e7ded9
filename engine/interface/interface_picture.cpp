/*
 * Turns collected canvases into textured quads and triangles for one pixel brush. A graphic's
 * rectangle becomes a Plane that maps its own units to pixels, and its mask becomes a Look with a
 * pixel area and perhaps a stencil. ImagePainter then cuts an image into pieces, or Letters sets a
 * label glyph by glyph from the atlas. Brush and letters outlive the frame, but the order within
 * it matters: letters begin before the painting, send changed rows after it, and only then does
 * the brush finish.
 */
#include "engine/interface/interface_picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <vector>

#include "engine/app/screen.h"
#include "engine/assets/shelf.h"
#include "engine/interface/canvas.h"
#include "engine/interface/drawn.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/picture/card_pictures.h"
#include "engine/picture/pixel_brush.h"
#include "engine/text/glyph_atlas.h"

namespace {

using Corner = PixelBrush::Corner;

// From a rectangle's own units to pixels of the screen.
struct Plane {
  // The pixel of the local origin, and the steps in pixels for one unit along the rectangle's own
  // axes; turning and scaling are both in them.
  Vec2 start, right, up;

  // Without an eye it lies on the screen.
  Plane(const UiRect& rect, const Canvas& canvas, const Camera* eye) {
    auto toPixel = [&](const Vec3& position) {
      if (!eye) return canvas.ToPixel(position);
      Vec3 seen = eye->WorldToScreen(position);
      return Vec2{seen.x, seen.y};
    };
    Rect local = rect.Local();
    // Three corners settle the whole map: 0 is the local minimum, 3 lies along x and 1 along y.
    // The fourth is not asked, so a tilted rectangle in the world becomes a parallelogram without
    // perspective.
    auto corners = rect.Corners();
    Vec2 corner = toPixel(corners[0]);
    if (local.size.x > 0) right = (toPixel(corners[3]) - corner) / local.size.x;
    if (local.size.y > 0) up = (toPixel(corners[1]) - corner) / local.size.y;
    // Goes back from the corner to the local origin. With a local minimum of (-50, -20), two
    // pixels to a unit and the corner at pixel (200, 100), start is (300, 140).
    start = corner - right * local.min.x - up * local.min.y;
  }
  Vec2 At(Vec2 place) const { return start + right * place.x + up * place.y; }
  Rect Around(const Rect& part) const {
    Vec2 low = At(part.min), high = low;
    for (Vec2 corner : {Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
      Vec2 pixel = At(part.min + part.size * corner);
      low = {std::min(low.x, pixel.x), std::min(low.y, pixel.y)};
      high = {std::max(high.x, pixel.x), std::max(high.y, pixel.y)};
    }
    return {low, high - low};
  }
  // What faces a camera in the world is never so to the last digit.
  bool IsUpright() const {
    // Allows a drift of 0.4 pixels in 100. A mirrored plane fails as well, since the right-hand
    // side is then negative.
    constexpr float slope = 0.004f;
    return std::fabs(right.y) < right.x * slope && std::fabs(up.x) < up.y * slope;
  }
};

// ---- images

// Where an image's pieces lie along one axis, and which part of the sprite they show.
struct Cuts {
  std::array<float, 4> places, shares;
};

// With a start of 0, a size of 30, borders of 20 and a scale of 1, shrink is 0.75 and the cuts lie
// at 0, 15, 15 and 30, so the middle is empty. The shares do not shrink: narrowed borders still
// show their whole part of the sprite. The tiny floor keeps borders of zero from dividing by zero.
Cuts CutAlong(float start, float size, float first, float last, float sprite, float scale) {
  // Borders that have no room get narrower together.
  float shrink = std::min(1.0f, size / std::max((first + last) * scale, 1e-6f));
  return {{start, start + first * scale * shrink, start + size - last * scale * shrink, start + size},
          {0, first / sprite, 1 - last / sprite, 1}};
}

// Holds references to the brush, image and plane, so it must not outlive them.
class ImagePainter {
 public:
  ImagePainter(PixelBrush& brush, const Image& image, Asset<Sprite> shown, const CardTexture& texture,
               const Plane& plane, uint32_t color)
      : brush(brush), image(image), plane(plane), color(color), covered(image.Covered()) {
    if (!shown) return;
    sprite = *shown;
    area = texture.ShareOf(sprite.area);
  }

  void Paint() {
    if (image.fill <= 0) return;
    // A partial round fill shows the sprite whole, without regard to borders. A full one goes on
    // below, where nothing is cut off, and does get its borders.
    if (image.fillWay != FillWay::Straight && image.fill < 1) return PaintRound();
    // PaintPiece clips against this, so it has to be set first.
    filled = FilledPart();
    if (!image.HasBorders()) return PaintPiece(covered, {{0, 0}, {1, 1}});
    float scale = image.borderScale * sprite.InterfaceScale();
    Vec2 size = sprite.Size();
    Cuts x = CutAlong(covered.min.x, covered.size.x, sprite.left, sprite.right, size.x, scale);
    Cuts y = CutAlong(covered.min.y, covered.size.y, sprite.bottom, sprite.top, size.y, scale);
    for (size_t row = 0; row < 3; ++row)
      for (size_t column = 0; column < 3; ++column) {
        if (row == 1 && column == 1 && !image.fillCenter) continue;
        Vec2 low{x.places[column], y.places[row]}, from{x.shares[column], y.shares[row]};
        PaintPiece({low, Vec2{x.places[column + 1], y.places[row + 1]} - low},
                   {from, Vec2{x.shares[column + 1], y.shares[row + 1]} - from});
      }
  }

 private:
  // At a width of 100 and a fill of 0.3 from the right, 70 comes off the width and the minimum
  // moves by 70, which leaves the last 30.
  Rect FilledPart() const {
    Rect part = covered;
    Vec2 cut = covered.size * (1 - Clamp01(image.fill));
    bool across = image.fillFrom == FillFrom::Left || image.fillFrom == FillFrom::Right;
    (across ? part.size.x : part.size.y) -= across ? cut.x : cut.y;
    if (image.fillFrom == FillFrom::Right) part.min.x += cut.x;
    if (image.fillFrom == FillFrom::Top) part.min.y += cut.y;
    return part;
  }

  Corner At(Vec2 place, Vec2 share) const { return {plane.At(place), color, area.min + area.size * share}; }

  void PaintPiece(const Rect& piece, const Rect& shares) {
    if (piece.size.x <= 0 || piece.size.y <= 0) return;
    Vec2 low{std::max(piece.min.x, filled.min.x), std::max(piece.min.y, filled.min.y)};
    Vec2 high{std::min(piece.Max().x, filled.Max().x), std::min(piece.Max().y, filled.Max().y)};
    if (low.x >= high.x || low.y >= high.y) return;
    auto corner = [&](float x, float y) {
      // The shares follow the clipped corner: a piece from 0 to 100 cut off at 30 ends at 0.3 of
      // its shares, so a partial fill crops the picture instead of squeezing it.
      Vec2 along{(x - piece.min.x) / piece.size.x, (y - piece.min.y) / piece.size.y};
      return At({x, y}, shares.min + shares.size * along);
    };
    brush.Add(std::array{corner(low.x, low.y), corner(low.x, high.y), corner(high.x, high.y),
                         corner(high.x, low.y)});
  }

  // Like the hand of a clock that wipes over the picture.
  void PaintRound() {
    constexpr float quarter = Pi / 2;
    // Angles count from the top. A start on a whole quarter keeps the corners at odd eighths
    // whichever way the hand turns.
    float start = image.fillFrom == FillFrom::Top      ? 0
                  : image.fillFrom == FillFrom::Right  ? quarter
                  : image.fillFrom == FillFrom::Bottom ? 2 * quarter
                                                       : 3 * quarter;
    float way = image.fillWay == FillWay::Clockwise ? 1.0f : -1.0f, end = 4 * quarter * Clamp01(image.fill);
    // From corner to corner of the picture, which lie at odd eighths.
    for (float from = 0; from < end;) {
      // The small addition guards against rounding: if from were floored to the eighth below its
      // own, next could equal from and the loop would stand still.
      float eighths = std::floor(from / (quarter / 2) + 1e-3f);
      float next = std::min((eighths + (static_cast<int>(eighths) % 2 ? 2 : 1)) * (quarter / 2), end);
      brush.Add(std::array{At(covered.Center(), {0.5f, 0.5f}), OnEdge(start + way * from),
                           OnEdge(start + way * next)});
      from = next;
    }
  }

  // Where the hand leaves the picture.
  Corner OnEdge(float angle) const {
    Vec2 direction{std::sin(angle), std::cos(angle)};
    // Dividing by the larger part carries the hand out to the edge of a square. At 45 degrees both
    // parts become 0.5, the very corner. The same offset then serves the place and the share of
    // the sprite.
    direction = direction / std::max(std::fabs(direction.x), std::fabs(direction.y)) * 0.5f;
    return At(covered.Center() + covered.size * direction, Vec2{0.5f, 0.5f} + direction);
  }

  PixelBrush& brush;
  const Image& image;
  const Plane& plane;
  uint32_t color;
  Rect covered, filled;
  Sprite sprite;
  Rect area{{0, 0}, {1, 1}};  // of the texture
};

// ---- letters

// The pages of the glyph atlas, for as long as the fonts live.
class Letters final : public AnyShelf {
 public:
  void Clear() override { atlas.Clear(); }

  void Begin() {
    // Textures of dropped pages go now, before the painting makes looks that point to them.
    atlas.Tidy();
    if (textures.size() > atlas.Pages().size()) textures.resize(atlas.Pages().size());
  }

  void Paint(PixelBrush& brush, PixelBrush::Look look, const Label& label, const Plane& plane,
             const Color& color) {
    const TextBlock& block = label.Block();
    float scale = plane.up.Length();
    if (label.outline.a > 0 && scale > 0) {
      float width = std::max(std::fabs(label.outlineDistance.x), std::fabs(label.outlineDistance.y)) * scale;
      Color edge = label.outline.WithAlpha(label.outline.a * color.a);
      // The edges of the whole label go first, so that no letter's edge lies over its neighbour's
      // face.
      for (const TextGlyph& glyph : block.glyphs) Paint(brush, look, label, plane, glyph, edge, width);
    }
    for (const TextGlyph& glyph : block.glyphs) Paint(brush, look, label, plane, glyph, glyph.In(color), 0);
  }

  void Send() {
    std::vector<GlyphAtlas::Page>& pages = atlas.Pages();
    for (size_t i = 0; i < pages.size(); ++i) {
      GlyphAtlas::Page& page = pages[i];
      // Just the band of changed rows is sent, at full page width: from 40 to 56 that is 16 rows,
      // read from dot 40 times the page size onwards.
      int rows = page.changedTo - page.changedFrom;
      if (rows > 0)
        TextureOf(i).Update(0, page.changedFrom, GlyphAtlas::PageSize, rows,
                            &page.dots[static_cast<size_t>(page.changedFrom * GlyphAtlas::PageSize)]);
      page.Sent();
    }
  }

 private:
  void Paint(PixelBrush& brush, PixelBrush::Look& look, const Label& label, const Plane& plane,
             const TextGlyph& glyph, const Color& color, float outline) {
    Vec2 pen = plane.At(label.Rectangle().Local().min + glyph.position);
    float pixels = glyph.size * plane.up.Length();
    bool isUpright = plane.IsUpright();
    GlyphQuad quad;
    // An upright letter gives its pen to the atlas and gets its quad back in screen pixels, so
    // start is zero below. A turned one is placed around the origin and carried to the pen
    // afterwards. A letter that finds no place is left out.
    if (!atlas.Place(*glyph.face, glyph.glyph, pixels, isUpright ? pen : Vec2(), quad, outline)) return;
    // Turned letters are made upright and turned with their label.
    Vec2 right = isUpright ? Vec2{1, 0} : plane.right / plane.up.Length();
    Vec2 up = isUpright ? Vec2{0, 1} : plane.up / plane.up.Length(), start = isUpright ? Vec2() : pen;
    uint32_t packed = PixelBrush::Pack(color);
    auto corner = [&](float x, float y) {
      Vec2 place = quad.place.min + quad.place.size * Vec2{x, y};
      return Corner{start + right * place.x + up * place.y, packed,
                    quad.area.min + quad.area.size * Vec2{x, y}};
    };
    look.texture = &TextureOf(static_cast<size_t>(quad.page));
    brush.SetLook(look);
    brush.Add(std::array{corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
  }

  CardTexture& TextureOf(size_t page) {
    while (textures.size() <= page)
      textures.emplace_back(GlyphAtlas::PageSize, GlyphAtlas::PageSize, PixelFormat::Alpha);
    return textures[page];
  }

  GlyphAtlas atlas;
  std::deque<CardTexture> textures;  // their places are kept while the frame is put together
};

// ---- canvases

PixelBrush::Stencil StencilOf(const Image& shape, const Canvas& canvas, const Camera* eye) {
  if (!shape.GetSprite()) return {};
  // From pixels back to the picture: the plane the other way round.
  Plane plane(shape.Rectangle(), canvas, eye);
  const CardTexture& texture = CardTexture::Of(shape.GetSprite()->texture);
  Rect covered = shape.Covered(), area = texture.ShareOf(shape.GetSprite()->area);
  // The determinant of the plane. At zero the rectangle is seen edge-on or has no extent, the map
  // cannot be reversed, and the stencil stays empty.
  float turn = plane.right.x * plane.up.y - plane.right.y * plane.up.x;
  if (turn == 0 || covered.size.x <= 0 || covered.size.y <= 0) return {};
  Vec2 scale{area.size.x / covered.size.x, area.size.y / covered.size.y};
  PixelBrush::Stencil stencil;
  stencil.texture = &texture;
  // The inverse of the matrix made of right and up, scaled from units to shares of the texture.
  // With two pixels to a unit both ways, turn is 4 and a pixel to the right is half a unit of the
  // shape.
  stencil.right = Vec2{plane.up.y, -plane.right.y} / turn * scale;
  stencil.up = Vec2{-plane.up.x, plane.right.x} / turn * scale;
  Vec2 corner = plane.At(covered.min);
  stencil.start = area.min - stencil.right * corner.x - stencil.up * corner.y;
  return stencil;
}

// What masks leave; of several shapes the innermost holds.
PixelBrush::Look LookWithin(const DrawnCanvas& drawn, int mask, const Rect& view, const Camera* eye) {
  PixelBrush::Look look;
  // Takes the pixels of this one mask; the rectangles of those above it are not cut in here.
  look.area = mask < 0 ? view : drawn.masks[static_cast<size_t>(mask)].pixels;
  for (; mask >= 0; mask = drawn.masks[static_cast<size_t>(mask)].above)
    if (const Image* shape = drawn.masks[static_cast<size_t>(mask)].shape) {
      look.stencil = StencilOf(*shape, *drawn.canvas, eye);
      break;
    }
  return look;
}

void Paint(PixelBrush& brush, PixelBrush::Look& look, const Image& image, const DrawnGraphic& shown,
           const Plane& plane) {
  // What a mask hides is not even read.
  if (!plane.Around(image.Covered()).Overlaps(look.area)) return;
  look.texture = shown.sprite ? CardPictures::Find(shown.sprite->texture) : &CardTexture::White();
  if (!look.texture) return;
  look.material = image.material ? &*image.material : nullptr;
  brush.SetLook(look);
  ImagePainter(brush, image, shown.sprite, *look.texture, plane, PixelBrush::Pack(shown.color)).Paint();
  // The look is used again for the next graphics under the same mask, and labels do not set a
  // material of their own.
  look.material = nullptr;
}

void DrawFor(const Camera* eye, const DrawnCanvas& drawn, PixelBrush& brush, Letters& letters) {
  if (eye && !eye->Sees(drawn.canvas->Owner().Layer())) return;
  Rect view = eye ? eye->PixelRect() : Rect{{}, Screen::Size()};
  // Differs from -1 as well, so that a first graphic with that mask still gets its look made.
  int mask = -2;
  PixelBrush::Look look;
  for (const DrawnGraphic& one : drawn.graphics) {
    const UiRect& rect = one.graphic->Rectangle();
    // One corner decides for the whole graphic: with it nearer than the near plane, nothing of the
    // graphic is drawn.
    if (eye && eye->WorldToScreen(rect.Corners()[0]).z < eye->nearPlane) continue;
    if (one.mask != mask) look = LookWithin(drawn, mask = one.mask, view, eye);
    Plane plane(rect, *drawn.canvas, eye);
    if (const auto* label = dynamic_cast<const Label*>(one.graphic)) {
      letters.Paint(brush, look, *label, plane, one.color);
    } else if (const auto* image = dynamic_cast<const Image*>(one.graphic)) {
      Paint(brush, look, *image, one, plane);
    }
  }
}

void Draw(const DrawnCanvas& drawn, PixelBrush& brush, Letters& letters) {
  if (!drawn.canvas->IsInWorld()) return DrawFor(nullptr, drawn, brush, letters);
  // Without an eye a canvas in the world is not drawn.
  if (Ref<Camera> eye = drawn.canvas->Eye()) DrawFor(eye.Get(), drawn, brush, letters);
}

}  // namespace

void DrawInterface() {
  // Neither is ever deleted, so no destructor runs for them at exit, and the atlas is carried from
  // frame to frame.
  static auto& brush = *new PixelBrush;
  static auto& letters = *new Letters;
  letters.Begin();
  for (const DrawnCanvas& drawn : CollectDrawn()) Draw(drawn, brush, letters);
  letters.Send();
  brush.Finish();
}
