/*
 * Turns a sprite into one billboard among the transparent things. ListParts enters it at the
 * object's position, and DrawTransparent later works out its sides, pivot and color for the view.
 */
#include "engine/picture/sprite_renderer.h"

#include <cmath>

#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<SpriteRenderer, Renderer> registered("SpriteRenderer");

void SpriteRenderer::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("sprite", &SpriteRenderer::sprite).Optional();
  f.Content("color", &SpriteRenderer::color);
  f.Content("flipX", &SpriteRenderer::flipX);
  f.Content("flipY", &SpriteRenderer::flipY);
  f.Content("facesCamera", &SpriteRenderer::facesCamera);
  f.Content("lit", &SpriteRenderer::lit);
  f.Content("nearer", &SpriteRenderer::nearer);
}

Bounds SpriteRenderer::WorldBounds() const {
  if (!sprite) return {Owner().Position(), {}};
  Vec3 scale = Owner().Scale();
  // The whole diagonal, not half: the pivot may lie in a corner. A sprite of 3 by 4 units reaches
  // 5.
  float reach =
      sprite->Size().Length() / sprite->pixelsPerUnit * std::max(std::fabs(scale.x), std::fabs(scale.y));
  return {Owner().Position(), {reach, reach, reach}};
}

void SpriteRenderer::ListParts(DrawList& list) const {
  if (sprite && color.a > 0) list.AddTransparent(*this, 0, Owner().Position());
}

void SpriteRenderer::DrawTransparent(Brush& brush, int) const {
  const View& view = brush.Looking();
  Vec3 scale = Owner().Scale();
  Vec3 right = facesCamera ? view.right * scale.x : Owner().RightAxis() * scale.x;
  Vec3 up = facesCamera ? view.up * scale.y : Owner().UpAxis() * scale.y;
  Vec2 size = sprite->Size() / sprite->pixelsPerUnit;
  Billboard board;
  board.texture = sprite->texture;
  board.area = sprite->area;
  board.color = (lit ? color * brush.Daylight() : color).WithAlpha(color.a * opacity);
  board.across = right * (size.x / 2 * (flipX ? -1.0f : 1.0f));
  board.upwards = up * (size.y / 2 * (flipY ? -1.0f : 1.0f));
  // A pivot of 0.5 moves nothing; 0 moves the center by half a width, so that the edge lies on the
  // object. Flipped sides carry the pivot along.
  board.center = Owner().Position() + board.across * (1 - 2 * sprite->pivot.x) +
                 board.upwards * (1 - 2 * sprite->pivot.y);
  Vec3 way = board.center - view.eye;
  // Shrinking distance and sides alike keeps the size on the screen: 1 nearer at 10 away gives
  // 0.9. The share stays above a half, even close to the eye, and the tiny addend prevents 0 / 0.
  float share = 1 - nearer / std::max(way.Length(), 2 * nearer + 1e-6f);
  board.center = view.eye + way * share;
  board.across = board.across * share;
  board.upwards = board.upwards * share;
  brush.AddBillboard(board);
}
