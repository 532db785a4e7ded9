/*
 * Moves a content rectangle behind a view by changing its anchored position. Positions run from 0,
 * where the left or lower edges meet, to 1, where the right or upper ones do. Bars, wheel, Push
 * and Reveal go through SetPosition, which also stops the gliding. A drag shifts the content
 * directly while OnLate measures its speed; afterwards OnLate lets it glide on and pulls it back
 * from beyond its ends. ShowBars writes to the bars silently, or their signal would call
 * SetPosition again.
 */
#include "engine/interface/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/canvas.h"
#include "engine/interface/hits.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"

namespace {

const ComponentClass<ScrollView, UiPart> registered("ScrollView");

// How much of its speed a list keeps in a second.
constexpr float Glide = 0.135f;
// How much of a way back it still has before it after a second.
constexpr float Return = 1e-5f;

Vec2 PointAt(const UiRect& view, const Pointer& pointer) {
  return Hits::Meet(view, pointer.position).value_or(Vec2());
}

}  // namespace

void ScrollView::Fields(FieldList& f) {
  f.Content("content", &ScrollView::content);
  f.Content("view", &ScrollView::view).Optional();
  f.Content("horizontal", &ScrollView::horizontal);
  f.Content("vertical", &ScrollView::vertical);
  f.Content("horizontalBar", &ScrollView::horizontalBar).Optional();
  f.Content("verticalBar", &ScrollView::verticalBar).Optional();
  f.Content("wheelStep", &ScrollView::wheelStep);
  f.Operation("SetHorizontalPosition", &ScrollView::SetHorizontalPosition);
  f.Operation("SetVerticalPosition", &ScrollView::SetVerticalPosition);
}

void ScrollView::OnEnabled() {
  if (horizontalBar) horizontalBar->changed.Add(this, [this](float value) { SetPosition(0, value); });
  if (verticalBar) verticalBar->changed.Add(this, [this](float value) { SetPosition(1, value); });
}

void ScrollView::OnDisabled() {
  if (horizontalBar) horizontalBar->changed.Remove(this);
  if (verticalBar) verticalBar->changed.Remove(this);
  isDragged = false;
  speed = {};
}

// ---- where the content is

const UiRect& ScrollView::View() const { return view ? *view : Rectangle(); }

float ScrollView::Hidden(int axis) const {
  // Less than a hair is rounding.
  float hidden = content ? Area().size[axis] - View().Size(axis) : 0;
  return hidden > 0.01f ? hidden : 0;
}

float ScrollView::Position(int axis) const {
  float hidden = Hidden(axis);
  // What fits counts as being at its start: 0 at the left, 1 at the top.
  if (hidden <= 0) return static_cast<float>(axis);
  return (View().Local().min[axis] - Area().min[axis]) / hidden;
}

void ScrollView::Shift(Vec2 by) {
  // Less than that is rounding, and would keep the picture busy.
  if (by.LengthSquared() > 1e-6f) content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

void ScrollView::SetPosition(int axis, float position) {
  if (!content) return;
  Vec2 way;
  float hidden = Hidden(axis);
  // Puts the content's lower corner at the view's, less position * hidden: with the view at 0, 300
  // hidden and position 0.5 it goes to -150.
  way[axis] = hidden > 0 ? View().Local().min[axis] - position * hidden - Area().min[axis] : Excess(axis);
  Shift(way);
  speed = {};
}

bool ScrollView::HidesAnything() const {
  return (horizontal && Hidden(0) > 0) || (vertical && Hidden(1) > 0);
}

bool ScrollView::IsBar(const Object& object) const {
  auto stands = [&](const Ref<Slider>& bar) { return bar && &bar->Owner() == &object; };
  return stands(horizontalBar) || stands(verticalBar);
}

bool ScrollView::Push(Vec2 way) {
  int axis = way.x == 0;
  float hidden = Hidden(axis), before = Position(axis);
  if (!Moves(axis) || hidden <= 0) return false;
  SetPosition(axis, Clamp01(before + way[axis] * wheelStep / hidden));
  return std::abs(Position(axis) - before) > 0.001f;
}

void ScrollView::Reveal(const UiRect& part) {
  constexpr float Around = 40;
  for (int axis : {0, 1}) {
    float hidden = Hidden(axis);
    if (!Moves(axis) || hidden <= 0) continue;
    Rect room = View().Local(), area = part.AreaIn(View().Owner());
    float below = room.min[axis] - (area.min[axis] - Around);
    float above = area.Max()[axis] + Around - room.Max()[axis];
    // When both ends stick out, the upper or right one wins. A part that ends 30 above the view
    // needs 30 + 40 = 70; with 700 hidden, the position rises by 0.1.
    float way = above > 0 ? above : -std::max(below, 0.0f);
    if (way != 0) SetPosition(axis, Clamp01(Position(axis) + way / hidden));
  }
}

float ScrollView::Excess(int axis) const {
  Rect room = View().Local(), area = Area();
  // What fits stands as its own pivot says: at the top, in the middle.
  float free = room.size[axis] - area.size[axis];
  if (Hidden(axis) <= 0) return room.min[axis] + free * content->Place().pivot[axis] - area.min[axis];
  // Content larger than the view leaves a gap at one end at most, so one of the terms is 0. A gap
  // at the lower end gives a negative way, one at the upper end a positive.
  return std::min(room.min[axis] - area.min[axis], 0.0f) +
         std::max(room.Max()[axis] - area.Max()[axis], 0.0f);
}

// ---- moving it

bool ScrollView::StartsDrag(const Pointer& pointer) {
  speed = {};  // what glides stops under the finger
  if (!pointer.hasMoved) return false;
  Vec2 way = pointer.position - pointer.pressedAt;
  // The larger movement picks the axis. A drag across the list's own way is refused, so that
  // something around it can take it.
  int axis = std::abs(way.y) > std::abs(way.x);
  return Moves(axis) && Hidden(axis) > 0;
}

void ScrollView::OnDragBegin(const Pointer& pointer) {
  isDragged = true;
  speed = {};
  seen = Area().min;
  grabbed = PointAt(View(), pointer) - seen;
}

void ScrollView::OnDrag(const Pointer& pointer) {
  if (!content) return;
  // Measured from where the content was grabbed, not from the last step, so the slowing below does
  // not add up from frame to frame.
  Vec2 way = PointAt(View(), pointer) - grabbed - Area().min;
  for (int axis : {0, 1})
    if (!Moves(axis) || Hidden(axis) <= 0) way[axis] = 0;
  Shift(way);
  // Beyond its ends it follows less and less.
  Vec2 back;
  // With a room of 400 and a finger 100 too far, 400 * (1 - 1 / 1.1375) leaves the content about
  // 48 outside, so it goes back by 52.
  for (int axis : {0, 1}) {
    float excess = Moves(axis) ? Excess(axis) : 0, room = View().Size(axis);
    if (excess != 0 && room > 0)
      back[axis] = excess - std::copysign(room * (1 - 1 / (std::abs(excess) * 0.55f / room + 1)), excess);
  }
  Shift(back);
}

void ScrollView::OnLate() {
  float seconds = Time::RealFrame();
  if (!content || seconds <= 0) return;
  if (isDragged) {
    // The last tenth of a second decides how fast it goes on.
    Vec2 now = Area().min;
    // At 60 frames a second the newest frame counts for a sixth; one of 0.1 seconds or longer
    // replaces the speed altogether.
    speed = Lerp(speed, (now - seen) / seconds, Clamp01(seconds * 10));
    seen = now;
    return;
  }
  Vec2 way;
  for (int axis : {0, 1}) {
    if (!Moves(axis)) continue;
    float excess = Excess(axis);
    // Beyond an end the glide stops and a share of the excess goes in each frame: after 0.1
    // seconds about a third is left. The last 0.1 units are closed at once, which the power alone
    // would not do.
    if (excess != 0) speed[axis] = 0;
    way[axis] =
        std::abs(excess) < 0.1f ? excess + speed[axis] * seconds : excess * (1 - std::pow(Return, seconds));
    speed[axis] = std::abs(speed[axis]) < 1 ? 0 : speed[axis] * std::pow(Glide, seconds);
  }
  Shift(way);
}

// That it lies in.
static WheelTarget* NextWheelTarget(const Object& view) {
  for (Ref<Object> object = view.Parent(); object; object = object->Parent())
    for (Component* component : object->Components())
      if (auto* target = dynamic_cast<WheelTarget*>(component); target && component->IsRunning())
        return target;
  return nullptr;
}

void ScrollView::OnWheel(float notches) {
  if (!content) return;
  // Lists that lie on their side take the wheel too.
  int axis = vertical && Hidden(1) > 0 ? 1 : 0;
  float hidden = Hidden(axis);
  // Passed on when there is nothing to move here; a list that has merely reached its end keeps the
  // wheel.
  if (!Moves(axis) || hidden <= 0) {
    if (WheelTarget* next = NextWheelTarget(Owner())) next->OnWheel(notches);
    return;
  }
  // Positive notches lead towards the start on both axes: up to 1, or left to 0.
  float step = notches * 10 * wheelStep / hidden * (axis == 0 ? -1.0f : 1.0f);
  SetPosition(axis, Clamp01(Position(axis) + step));
}

void ScrollView::ShowBars() const {
  for (int axis : {0, 1}) {
    const Ref<Slider>& bar = axis == 0 ? horizontalBar : verticalBar;
    if (!bar || !content) continue;
    float hidden = Hidden(axis);
    bar->Owner().SetActive(hidden > 0);
    if (hidden <= 0) continue;
    bar->SetHandleSize(View().Size(axis) / Area().size[axis]);
    bar->SetValueSilently(Position(axis));
  }
}
