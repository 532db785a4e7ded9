// The cursor with which a pad, or the keys alone, work the buttons of a window.

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/press.h"
#include "game/control/v_input.h"

namespace {

// Who is still firing when a window opens shall not answer it unread. In real seconds.
constexpr float DeafAtFirst = 0.4f;
// Its frame is so much larger than the button.
constexpr Vec2 Margin{10, 10};
constexpr Vec3 OffScreen{-10000, -10000, 0};

// One direction of the cursor: the way it goes in the world, and the key, the push of the stick
// and the arm of the cross that each lead there.
struct Step {
  Vec2 way;
  int key, stick, cross;
};

// The signs for up and down differ between stick and cross: up is the negative half of LeftY but
// the positive half of CrossY. Swapping them turns one of the two upside down.
constexpr Step Steps[] = {
    {{-1, 0}, Keys::Left, Pad::Negative(Pad::LeftX), Pad::Negative(Pad::CrossX)},
    {{1, 0}, Keys::Right, Pad::Positive(Pad::LeftX), Pad::Positive(Pad::CrossX)},
    {{0, 1}, Keys::Up, Pad::Negative(Pad::LeftY), Pad::Positive(Pad::CrossY)},
    {{0, -1}, Keys::Down, Pad::Positive(Pad::LeftY), Pad::Negative(Pad::CrossY)},
};

// Keys that go into a text being typed neither move the cursor nor confirm. The pad isn't held
// back by this.
bool WentDown(int key) { return Input::WentDown(key) && !Interface::IsTyping(); }

bool IsOffered(const Ref<Button>& button) {
  return button && button->IsRunning() && button->IsInteractable();
}

// None when a finger could not press it either.
Ref<Button> ButtonToPress(const Ref<Object>& control) {
  Ref<Button> button = control ? control->Get<Button>() : nullptr;
  return IsOffered(button) && Interface::FindTap(*control) ? button : nullptr;
}

Vec2 MiddleOf(const Button& button) { return button.Rectangle().WorldArea().Center(); }

// The one at that place, else the first.
Ref<Button> ButtonAt(const List<Ref<Object>>& controls, const Vec3& place) {
  // Where several contain the place, the last in the list wins. After Walk the place is OffScreen,
  // so the cursor starts at the first button that can be pressed.
  Ref<Button> found;
  for (const Ref<Object>& control : controls)
    if (Ref<Button> button = ButtonToPress(control))
      if (!found || button->Rectangle().WorldArea().Contains({place.x, place.y})) found = button;
  return found;
}

// The nearest one that lies that way, and rather straight ahead than aside. Else it stays.
Ref<Button> NextButton(const List<Ref<Object>>& controls, Ref<Button> from, Vec2 way) {
  Ref<Button> next = from;
  float least = std::numeric_limits<float>::max();
  for (const Ref<Object>& control : controls) {
    Ref<Button> button = ButtonToPress(control);
    if (!button) continue;
    Vec2 offset = MiddleOf(*button) - MiddleOf(*from);
    // Distance aside counts double. A button 100 ahead and 0 aside costs 100; one 40 ahead and 50
    // aside costs 40 + 2 * 50 = 140, so the first is taken though the second is nearer.
    float ahead = Dot(offset, way), effort = ahead + 2 * (offset - way * ahead).Length();
    // Less than 1 ahead is not that way at all, which also rules out `from` itself. Of two equal
    // efforts the earlier in the list stays.
    if (ahead < 1 || effort >= least) continue;
    least = effort;
    next = button;
  }
  return next;
}

}  // namespace

bool V_input::CursorTakesKey(int key) {
  if (!singletone || singletone->Link.empty()) return false;
  return key == Keys::Return || key == Keys::KeypadEnter || std::ranges::count(Steps, key, &Step::key) > 0;
}

bool V_input::CursorTakesPadButton(int button) {
  if (!singletone || singletone->Link.empty()) return false;
  auto isStep = [button](const Step& step) { return button == step.stick || button == step.cross; };
  return button == Pad::South || std::ranges::any_of(Steps, isStep);
}

bool V_input::IsCursorShown() const { return Gamepad_Cursor->IsActive(); }

void V_input::Walk(List<Ref<Object>> controls) {
  Link = std::move(controls);
  // Each new list starts the deaf time again, and PutCursorAt drops the button of the former list.
  cursorDeafFor = DeafAtFirst;
  PutCursorAt(OffScreen);
}

void V_input::PutCursorAt(const Vec3& place) {
  Gamepad_Cursor->SetPosition(place);
  UnderCursorBtn = nullptr;
  UnderCursorRect = nullptr;
  UnderCursorSli = nullptr;
  UnderCursorTog = nullptr;
}

void V_input::PlaceCursor() {
  // A button that vanished or was disabled is replaced by one at the cursor's old place, so this
  // must come before the cursor is moved.
  if (!IsOffered(UnderCursorBtn)) UnderCursorBtn = ButtonAt(Link, Gamepad_Cursor->Position());
  Gamepad_Cursor->SetActive(UnderCursorBtn && Input::LastDevice() != InputDevice::Touch);
  if (!UnderCursorBtn) return;
  Vec2 middle = MiddleOf(*UnderCursorBtn);
  Gamepad_Cursor->SetPosition({middle.x, middle.y, 0});
  UiRect::Of(*Gamepad_Cursor)->SetSize(UnderCursorBtn->Rectangle().Size() + Margin);
}

void V_input::WorkCursor() {
  if (!UnderCursorBtn) return;
  // The deaf time runs only while there is a button under the cursor.
  cursorDeafFor -= Time::RealFrame();
  if (cursorDeafFor > 0) return;
  for (const Step& step : Steps)
    if (WentDown(step.key) || Gamepad_Down[step.stick] || Gamepad_Down[step.cross])
      UnderCursorBtn = NextButton(Link, UnderCursorBtn, step.way);

  bool confirms = WentDown(Keys::Return) || WentDown(Keys::KeypadEnter) || Gamepad_Down[Pad::South];
  // Asked anew, since PlaceCursor keeps a button that is merely covered by something else; such a
  // one can hold the cursor but isn't clicked.
  Ref<Button> button = confirms ? ButtonToPress(UnderCursorBtn->Owner()) : nullptr;
  if (!button) return;
  if (Ref<Press> press = button->Get<Press>()) press->OnPointerClick({});
  button->Click();
}
