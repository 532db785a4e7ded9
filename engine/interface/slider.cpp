/*
 * Keeps a number within a range and shows it by a fill, a handle or both. Pointer and arrow keys
 * work out a new value and hand it to SetValue, which limits and shows it through SetValueSilently
 * and raises `changed` if the result differs. The growth picks the axis and the direction, and the
 * order of its enum is that of the tables in Push and Show.
 */
#include "engine/interface/slider.h"

#include <cmath>

#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/hits.h"
#include "engine/scene/fields.h"

template <>
struct EnumNames<Growth> {
  static constexpr std::pair<const char*, Growth> values[] = {
      {"right", Growth::Right}, {"left", Growth::Left}, {"up", Growth::Up}, {"down", Growth::Down}};
};

static const ComponentClass<Slider, Control> registered("Slider");

void Slider::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("min", &Slider::min);
  f.Content("max", &Slider::max);
  f.Content("value", &Slider::value);
  f.Content("whole", &Slider::whole);
  f.Content("growth", &Slider::growth);
  f.Content("fill", &Slider::fill).Optional();
  f.Content("handle", &Slider::handle).Optional();
  f.Content("handleSize", &Slider::handleSize);
  f.Content("change", &Slider::changed, &BoundCalls::calls).Optional();
  f.Operation("SetValue", &Slider::SetValue);
}

void Slider::SetValueSilently(float next) {
  value = Clamp(whole ? std::nearbyint(next) : next, min, max);
  Show();
}

void Slider::SetValue(float next) {
  float before = value;
  SetValueSilently(next);
  if (value != before) changed.Raise(value);
}

void Slider::SetRange(float lowest, float highest) {
  min = lowest;
  max = highest;
  // Raises `changed` when the new range cuts the value, and shows it again in either case, since
  // the share depends on the range.
  SetValue(value);
}

bool Slider::Push(Vec2 way, bool isHeld) {
  constexpr Vec2 ways[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  constexpr float Steps = 20;
  float steps = Dot(way, ways[static_cast<int>(growth)]), step = (max - min) / Steps;
  if (steps == 0) return false;
  // On whole numbers from 0 to 100 a held key goes by 5, a single press by 1.
  if (whole) step = isHeld ? std::max(std::nearbyint(step), 1.0f) : 1;
  SetValue(value + steps * step);
  return true;
}

void Slider::SetHandleSize(float share) {
  if (share == handleSize) return;
  handleSize = share;
  Show();
}

void Slider::Show() const {
  if (fill) {
    constexpr FillFrom from[] = {FillFrom::Left, FillFrom::Right, FillFrom::Bottom, FillFrom::Top};
    fill->fillFrom = from[static_cast<int>(growth)];
    fill->fill = Share();
  }
  if (!handle) return;
  int axis = growth == Growth::Up || growth == Growth::Down;
  bool isBackwards = growth == Growth::Left || growth == Growth::Down;
  // With a share of 0.5 and a handleSize of 0.2, the handle covers 0.4 to 0.6 of its parent.
  float start = (isBackwards ? 1 - Share() : Share()) * (1 - handleSize);
  UiPlace place = handle->Place();
  place.anchorMin[axis] = start;
  place.anchorMax[axis] = start + handleSize;
  handle->SetPlace(place);
}

float Slider::ShareAt(const Pointer& pointer) const {
  Object* line = handle ? handle->Owner().Parent().Get() : &Owner();
  const UiRect& area = line && UiRect::Of(*line) ? *UiRect::Of(*line) : Rectangle();
  auto point = Hits::Meet(area, pointer.position);
  int axis = growth == Growth::Up || growth == Growth::Down;
  float length = area.Size(axis);
  if (!point || length <= 0) return Share();
  float share = ((*point)[axis] - area.Local().min[axis]) / length;
  return growth == Growth::Left || growth == Growth::Down ? 1 - share : share;
}

void Slider::OnPointerDown(const Pointer& pointer) {
  Control::OnPointerDown(pointer);
  if (!MayBeUsed()) return;
  float middle = Share() * (1 - handleSize) + handleSize / 2, offset = ShareAt(pointer) - middle;
  // With that handle, a finger at 0.55 keeps its 0.05 from the middle, so OnDrag finds 0.5 again
  // and nothing jumps. When the finger lands beside the handle, the middle comes to it, as far as
  // the line allows.
  grabbed = std::abs(offset) <= handleSize / 2 ? offset : 0;
  OnDrag(pointer);
}

void Slider::OnDrag(const Pointer& pointer) {
  // A handle as long as its line has no way to go, and would make the division below one by 0.
  if (!MayBeUsed() || handleSize >= 1) return;
  float share = (ShareAt(pointer) - grabbed - handleSize / 2) / (1 - handleSize);
  SetValue(min + Clamp01(share) * (max - min));
}
