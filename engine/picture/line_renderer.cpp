/*
 * Draws a line as a chain of flat quads turned towards the eye. ListParts enters the whole line as
 * one transparent part, placed by the middle of its bounds; DrawTransparent later works out two
 * corners for each point and joins neighbouring pairs. Both take their points through Point, so
 * the rest of the code sees world space only.
 */
#include "engine/picture/line_renderer.h"

#include <algorithm>

#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<LineRenderer, Renderer> registered("LineRenderer");

void LineRenderer::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("points", &LineRenderer::points).Optional();
  f.Content("inWorld", &LineRenderer::inWorld);
  f.Content("closed", &LineRenderer::closed);
  f.Content("startWidth", &LineRenderer::startWidth);
  f.Content("endWidth", &LineRenderer::endWidth);
  f.Content("tapers", &LineRenderer::tapers);
  f.Content("startColor", &LineRenderer::startColor);
  f.Content("endColor", &LineRenderer::endColor);
  f.Content("lit", &LineRenderer::lit);
}

Vec3 LineRenderer::Point(int i) const { return inWorld ? points[i] : Owner().ToWorld(points[i]); }

Bounds LineRenderer::WorldBounds() const {
  if (points.empty()) return {Owner().Position(), {}};
  Vec3 low = Point(0), high = low;
  for (int i = 1; i < points.Count(); ++i) {
    Vec3 p = Point(i);
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  float margin = std::max(startWidth, endWidth);
  return {(low + high) * 0.5f, (high - low) * 0.5f + Vec3{margin, margin, margin}};
}

// A single point makes no ribbon, and `last` would be 0 in DrawTransparent, which divides by it.
void LineRenderer::ListParts(DrawList& list) const {
  if (points.Count() > 1) list.AddTransparent(*this, 0, WorldBounds().center);
}

void LineRenderer::DrawTransparent(Brush& brush, int) const {
  const View& view = brush.Looking();
  // Four points make three quads, or four when closed: edge 4 is then point 0 again, with the
  // end's width and colour.
  int count = points.Count(), last = closed ? count : count - 1;
  struct Edge {
    Vec3 place, aside;
    Color color;
  };
  auto edgeAt = [&](int i) {
    // Open ends use themselves as the missing neighbour and so take the direction of their only
    // segment. Closed ones wrap: of four points, point 0 lies between 3 and 1.
    int here = i % count, before = closed ? (i + count - 1) % count : std::max(i - 1, 0),
        after = closed ? (i + 1) % count : std::min(i + 1, count - 1);
    Vec3 place = Point(here);
    // Counts points, not length: the third of five is at 0.5 however far apart they lie.
    float along = static_cast<float>(i) / static_cast<float>(last), width = Lerp(startWidth, endWidth, along);
    if (tapers > 0) width *= Clamp01((place - Point(0)).Length() / tapers);
    // What is thinner than a pixel gets fainter instead, and does not flicker.
    float pixel = view.PixelAt(place), shown = std::max(width, pixel);
    Color color = Lerp(startColor, endColor, along);
    // A width of 0.002 where a pixel covers 0.01 is drawn 0.01 wide with a fifth of its alpha.
    color.a *= width / shown;
    // At right angles to both the line and the ray from the eye, which is what keeps the broad
    // side in view.
    Vec3 aside = Cross(Point(after) - Point(before), place - view.eye).Normalized() * (shown / 2);
    return Edge{place, aside, lit ? color * brush.Daylight() : color};
  };
  Edge from = edgeAt(0);
  for (int i = 1; i <= last; ++i) {
    Edge to = edgeAt(i);
    brush.AddQuad(
        CardTexture::White(), Brush::Blend::Alpha,
        {FlatVertex(from.place - from.aside, from.color, {}),
         FlatVertex(from.place + from.aside, from.color, {}), FlatVertex(to.place + to.aside, to.color, {}),
         FlatVertex(to.place - to.aside, to.color, {})});
    // The next quad starts from the very same corners, so no gap opens at a bend.
    from = to;
  }
}
