/*
 * Draws a flying thing as a billboard with a tapering ribbon behind it. OnLate notes a place at
 * intervals, Before slides smoothly between the noted ones, and DrawStreak joins those points by
 * quads. Head and streak are widened with distance, so that they do not vanish.
 */
#include "engine/picture/tracer.h"

#include <algorithm>

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<Tracer, Renderer> registered("Tracer");

// What is smaller than this, in heights of the picture, is lost among the ripples.
constexpr float SmallestSeen = 0.007f;

void Tracer::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("sprite", &Tracer::sprite);
  f.Content("color", &Tracer::color);
  f.Content("size", &Tracer::size).AtLeast(0.001f);
  f.Content("spin", &Tracer::spin);
  f.Content("streak", &Tracer::streak);
  f.Content("colors", &Tracer::colors);
  f.Content("width", &Tracer::width);
  f.Content("glows", &Tracer::glows);
}

void Tracer::OnEnabled() {
  // Without this, an object enabled again elsewhere would pull its streak across from its former
  // way.
  way.fill(Owner().Position());
  age = sinceNoted = 0;
}

void Tracer::OnLate() {
  age += Time::Frame();
  sinceNoted += Time::Frame();
  // Notes at most one place a frame, however long the frame was.
  if (sinceNoted < Interval) return;
  sinceNoted = 0;
  std::shift_right(way.begin(), way.end(), 1);
  way.front() = Owner().Position();
}

Vec3 Tracer::Before(int intervals) const {
  if (intervals == 0) return Owner().Position();
  auto i = static_cast<size_t>(intervals);
  // Halfway through an interval, Before(3) lies midway between way[3] and way[2]. When the
  // interval is full it has reached way[2], which the shift then makes way[3]: the streak does not
  // jump. Valid up to Places - 1.
  return Lerp(way[i], way[i - 1], sinceNoted / Interval);
}

Bounds Tracer::WorldBounds() const {
  Vec3 head = Owner().Position();
  return {(head + way.back()) / 2, Vec3{(head - way.back()).Length() / 2, size, size}};
}

void Tracer::ListParts(DrawList& list) const { list.AddTransparent(*this, 0, Owner().Position()); }

static float Enlarged(float size, const View& view, const Vec3& place) {
  // At a height of 1000 pixels, nothing gets smaller than 7 of them.
  return std::max(size, view.PixelAt(place) * static_cast<float>(view.height) * SmallestSeen);
}

void Tracer::DrawStreak(Brush& brush) const {
  const View& view = brush.Looking();
  const CardTexture& picture = CardTexture::Of(streak->texture);
  Rect area = picture.ShareOf(streak->area);
  Color daylight = glows ? Color{} : brush.Daylight().WithAlpha(1);
  Vec3 flight = Before(0) - way.back();
  // The ribbon's side is perpendicular to both flight and line of sight, so its flat face turns to
  // the eye. A share of 0 is the head, 1 the tail.
  auto corner = [&](int i, float side) {
    float share = static_cast<float>(i) / (Places - 1);
    Vec3 place = Before(i), aside = Cross(flight, place - view.eye).Normalized();
    // Any shot is hot enough to be followed by night. Past an eye it would be a sheet across the picture.
    float away = Dot(place - view.eye, view.forward) / width;
    // Daylight has taken over fully at two thirds of the way. Measured in widths before the eye,
    // the streak is invisible up to 2 and full from 12.
    Color light = Lerp(Color{}, daylight, Clamp01(share * 1.5f)).WithAlpha(Clamp01(away / 10 - 0.2f));
    // It runs out into nothing: as wide all along, it would be a stick.
    float wide = Enlarged(width, view, place) * (1 - 0.85f * share);
    return FlatVertex(place + aside * (wide * (side - 0.5f)), Along(colors, share, Color{}) * light,
                      area.min + area.size * Vec2{side, 1 - share});
  };
  for (int i = 1; i < Places; ++i)
    brush.AddQuad(picture, Brush::Blend::Alpha,
                  {corner(i - 1, 0), corner(i - 1, 1), corner(i, 1), corner(i, 0)});
}

void Tracer::DrawTransparent(Brush& brush, int) const {
  // The streak comes first, so that the head lies over it.
  DrawStreak(brush);
  Billboard head{sprite->texture, sprite->area, Owner().Position(), {}, {}, color, false, !glows};
  head.Turn(brush.Looking(), Enlarged(size, brush.Looking(), head.center) / 2, spin * age, {});
  brush.AddBillboard(head);
}
