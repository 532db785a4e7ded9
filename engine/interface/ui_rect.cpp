/*
 * Works out an interface rectangle's size and position from its place in the parent, one axis at a
 * time and only on request. Settle handles the parent first, then lets a layout group or size rule
 * decide, and ends in Compute, which stores the numbers and hands the position to the object.
 * Changes run the other way: the Forget methods clear placed and measured on whatever relied on
 * old numbers, and groups with work left wait in the list changed for LayOutChanged. The caches
 * are mutable, so const getters may compute too.
 */
#include "engine/interface/ui_rect.h"

#include <algorithm>
#include <vector>

#include "engine/interface/canvas.h"
#include "engine/interface/drawing_order.h"
#include "engine/interface/layout.h"
#include "engine/interface/ui_place.h"
#include "engine/scene/fields.h"

namespace {

const ComponentClass<UiPart> registeredPart("UiPart");
const ComponentClass<SizeRule, UiPart> registeredRule("SizeRule");
const ComponentClass<UiRect> registered("UiRect");

// Rectangles whose groups have something to do.
std::vector<Ref<const UiRect>> changed;

Vec2 Flat(const Vec3& point) { return {point.x, point.y}; }

Rect Around(const std::array<Vec2, 4>& points) {
  Vec2 min = points[0], max = min;
  for (Vec2 point : points) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  return {min, max - min};
}

}  // namespace

void UiRect::Fields(FieldList& f) {
  f.Content("at", &UiRect::place, PlaceInWords());
  f.Content("anchorMin", &UiRect::place, &UiPlace::anchorMin);
  f.Content("anchorMax", &UiRect::place, &UiPlace::anchorMax);
  f.Content("pivot", &UiRect::place, &UiPlace::pivot);
  f.Content("position", &UiRect::place, &UiPlace::position);
  f.Content("size", &UiRect::place, &UiPlace::size);
  f.Content("margins", &UiRect::place, PlaceAsMargins());
}

// ---- place

const UiPlace& UiRect::Place() const {
  // A group writes the numbers of what it places, a rule those of its rectangle.
  if (Arranger() || Known().sizeRules > 0) {
    Settle(0);
    Settle(1);
  }
  return place;
}

// Compares axis by axis: one that keeps size, pivot and anchors just moves, any other is forgotten
// together with what hangs below it. A group above forgets its own wish too, since that may count
// this size.
void UiRect::SetPlace(const UiPlace& next) {
  if (next == place) return;
  for (int axis : {0, 1}) {
    bool keepsSize = next.size[axis] == place.size[axis] && next.pivot[axis] == place.pivot[axis] &&
                     next.anchorMin[axis] == place.anchorMin[axis] &&
                     next.anchorMax[axis] == place.anchorMax[axis];
    place.anchorMin[axis] = next.anchorMin[axis];
    place.anchorMax[axis] = next.anchorMax[axis];
    place.pivot[axis] = next.pivot[axis];
    place.position[axis] = next.position[axis];
    place.size[axis] = next.size[axis];
    if (!keepsSize) {
      ForgetPlace(axis);
      if (UiRect* above = Arranger() ? Above() : nullptr) {
        above->ForgetWish(axis);
        above->ForgetBelow(axis);
      }
    } else if (placed[axis]) {
      // What stands below sees no difference: only the object moves.
      Compute(axis);
    }
  }
}

void UiRect::SetAnchoredPosition(Vec2 position) {
  UiPlace next = Place();
  next.position = position;
  SetPlace(next);
}

void UiRect::SetSizeDelta(Vec2 delta) {
  UiPlace next = Place();
  next.size = delta;
  SetPlace(next);
}

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
  UiPlace next = Place();
  next.anchorMin = min;
  next.anchorMax = max;
  SetPlace(next);
}

void UiRect::SetPivot(Vec2 pivot) {
  UiPlace next = Place();
  next.pivot = pivot;
  SetPlace(next);
}

Vec2 UiRect::OffsetMin() const { return Place().position - place.size * place.pivot; }
Vec2 UiRect::OffsetMax() const { return Place().position + place.size * (Vec2{1, 1} - place.pivot); }

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
  UiPlace next = Place();
  next.size = max - min;
  next.position = min + next.size * next.pivot;
  SetPlace(next);
}

void UiRect::Fill() { SetPlace({{0, 0}, {1, 1}, place.pivot, {}, {}}); }

// ---- measures

float UiRect::Size(int axis) const {
  Settle(axis);
  return size[axis];
}

void UiRect::SetSize(Vec2 wanted) {
  SetSize(0, wanted.x);
  SetSize(1, wanted.y);
}

// Adds only the difference, so the anchors need no part in it: in a parent of 200 with anchors 0
// and 1, size -20 measures 180. Asking for 150 makes it -50.
void UiRect::SetSize(int axis, float wanted) {
  Settle(axis);
  UiPlace next = Place();
  next.size[axis] += wanted - size[axis];
  SetPlace(next);
}

Rect UiRect::Local() const {
  Vec2 whole = Size();
  return {-(whole * place.pivot), whole};
}

std::array<Vec3, 4> UiRect::Corners() const {
  Rect own = Local();
  Vec2 max = own.Max();
  return {Owner().ToWorld({own.min.x, own.min.y, 0}), Owner().ToWorld({own.min.x, max.y, 0}),
          Owner().ToWorld({max.x, max.y, 0}), Owner().ToWorld({max.x, own.min.y, 0})};
}

Rect UiRect::WorldArea() const {
  auto corners = Corners();
  return Around({Flat(corners[0]), Flat(corners[1]), Flat(corners[2]), Flat(corners[3])});
}

Rect UiRect::AreaIn(const Object& object) const {
  auto corners = Corners();
  return Around({Flat(object.ToLocal(corners[0])), Flat(object.ToLocal(corners[1])),
                 Flat(object.ToLocal(corners[2])), Flat(object.ToLocal(corners[3]))});
}

Rect UiRect::PixelArea() const {
  Ref<const Canvas> canvas = Canvas::Of(Owner());
  if (!canvas) return {};
  auto corners = Corners();
  return Around({canvas->ToPixel(corners[0]), canvas->ToPixel(corners[1]), canvas->ToPixel(corners[2]),
                 canvas->ToPixel(corners[3])});
}

// ---- what is around

UiRect* UiRect::Above() const {
  Object* parent = Owner().Parent().Get();
  return parent ? Of(*parent) : nullptr;
}

template <class Call>
void UiRect::ForEachBelow(Call call) const {
  for (const Object* child : Owner().Children())
    if (UiRect* below = Of(*child)) call(*below);
}

// Looks through the components once and keeps the answer until rulesKnown is cleared. Of several
// groups or elements switched on the last one counts.
const UiRect::Rules& UiRect::Known() const {
  if (rulesKnown) return rules;
  rulesKnown = true;
  rules = {};
  for (Component* part : Owner().Components()) {
    if (!part->IsEnabled()) continue;
    if (part->Type().Is(TypeOf<LayoutGroup>())) rules.group = static_cast<LayoutGroup*>(part);
    if (part->Type().Is(TypeOf<LayoutElement>())) rules.element = static_cast<LayoutElement*>(part);
    if (!part->Type().Is(TypeOf<SizeRule>())) continue;
    ++rules.sizeRules;
    rules.linksAxes |= static_cast<SizeRule*>(part)->LinksAxes();
  }
  return rules;
}

// Null when nobody arranges this rectangle. Each direct read of `rules` follows a call of Known on
// the same rectangle, which fills them.
LayoutGroup* UiRect::Arranger() const {
  UiRect* above = Above();
  if (!above || !above->Known().group || !Owner().IsActive() || Owner().IsLeaving()) return nullptr;
  return Known().element && rules.element->ignoreLayout ? nullptr : above->rules.group;
}

bool UiRect::IsArranged() const { return Arranger(); }

// ---- computing

void UiRect::Settle(int axis) const {
  if (placed[axis]) return;
  // The parent goes first, because Compute works from its size.
  if (UiRect* above = Above()) above->Settle(axis);
  if (LayoutGroup* group = Arranger()) group->Arrange(axis);
  // A group that has used PlaceAlong leaves nothing to do; otherwise the rectangle's own anchors
  // count.
  if (placed[axis]) return;
  if (auto ruled = RuledSize(axis)) {
    const UiRect* above = Above();
    float room = above ? above->size[axis] : 0;
    // Takes off what the anchors add again in Compute: a rule asking for 80 in a parent of 200
    // with anchors 0 and 0.5 stores 80 - 100 = -20.
    place.size[axis] = *ruled - room * (place.anchorMax[axis] - place.anchorMin[axis]);
  }
  Compute(axis);
}

std::optional<float> UiRect::RuledSize(int axis) const {
  if (Known().sizeRules == 0) return {};
  for (Component* part : Owner().Components())
    if (part->IsEnabled() && part->Type().Is(TypeOf<SizeRule>()))
      if (auto ruled = static_cast<SizeRule*>(part)->SizeAlong(axis)) return ruled;
  return {};
}

// Needs the parent's axis settled. In a parent 200 wide with pivot 0.5, anchors and own pivot at 1
// and position -10 put the pivot at 200 * (1 - 0.5) - 10 = 90. Without a rectangle above, room is
// 0 and the written size is the whole.
void UiRect::Compute(int axis) const {
  const UiRect* above = Above();
  float room = above ? above->size[axis] : 0, middle = above ? above->place.pivot[axis] : 0;
  float whole = room * (place.anchorMax[axis] - place.anchorMin[axis]) + place.size[axis];
  if (placed[axis] && whole != size[axis]) ForgetPlace(axis);
  size[axis] = whole;
  local[axis] = room * (Lerp(place.anchorMin[axis], place.anchorMax[axis], place.pivot[axis]) - middle) +
                place.position[axis];
  placed[axis] = true;
  Owner().StoreLocalPosition(axis, local[axis]);
}

// The parts raise the wish, then the LayoutElement overrules it, and last preferred is lifted to
// the minimum: min 50 with preferred 30 ends as 50 and 50.
const SizeWish& UiRect::Wish(int axis) const {
  if (measured[axis]) return wishes[axis];
  // Text is as high as its width makes it.
  if (axis == 1) Settle(0);
  SizeWish wish;
  for (Component* part : Owner().Components())
    if (part->IsEnabled() && part->Type().Is(TypeOf<UiPart>()))
      static_cast<UiPart*>(part)->AddWish(axis, wish);
  if (Known().element) rules.element->Overrule(axis, wish);
  wish.preferred = std::max(wish.preferred, wish.min);
  wishes[axis] = wish;
  measured[axis] = true;
  return wishes[axis];
}

// Measures the wish although the result is not read here: ForgetWish stops at one that was never
// measured and would pass no change on.
float UiRect::FreeSize(int axis) const {
  if (Known().sizeRules == 0) return place.size[axis];
  // Whoever uses its size has to hear when its wish changes.
  Wish(axis);
  return RuledSize(axis).value_or(place.size[axis]);
}

// Ties the axis to the left or top edge, from which start counts inwards, and overwrites the
// anchors written before. Along y, start 10, size 40 and pivot 0.5 give position -(10 + 20) = -30.
void UiRect::PlaceAlong(int axis, float start, std::optional<float> given) const {
  place.size[axis] = given ? *given : FreeSize(axis);
  place.anchorMin[axis] = place.anchorMax[axis] = axis == 0 ? 0 : 1;
  float toPivot = place.size[axis] * (axis == 0 ? place.pivot.x : 1 - place.pivot.y);
  place.position[axis] = axis == 0 ? start + toPivot : -(start + toPivot);
  Compute(axis);
}

// ---- forgetting

void UiRect::ForgetPlace(int axis) const {
  // A child settles its parent before itself, so an axis that is not placed has nobody below to
  // tell. This also ends the mutual calls of linked axes.
  if (!placed[axis]) return;
  placed[axis] = false;
  Owner().ForgetPose();
  ForgetBelow(axis);
  if (axis == 0) ForgetWish(1);
  if (rulesKnown && rules.linksAxes) ForgetPlace(1 - axis);
}

void UiRect::ForgetBelow(int axis) const {
  ForEachBelow([axis](const UiRect& below) { below.ForgetPlace(axis); });
  if (waits || !Known().group) return;
  waits = true;
  changed.emplace_back(this);
}

// Climbs for as long as each rectangle is arranged and has been measured. The siblings are
// forgotten as well, since one changed size may shift them.
void UiRect::ForgetWish(int axis) const {
  if (!measured[axis]) return;
  measured[axis] = false;
  if (Known().sizeRules > 0) ForgetPlace(axis);
  if (!Arranger()) return;
  const UiRect* above = Above();
  above->ForgetWish(axis);
  above->ForgetBelow(axis);
}

void UiRect::ForgetWishes() const {
  ForgetWish(0);
  ForgetWish(1);
}

// Clears orderKnown upwards, passing over objects without a rectangle, and stops where it is clear
// already, taking those above as cleared too.
void UiRect::ForgetOrder() const {
  const Object* object = &Owner();
  for (const UiRect* rect = this; rect; rect = object ? Of(*object) : nullptr) {
    if (!rect->orderKnown) return;
    rect->orderKnown = false;
    DrawingOrder::Forget();
    do object = object->Parent().Get();
    while (object && !Of(*object));
  }
}

void UiRect::OnChildrenChanged() {
  ForgetOrder();
  if (!Known().group) return;
  ForgetWishes();
  ForgetBelow(0);
  ForgetBelow(1);
}

// rulesKnown goes first, so that the rest reads the new components. The parent's group is told
// without asking Arranger, as this very change may have taken the rectangle out of the layout.
void UiRect::OnPartsChanged() {
  rulesKnown = false;
  ForgetOrder();
  ForgetWishes();
  UiRect* above = Above();
  bool mayBeArranged = above && above->Known().group;
  if (mayBeArranged) above->ForgetWishes();
  for (int axis : {0, 1}) {
    ForgetPlace(axis);
    ForgetBelow(axis);
    if (mayBeArranged) above->ForgetBelow(axis);
  }
}

// A part that leaves the rules equal can only change the wish, so places are kept unless that wish
// affects them.
void UiRect::OnPartSwitched() {
  Rules before = Known();
  rulesKnown = false;
  if (Known() == before)
    ForgetWishes();
  else
    OnPartsChanged();
}

// ---- poses and groups

void UiRect::SettlePose() {
  Settle(0);
  Settle(1);
}

// Adds the difference to the position from the anchors: local 90 with position -10, moved to 100,
// gives position 0. Size and pivot stay, so nothing below is forgotten.
void UiRect::PlaceAt(const Vec3& localPosition) {
  SettlePose();
  place.position += Vec2{localPosition.x, localPosition.y} - local;
  local = {localPosition.x, localPosition.y};
}

// Works from the top down, x before y. Groups arrange even where all is placed, which brings back
// children that code has moved.
void UiRect::RebuildNow() {
  SettlePose();
  if (LayoutGroup* group = Known().group) {
    group->Arrange(0);
    group->Arrange(1);
  }
  ForEachBelow([](UiRect& below) { below.RebuildNow(); });
}

void UiRect::LayOutChanged() {
  // What one group does may give work to others.
  for (size_t i = 0; i < changed.size(); ++i) {
    // Taken out of the list before any work, since that may append to it and move its elements.
    const UiRect* rect = changed[i].Get();
    // Nobody looks at templates.
    if (!rect || !rect->Owner().HomeScene()) continue;
    // Cleared before the work, so that a change made by it can list the rectangle again.
    rect->waits = false;
    rect->Settle(0);
    rect->Settle(1);
    if (!rect->Known().group) continue;
    rect->rules.group->Arrange(0);
    rect->rules.group->Arrange(1);
  }
  changed.clear();
}
