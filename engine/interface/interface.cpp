#include "engine/interface/interface.h"

#include <algorithm>
#include <map>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/app/screen.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/cursor_ways.h"
#include "engine/interface/graphic.h"
#include "engine/interface/hits.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/world.h"

namespace {

struct Finger {
  Pointer seen;
  Ref<Object> press;  // who has the press; `seen.pressed` is what lay under the finger
  bool isDown = false;
  bool mayClick = false;
  bool isOverInterface = false;
  std::vector<Ref<Component>> hovered;
};

// The mouse is the first finger, and points also while no button is down.
constexpr int Mouse = 0;

// Where a finger came down last, and on what.
struct LastPress {
  Ref<Object> target;
  std::string kind;  // empty: on nothing
  Vec2 place;
  double at = 0;  // real time
};

// Where something was that has closed without him.
struct GonePlace {
  Rect area;
  std::string kind;
  double until = 0;  // real time
  bool isSheet = false;
};

std::map<int, Finger> fingers;
LastPress last;
std::vector<GonePlace> gone;
Ref<Control> selected, listener;

// ---- who hears of it

template <class Target>
std::vector<Ref<Component>> TargetsOn(const Object& object) {
  std::vector<Ref<Component>> targets;
  for (Component* component : object.Components())
    if (component->IsRunning() && dynamic_cast<Target*>(component)) targets.emplace_back(component);
  return targets;
}

template <class Target>
Ref<Object> Nearest(Ref<Object> from) {
  for (Object* object = from.Get(); object; object = object->Parent().Get())
    if (!TargetsOn<Target>(*object).empty()) return object;
  return {};
}

template <class Target, class... Values>
void Tell(const Ref<Component>& component, void (Target::*news)(Values...),
          std::type_identity_t<Values>... values) {
  // An earlier one may have ended it.
  if (!component || !component->IsRunning()) return;
  try {
    (dynamic_cast<Target&>(*component).*news)(values...);
  } catch (...) {
    ReportException(component->Owner().FullName() + " " + component->Type().Name() + " (pointer)");
  }
}

template <class Target, class... Values>
void Tell(const Ref<Object>& object, void (Target::*news)(Values...),
          std::type_identity_t<Values>... values) {
  if (!object) return;
  for (const Ref<Component>& component : TargetsOn<Target>(*object)) Tell(component, news, values...);
}

void TellOfClick(const Ref<Object>& object, const Pointer& pointer) {
  ByPress byPress;
  Tell(object, &PressTarget::OnPointerClick, pointer);
}

// ---- one finger

void Hover(Finger& finger, Ref<Object> over) {
  if (over != finger.seen.over) {
    std::vector<Ref<Component>> now;
    for (Object* object = over.Get(); object; object = object->Parent().Get())
      for (const Ref<Component>& target : TargetsOn<HoverTarget>(*object)) now.push_back(target);

    finger.seen.over = over;
    auto before = std::exchange(finger.hovered, now);
    auto isIn = [](const auto& list, const Ref<Component>& one) {
      return std::find(list.begin(), list.end(), one) != list.end();
    };
    for (const Ref<Component>& target : before)
      if (!isIn(now, target)) Tell(target, &HoverTarget::OnPointerExit, finger.seen);
    for (const Ref<Component>& target : now)
      if (!isIn(before, target)) Tell(target, &HoverTarget::OnPointerEnter, finger.seen);
  }
  for (size_t i = 0; i < finger.hovered.size(); ++i)
    Tell(finger.hovered[i], &HoverTarget::OnPointerOver, finger.seen);
}

void Look(Finger& finger) {
  Graphic* graphic = Hits::GraphicAt(finger.seen.position);
  finger.isOverInterface = graphic;
  Hover(finger, graphic ? Ref<Object>(graphic->Owner()) : Hits::ColliderAt(finger.seen.position));
}

std::string KindOf(const Ref<Object>& press) { return press ? CursorWays::SignOf(*press).name : ""; }

// What was pressed last has closed, or something else lies there since. What lies at sea moves by itself.
bool HasLastGone() {
  if (last.kind.empty()) return false;
  if (!last.target || !last.target->IsActiveInHierarchy()) return true;
  return UiRect::Of(*last.target) &&
         KindOf(Nearest<PressTarget>(Interface::ObjectAt(last.place))) != last.kind;
}

// Of two quick taps the second is meant for what the first has pressed, and not for what lies there since. In
// the open, where a page has just closed, it need not be so quick.
bool IsMeantForTheGone(const Finger& finger, const std::string& kind) {
  const double quick = finger.isOverInterface ? 0.35 : Interface::FirstMoments;
  constexpr float near = 0.05f;  // of the screen's height
  double now = Time::Real();
  std::erase_if(gone, [now](const GonePlace& place) { return place.until < now; });
  auto isThere = [&](const GonePlace& place) {
    if (place.isSheet && finger.isOverInterface) return false;
    return kind != place.kind && place.area.Contains(finger.seen.position);
  };
  if (std::ranges::any_of(gone, isThere)) {
    last.kind.clear();  // whoever presses once more, as nothing has happened, is heard
    return true;
  }
  float apart = (finger.seen.position - last.place).Length();
  return kind != last.kind && now - last.at < quick && apart < near * Screen::Size().y && HasLastGone();
}

void Press(Finger& finger) {
  Pointer& seen = finger.seen;
  finger.isDown = finger.mayClick = true;
  seen.pressedAt = seen.position;
  seen.pressedSince = Time::Game();
  seen.hasMoved = false;
  seen.pressed = seen.over;
  if (selected && !(seen.over && (seen.over == &selected->Owner() || seen.over->IsBelow(selected->Owner()))))
    Interface::Select({});
  finger.press = Nearest<PressTarget>(seen.over);
  std::string kind = KindOf(finger.press);
  if (IsMeantForTheGone(finger, kind)) {
    finger.press = seen.pressed = nullptr;
    finger.isOverInterface = true;
    last.at = Time::Real();
    return;
  }
  last = {finger.press, kind, seen.position, Time::Real()};
  Tell(finger.press, &PressTarget::OnPointerDown, seen);
}

Ref<Object> FindDrag(const Pointer& seen) {
  for (Object* object = seen.pressed.Get(); object; object = object->Parent().Get())
    for (const Ref<Component>& target : TargetsOn<DragTarget>(*object))
      if (dynamic_cast<DragTarget&>(*target).StartsDrag(seen)) return object;
  return {};
}

// Whoever holds a button that repeats trembles, and neither swipes nor scrolls.
bool HoldsButton(const Finger& finger) {
  constexpr double swipe = 0.3;
  Ref<Button> button = finger.press ? finger.press->Get<Button>() : nullptr;
  return button && button->repeats && finger.seen.SecondsHeld() > swipe;
}

void Hold(Finger& finger) {
  Pointer& seen = finger.seen;
  // A finger is never quite still.
  float slack = static_cast<float>(RoundEven(static_cast<float>(Screen::Height()) * 0.015f));
  seen.hasMoved |= (seen.position - seen.pressedAt).Length() > slack;
  if (!seen.dragged) {
    if (HoldsButton(finger)) return;
    seen.dragged = FindDrag(seen);
    if (!seen.dragged) return;
    // What was pressed is let go, and does not look pressed while it is carried, or scrolls with its list.
    Tell(std::exchange(finger.press, {}), &PressTarget::OnPointerUp, seen);
    Tell(seen.dragged, &DragTarget::OnDragBegin, seen);
  }
  if (seen.moved != Vec2()) Tell(seen.dragged, &DragTarget::OnDrag, seen);
}

void Release(Finger& finger, bool completed) {
  Pointer& seen = finger.seen;
  // How things lie now decides who gets the click or the drop, not what the first calls make of it.
  bool wasDragged = static_cast<bool>(seen.dragged);
  Ref<Object> drop = wasDragged && completed ? Nearest<DropTarget>(seen.over) : nullptr;
  Ref<Object> press = std::exchange(finger.press, {});
  bool isClick =
      completed && finger.mayClick && !wasDragged && press && press == Nearest<PressTarget>(seen.over);
  finger.isDown = false;
  Tell(press, &PressTarget::OnPointerUp, seen);
  if (isClick) TellOfClick(press, seen);
  Tell(seen.dragged, &DragTarget::OnDragEnd, seen);
  Tell(drop, &DropTarget::OnDrop, seen);
  seen.dragged = seen.pressed = nullptr;
}

void Follow(const Touch& touch) {
  Finger& finger = fingers[touch.finger];
  bool begins = touch.phase == Touch::Phase::Began;
  finger.seen.finger = touch.finger;
  finger.seen.moved = begins ? Vec2() : touch.position - finger.seen.position;
  finger.seen.position = touch.position;
  Look(finger);
  if (begins) return Press(finger);
  if (finger.isDown) Hold(finger);
  if (touch.phase != Touch::Phase::Ended && touch.phase != Touch::Phase::Cancelled) return;
  if (finger.isDown) Release(finger, touch.phase == Touch::Phase::Ended);
  // A mouse stays where it is, other fingers are gone.
  if (touch.finger != Mouse) Hover(finger, {});
}

// ---- between touches

void PointWithMouse() {
  bool hasMoved = Input::MouseMove() != Vec2();
  auto mouse = fingers.find(Mouse);
  if (mouse == fingers.end() && !hasMoved) return;
  Finger& finger = fingers[Mouse];
  Vec2 place = hasMoved ? Input::MousePosition() : finger.seen.position;
  finger.seen.moved = place - finger.seen.position;
  finger.seen.position = place;
  Look(finger);
}

void PassKeys() {
  if (selected && !selected->IsRunning()) Interface::Select({});
  listener = selected;
  if (selected) Guarded("keys of the selected control", [] { selected->OnKeys(); });
}

}  // namespace

void Interface::HandlePointers() {
  const std::vector<Touch>& touches = Input::Touches();
  for (const Touch& touch : touches) Follow(touch);
  auto isGone = [&](int finger) {
    return std::none_of(touches.begin(), touches.end(),
                        [=](const Touch& touch) { return touch.finger == finger; });
  };
  if (isGone(Mouse)) PointWithMouse();
  std::erase_if(fingers, [&](const auto& entry) { return entry.first != Mouse && isGone(entry.first); });

  if (float notches = Input::Wheel(); notches != 0 && fingers.contains(Mouse))
    Tell(Nearest<WheelTarget>(fingers[Mouse].seen.over), &WheelTarget::OnWheel, notches);
  PassKeys();
}

void Interface::SettleLayout() {
  UiRect::LayOutChanged();
  for (ScrollView& view : World::All<ScrollView>())
    if (view.IsRunning()) view.ShowBars();
}

void Interface::Reset() {
  fingers.clear();
  last = {};
  gone.clear();
  selected = listener = {};
}

// ---- questions

bool Interface::IsOver(int finger) {
  const std::vector<Touch>& touches = Input::Touches();
  bool touching =
      std::any_of(touches.begin(), touches.end(), [=](const Touch& touch) { return touch.finger == finger; });
  return touching && fingers[finger].isOverInterface;
}

bool Interface::IsAnyOver() {
  const std::vector<Touch>& touches = Input::Touches();
  return std::any_of(touches.begin(), touches.end(), [](const Touch& touch) { return IsOver(touch.finger); });
}

Ref<Object> Interface::ObjectAt(Vec2 pixel) {
  Graphic* graphic = Hits::GraphicAt(pixel);
  return graphic ? Ref<Object>(graphic->Owner()) : Hits::ColliderAt(pixel);
}

Ref<Control> Interface::Selected() { return selected; }

void Interface::Select(Ref<Control> control) {
  if (control == selected) return;
  Ref<Control> before = std::exchange(selected, control);
  if (before) before->OnDeselected();
  if (control) control->OnSelected();
}

Ref<Control> Interface::Listener() { return listener; }

bool Interface::IsTyping() {
  return (selected && selected->TakesText()) || (listener && listener->TakesText());
}

void Interface::Tap(const Ref<Object>& object) {
  Pointer pointer;
  pointer.position = pointer.pressedAt = FindTap(*object).pixel;
  pointer.over = pointer.pressed = object;
  for (auto news : {&PressTarget::OnPointerDown, &PressTarget::OnPointerUp}) Tell(object, news, pointer);
  TellOfClick(object, pointer);
}

void Interface::ForgetClicks() {
  for (auto& [number, finger] : fingers) finger.mayClick = false;
}

Ref<Object> Interface::LastPressed() { return last.target; }

void Interface::KeepPlaceOf(const UiRect& part) {
  if (!Input::WasLastPointing()) return;
  // He has meant to press a control as soon as he has what he wants there, and looks at that first.
  constexpr double inMind = 2;
  const bool isSheet = !part.Get<Control>();
  gone.push_back({part.PixelArea(), CursorWays::SignOf(part.Owner()).name,
                  Time::Real() + (isSheet ? FirstMoments : inMind), isSheet});
}
