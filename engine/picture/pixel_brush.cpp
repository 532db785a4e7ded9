/*
 * Gathers flat shapes and draws them in as few strokes as their overlaps allow. Add files a
 * shape's corners under a stroke of the current look; Finish copies all strokes into one pair of
 * buffers, then draws each by its own range of indices and forgets them. A look holds for every
 * shape added until the next SetLook. It keeps bare pointers to textures and materials, so these
 * must live until Finish is done.
 */
#include "engine/picture/pixel_brush.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/app/screen.h"
#include "engine/picture/material.h"

// Adding a half before the cut rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128.
uint32_t PixelBrush::Pack(const Color& color) {
  auto byte = [](float part) { return static_cast<uint32_t>(Clamp01(part) * 255 + 0.5f); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

// Starts from corners[0], so a shape needs at least one corner.
static Rect AreaAround(std::span<const PixelBrush::Corner> corners) {
  Vec2 low = corners[0].pixel, high = low;
  for (const PixelBrush::Corner& corner : corners) {
    low = {std::min(low.x, corner.pixel.x), std::min(low.y, corner.pixel.y)};
    high = {std::max(high.x, corner.pixel.x), std::max(high.y, corner.pixel.y)};
  }
  return {low, high - low};
}

void PixelBrush::Add(std::span<const Corner> corners) {
  Rect around = AreaAround(corners);
  if (!around.Overlaps(look.area)) return;
  Stroke& stroke = StrokeFor(around);
  stroke.around = stroke.around.With(around);
  auto first = static_cast<uint32_t>(stroke.corners.size());
  stroke.corners.insert(stroke.corners.end(), corners.begin(), corners.end());
  // A fan around the first corner: four corners give 0 1 2 and 0 2 3. Fewer than three add no
  // triangle.
  for (uint32_t i = 2; i < corners.size(); ++i)
    for (uint32_t corner : {0u, i - 1, i}) stroke.triangles.push_back(first + corner);
}

// Walks back from the stroke drawn last. One with the same look takes the shape; one with another
// look that overlaps it ends the walk, because the shape has to cover it. With strokes A and B, a
// shape of look A that stays clear of B joins A, and one that touches B gets a new stroke after B.
PixelBrush::Stroke& PixelBrush::StrokeFor(const Rect& around) {
  auto place = order.end();
  for (; place != order.begin(); --place) {
    Stroke& stroke = strokes[*std::prev(place)];
    if (stroke.look == look) return stroke;
    if (stroke.around.Overlaps(around)) break;
  }
  // The slots in use are those below order.size(); any further ones are left from before Finish
  // and are filled again. Growing may move the strokes, so no reference to one outlives this line.
  if (order.size() == strokes.size()) strokes.emplace_back();
  Stroke& stroke = strokes[order.size()];
  // As early as it may be, so that what looks like the later ones still meets them.
  order.insert(place, order.size());
  stroke.look = look;
  stroke.around = {};
  stroke.corners.clear();
  stroke.triangles.clear();
  return stroke;
}

void PixelBrush::Finish() {
  if (!card)
    card = VertexArray({{VertexPart::Position, VertexPart::Float, 2, offsetof(Corner, pixel)},
                        {VertexPart::VertexColor, VertexPart::Byte, 4, offsetof(Corner, color)},
                        {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(Corner, picture)}},
                       sizeof(Corner));
  glEnable(GL_SCISSOR_TEST);
  Graphics::Set({Graphics::Blend::Premultiplied, false, false, true});
  Send();
  // Counts indices, not triangles, and has to follow the same order in which Send laid them out.
  int first = 0;
  for (size_t stroke : order) {
    Draw(strokes[stroke], first);
    first += static_cast<int>(strokes[stroke].triangles.size());
  }
  glDisable(GL_SCISSOR_TEST);
  order.clear();
}

void PixelBrush::Send() {
  corners.clear();
  triangles.clear();
  for (size_t index : order) {
    const Stroke& stroke = strokes[index];
    auto first = static_cast<uint32_t>(corners.size());
    corners.insert(corners.end(), stroke.corners.begin(), stroke.corners.end());
    for (uint32_t corner : stroke.triangles) triangles.push_back(first + corner);
  }
  card.SetVertices(corners, VertexArray::Use::Often);
  card.SetIndices(triangles, VertexArray::Use::Often);
}

void PixelBrush::Draw(const Stroke& stroke, int first) const {
  const Look& how = stroke.look;
  const char* usual = how.stencil.texture ? "interface_stencil" : "interface";
  const ShaderProgram& shader = ShaderProgram::Load(how.material ? how.material->shader : usual);
  // Rounds both edges rather than the size, so that neighbouring areas meet without a gap: from
  // 10.4, 5.2 wide, reaches from 10 to 16.
  Vec2 low{std::round(how.area.min.x), std::round(how.area.min.y)}, high = how.area.Max();
  glScissor(static_cast<int>(low.x), static_cast<int>(low.y), static_cast<int>(std::round(high.x) - low.x),
            static_cast<int>(std::round(high.y) - low.y));
  shader.Use();
  // Has to come before the values below: it gives every ordinary sampler that the material does
  // not name a white texture, which would replace the picture and the stencil.
  shader.Set(how.material ? *how.material : *Material::Standard());
  shader.Set("screen", Screen::Size());
  shader.Set("picture", *how.texture);
  if (how.stencil.texture) {
    shader.Set("stencil", *how.stencil.texture);
    shader.Set("stencilRight", how.stencil.right);
    shader.Set("stencilUp", how.stencil.up);
    shader.Set("stencilStart", how.stencil.start);
  }
  card.Draw(first, static_cast<int>(stroke.triangles.size()));
}
