/*
 * Keeps a bubble beside its target, inside its parent, with the tail towards the target. Speak
 * sets the target and starts the growth; from then on Settle works out the place anew in each late
 * update, so the bubble follows when things move. Places are reckoned from the middle of the
 * parent to the middle of the bubble, and sides are unit vectors along one axis.
 */
#include "engine/interface/bubble.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"

static const ComponentClass<Bubble, UiPart> registered("Bubble");

namespace {

// In real seconds.
constexpr float GrowTime = 0.25f;
// How far the tail reaches into the frame, and keeps from its corners.
constexpr float TailOverlap = 10, TailFromCorner = 24;

// A bubble larger than its parent has a negative reach; as zero, it puts the bubble in the middle.
Vec2 Clamped(Vec2 point, Vec2 reach) {
  reach = {std::max(reach.x, 0.0f), std::max(reach.y, 0.0f)};
  return {Clamp(point.x, -reach.x, reach.x), Clamp(point.y, -reach.y, reach.y)};
}

}  // namespace

void Bubble::Fields(FieldList& f) {
  f.Content("target", &Bubble::target).Optional();
  f.Content("side", &Bubble::side);
  f.Content("gap", &Bubble::gap);
  f.Content("margin", &Bubble::margin);
  f.Content("tail", &Bubble::tail);
}

void Bubble::Speak(UiRect& of, Vec2 onSide) {
  target = of;
  side = onSide;
  Owner().SetLocalScale({0, 0, 1});
  Later::Scale(Owner(), {1, 1, 1}, {.seconds = GrowTime, .ease = Ease::Out, .realTime = true});
}

void Bubble::Leave() {
  Ref<Object> self = Owner();
  Action done(self, [self] { World::Destroy(self); });
  Later::Cancel(self);
  Later::Scale(self, {0, 0, 1}, {.seconds = GrowTime, .ease = Ease::Out, .realTime = true, .done = done});
}

// With a target 100 high, a bubble 60 high, a gap of 14 and the way up, the middles lie 50 + 30 +
// 14 = 94 apart. A `slid` of 1 moves a bubble 200 wide sideways by 100 - 24 = 76.
Vec2 Bubble::PlaceOn(Vec2 way, float slid) const {
  const Object& parent = *Owner().Parent();
  const Rect there = target->AreaIn(parent);
  const Vec2 half = Rectangle().Size() / 2, along{way.x == 0 ? slid : 0, way.y == 0 ? slid : 0};
  return there.Center() - UiRect::Of(parent)->Local().Center() +
         way * (there.size / 2 + half + Vec2{gap, gap}) +
         along * Vec2{std::max(half.x - TailFromCorner, 0.0f), std::max(half.y - TailFromCorner, 0.0f)};
}

// `way * way` drops the sign, so one comparison serves both directions. Sliding only moves along
// the other axis, so 0 will do here.
Vec2 Bubble::OrOtherSide(Vec2 way) const {
  return Dot(PlaceOn(way, 0), way) > Dot(Reach(), way * way) ? -way : way;
}

// A parent 800 wide, a bubble of 200 and a margin of 12 leave 288 to either side.
Vec2 Bubble::Reach() const {
  return (UiRect::Of(*Owner().Parent())->Size() - Rectangle().Size()) / 2 - Vec2{margin, margin};
}

Rect Bubble::AreaOn(Vec2 way, float slid) const {
  const Vec2 size = Rectangle().Size();
  return {
      Clamped(PlaceOn(OrOtherSide(way), slid), Reach()) + (UiRect::Of(*Owner().Parent())->Size() - size) / 2,
      size};
}

void Bubble::Settle() {
  if (!target) return;
  const Object& parent = *Owner().Parent();
  const Vec2 center = UiRect::Of(parent)->Local().Center(), middle = target->AreaIn(parent).Center() - center,
             way = OrOtherSide(side);
  Vec2 place = Clamped(PlaceOn(way, slide), Reach());
  // Before the Lerp, so the tail is set for the final place and not for one on the way.
  PutTail(way, middle - place);
  // While it grows it is still on its way from the target.
  place = Lerp(middle, place, Owner().LocalScale().x) + center;
  Owner().SetLocalPosition({place.x, place.y, 0});
}

void Bubble::PutTail(Vec2 way, Vec2 toTarget) {
  Vec2 half = Rectangle().Size() / 2, corner{TailFromCorner, TailFromCorner};
  tail->Owner().SetActive(true);
  // Turns a tail that is drawn pointing down: 0 degrees above the target, 180 below, -90 to the
  // right of it and 90 to the left.
  tail->Owner().SetLocalEuler({0, 0, way.y != 0 ? 90 - 90 * way.y : -90 * way.x});
  Vec2 along = way.x == 0 ? Vec2{1, 0} : Vec2{0, 1};
  tail->SetAnchoredPosition(Clamped(toTarget, half - corner) * along -
                            way * (half - Vec2{TailOverlap, TailOverlap}));
}
