/*
 * Turns what the platform reports at any moment into one steady picture for each frame. The feed
 * side queues events or fills the `next` fields; InputFeed::BeginFrame applies the queue in order
 * of arrival, and the Input functions read the result. An event that would change a key or finger
 * too soon stays queued, so a quick tap is down in one frame and up in the next. Values of pad
 * axes are the exception: they are written at once. All of it shares the one `state` without a
 * lock, so feeding and reading belong on the same thread.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <string>
#include <utility>

#include "engine/input/keys.h"
#include "engine/input/pad.h"

namespace {

// A switch that is read once a frame: what it does after its first change waits for the next frame.
struct Switch {
  bool held = false, wentDown = false, wentUp = false;

  void BeginFrame() { wentDown = wentUp = false; }
  bool HasChanged() const { return wentDown || wentUp; }
  void Set(bool down) {
    if (down == held) return;
    held = down;
    (down ? wentDown : wentUp) = true;
  }
};

// Switches use `down`; fingers use `phase` and `position` and leave `down` false.
struct Event {
  enum Kind { Key, Mouse, Pad, Finger } kind;
  int number;
  bool down = false;
  Touch::Phase phase = Touch::Phase::Began;
  Vec2 position;
};

// Where a field has a `next` twin, the feed writes the twin, the game reads the field, and
// BeginFrame carries the value across.
struct State {
  std::deque<Event> waiting;
  std::array<Switch, Keys::Count> keys;
  std::array<Switch, 3> buttons;
  std::array<Switch, Input::PadButtonCount> pads;
  std::array<float, Input::PadAxisCount> axes{};
  std::vector<Touch> touches;
  Vec2 mouse, nextMouse, mouseMove, nextMouseMove;
  float wheel = 0, nextWheel = 0;
  std::string typed, nextTyped;
  InputDevice device = InputDevice::KeysAndMouse, nextDevice = device;
  bool pointing = true, nextPointing = true;
  bool cursorVisible = true;
  CursorLock cursorLock = CursorLock::Free;
};

State state;

constexpr int MouseFinger = 0;

// False means "not yet": the caller keeps the event. With a down and an up in one frame, the down
// sets `held` and `wentDown`; the up then finds a changed switch and a different value, and waits.
// A repeated down changes nothing and is used up.
template <size_t Count>
bool Apply(std::array<Switch, Count>& switches, const Event& event) {
  Switch& one = switches[static_cast<size_t>(event.number)];
  if (one.HasChanged() && event.down != one.held) return false;
  one.Set(event.down);
  return true;
}

// False keeps the event waiting, as in Apply. For a finger that is not listed only Began counts;
// anything else is used up without effect, such as the moves of a mouse whose button is not held.
bool ApplyFinger(const Event& event) {
  auto touch = std::find_if(state.touches.begin(), state.touches.end(), [&](const Touch& t) { return t.finger == event.number; });
  if (touch == state.touches.end()) {
    if (event.phase == Touch::Phase::Began) state.touches.push_back({event.number, event.phase, event.position});
    return true;
  }
  bool isOver = touch->phase == Touch::Phase::Ended || touch->phase == Touch::Phase::Cancelled;
  bool ends = event.phase == Touch::Phase::Ended || event.phase == Touch::Phase::Cancelled;
  // An ended touch stays listed until the next BeginFrame, so a new Began with its number has to
  // wait. An end waits behind a Began of the same frame, or nobody would see the finger come down:
  // Began, Moved and Ended at once give Began now and Ended, at its own position, in the next
  // frame.
  if (isOver || (ends && touch->phase == Touch::Phase::Began)) return false;
  // A finger that moves in the frame in which it came down has still just come down, at its first place.
  if (touch->phase == Touch::Phase::Began) return event.phase != Touch::Phase::Moved;
  touch->phase = event.phase;
  touch->position = event.position;
  return true;
}

bool Apply(const Event& event) {
  switch (event.kind) {
    case Event::Key: return Apply(state.keys, event);
    case Event::Mouse: return Apply(state.buttons, event);
    case Event::Pad: return Apply(state.pads, event);
    case Event::Finger: return ApplyFinger(event);
  }
  return true;
}

// Numbers outside the array are dropped here, which lets Apply index without a check.
template <class Switches>
void Push(const Switches& switches, Event::Kind kind, int number, bool down) {
  if (number >= 0 && static_cast<size_t>(number) < switches.size()) state.waiting.push_back({kind, number, down, {}, {}});
}

// A number outside the array reads as a switch at rest. `none` is static because a reference to it
// is returned.
template <class Switches>
const Switch& Read(const Switches& switches, int number) {
  static const Switch none;
  return number >= 0 && static_cast<size_t>(number) < switches.size() ? switches[static_cast<size_t>(number)] : none;
}

void NotePress(InputDevice device, bool points) {
  state.nextDevice = device;
  state.nextPointing = points;
}

}  // namespace

// The order counts. Marks of the last frame go first, or Apply would hold events up because of
// them; ended touches go before a new Began with the same number is tried.
void InputFeed::BeginFrame() {
  for (auto& one : state.keys) one.BeginFrame();
  for (auto& one : state.buttons) one.BeginFrame();
  for (auto& one : state.pads) one.BeginFrame();
  std::erase_if(state.touches, [](const Touch& t) { return t.phase == Touch::Phase::Ended || t.phase == Touch::Phase::Cancelled; });
  for (Touch& touch : state.touches) touch.phase = Touch::Phase::Stationary;

  // What has to wait holds up later events of the same key or finger, and only these.
  std::deque<Event> late;
  for (const Event& event : state.waiting) {
    bool isHeldUp = std::any_of(late.begin(), late.end(), [&](const Event& e) { return e.kind == event.kind && e.number == event.number; });
    // The test for held up events comes first. With down, up, down of one key in a frame, the up
    // waits; the second down would then match `held`, be used up, and leave the key released in
    // the end. This way the three take three frames.
    if (isHeldUp || !Apply(event)) late.push_back(event);
  }
  state.waiting = std::move(late);

  state.device = state.nextDevice;
  state.pointing = state.nextPointing;
  state.mouse = state.nextMouse;
  // Movement, wheel and text are gathered since the last frame, so taking them also empties them.
  // The mouse position just stays.
  state.mouseMove = std::exchange(state.nextMouseMove, {});
  state.wheel = std::exchange(state.nextWheel, 0.0f);
  state.typed = std::exchange(state.nextTyped, {});
}

// Also drops what is waiting, and makes the cursor visible and free again.
void InputFeed::Reset() { state = {}; }

void InputFeed::Key(int key, bool down) {
  Push(state.keys, Event::Key, key, down);
  if (down) NotePress(InputDevice::KeysAndMouse, false);
}

// Goes in twice, so that a pad button can stand wherever the number of a key is expected: button 2
// is key 352 as well.
void InputFeed::PadButton(int button, bool down) {
  Push(state.pads, Event::Pad, button, down);
  Push(state.keys, Event::Key, Keys::FirstPadButton + button, down);
  if (down) NotePress(InputDevice::Pad, false);
}

void InputFeed::Finger(int finger, Touch::Phase phase, Vec2 position) {
  state.waiting.push_back({Event::Finger, finger, false, phase, position});
  if (phase == Touch::Phase::Began) NotePress(InputDevice::Touch, true);
}

void InputFeed::MouseMoved(Vec2 position, Vec2 by) {
  state.nextMouse = position;
  state.nextMouseMove += by;
  Finger(MouseFinger, Touch::Phase::Moved, position);
}

void InputFeed::MouseButton(int button, bool down) {
  Push(state.buttons, Event::Mouse, button, down);
  // While the cursor is locked, it points at nothing.
  bool points = state.cursorLock != CursorLock::Locked, isFinger = button == 0 && (points || !down);
  // A release passes even under the lock, so that a finger which came down before the locking does
  // not stay down. If there is none, ApplyFinger ignores it.
  if (isFinger) Finger(MouseFinger, down ? Touch::Phase::Began : Touch::Phase::Ended, state.nextMouse);
  // Has to follow Finger, whose Began has just noted a touch: this makes the mouse the last device
  // again.
  if (down) NotePress(InputDevice::KeysAndMouse, points);
}

void InputFeed::Wheel(float notches) { state.nextWheel += notches * 0.1f; }
void InputFeed::Text(std::string_view text) { state.nextTyped += text; }

void InputFeed::PadAxis(int axis, float value) {
  if (axis < 0 || axis >= Input::PadAxisCount) return;
  // On axis 1, 0.3 makes the pad the last device but presses nothing; 0.6 presses button 21, and
  // -0.6 button 35.
  constexpr float far = 0.5f, inHand = 0.25f;
  state.axes[static_cast<size_t>(axis)] = value;
  // Pushed a little, it turns and leads already. A stick at rest may tremble.
  if (std::abs(value) > inHand) NotePress(InputDevice::Pad, false);
  // Both sides are sent each time, so a stick thrown from one end to the other lets go of the
  // first. Switch::Set ignores what has not changed.
  PadButton(Pad::Positive(axis), value > far);
  PadButton(Pad::Negative(axis), value < -far);
}

// A key that is still down counts as up until its next down event. Pad buttons keep their own
// switches and events; only their doubles among the keys are forgotten.
void InputFeed::ForgetKeys() {
  state.keys = {};
  std::erase_if(state.waiting, [](const Event& event) { return event.kind == Event::Key; });
}

// The releases join the end of the queue, so a key press that still waits is seen before it is let
// go.
void InputFeed::ReleaseAll() {
  for (size_t i = 0; i < state.keys.size(); ++i) Key(static_cast<int>(i), false);
  for (size_t i = 0; i < state.pads.size(); ++i) PadButton(static_cast<int>(i), false);
  for (size_t i = 1; i < state.buttons.size(); ++i) Push(state.buttons, Event::Mouse, static_cast<int>(i), false);
  // Not by MouseButton, which would end finger 0 as if it had been lifted. The loop below cancels
  // it instead.
  Push(state.buttons, Event::Mouse, 0, false);
  for (const Touch& touch : state.touches) Finger(touch.finger, Touch::Phase::Cancelled, touch.position);
  state.axes.fill(0);
}

InputDevice Input::LastDevice() { return state.device; }
bool Input::WasLastPointing() { return state.pointing; }
bool Input::IsHeld(int key) { return Read(state.keys, key).held; }
bool Input::WentDown(int key) { return Read(state.keys, key).wentDown; }
bool Input::WentUp(int key) { return Read(state.keys, key).wentUp; }

int Input::FirstHeld(int first, int last) {
  for (int key = first; key <= last; ++key)
    if (IsHeld(key)) return key;
  return -1;
}

// The list itself, not a copy: the next BeginFrame changes it.
const std::vector<Touch>& Input::Touches() { return state.touches; }
Vec2 Input::MousePosition() { return state.mouse; }
Vec2 Input::MouseMove() { return state.mouseMove; }
bool Input::IsMouseHeld(int button) { return Read(state.buttons, button).held; }
bool Input::MouseWentDown(int button) { return Read(state.buttons, button).wentDown; }
bool Input::MouseWentUp(int button) { return Read(state.buttons, button).wentUp; }
float Input::Wheel() { return state.wheel; }
// A view into `state`, good until the next BeginFrame replaces the text.
std::string_view Input::TypedText() { return state.typed; }
bool Input::IsCursorVisible() { return state.cursorVisible; }
void Input::SetCursorVisible(bool visible) { state.cursorVisible = visible; }
CursorLock Input::GetCursorLock() { return state.cursorLock; }
// Holds at once, not from the next frame: MouseButton looks at it with each press.
void Input::SetCursorLock(CursorLock lock) { state.cursorLock = lock; }
bool Input::IsPadHeld(int button) { return Read(state.pads, button).held; }
bool Input::PadWentDown(int button) { return Read(state.pads, button).wentDown; }
float Input::PadAxis(int axis) { return axis >= 0 && axis < PadAxisCount ? state.axes[static_cast<size_t>(axis)] : 0; }

// Asks the pad's own switches, so its button still confirms after ForgetKeys.
bool Input::Confirms() {
  return WentDown(Keys::Return) || WentDown(Keys::KeypadEnter) || PadWentDown(Pad::South);
}

bool Input::IsConfirming() {
  return IsHeld(Keys::Return) || IsHeld(Keys::KeypadEnter) || IsPadHeld(Pad::South);
}

bool Input::GoesBack() { return WentDown(Keys::Escape) || PadWentDown(Pad::Back); }
bool Input::Cancels() { return GoesBack() || PadWentDown(Pad::East); }
