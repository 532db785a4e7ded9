// The game pad, and the rows of the settings screen in which its buttons get their commands.

#include <algorithm>

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/v_input.h"
#include "game/save/saves_manager.h"

namespace {

// A stick at rest is never quite in the middle, and few reach their end.
constexpr float DeadZone = 0.2f, AllTheWay = 0.9f;

// Needs SavesManager::Instance; IsFreeKey looks for it first.
SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }

// -1 also while the cursor takes it.
int FreeButtonOf(int entry) {
  int button = V_input::ButtonOf(entry);
  return V_input::CursorTakesPadButton(button) ? -1 : button;
}

}  // namespace

int V_input::ButtonOf(int entry) {
  // The map comes from the settings, so both the entry and the button it names are checked.
  // Whatever is out of range becomes -1, and callers need to test only for that.
  const List<int>& map = Settings().gamepadMap;
  int button = entry >= 0 && entry < map.Count() ? map[entry] : -1;
  return button >= 0 && button < Input::PadButtonCount ? button : -1;
}

void V_input::ReadPad() {
  // Down and Up hold for one reading only: held over two readings, a button is Down in the first
  // and neither in the second. A second call within a frame would therefore wipe out the presses
  // before others see them.
  for (int button = 0; button < Gamepad_Downed.Count(); ++button) {
    bool was = Gamepad_Downed[button], is = Input::IsPadHeld(button);
    Gamepad_Down[button] = is && !was;
    Gamepad_Up[button] = was && !is;
    Gamepad_Downed[button] = is;
  }
  for (int axis = 0; axis < Gamepad_Axis.Count(); ++axis) Gamepad_Axis[axis] = Input::PadAxis(axis);
}

bool V_input::IsFreeKey(int key) { return !SavesManager::Instance || !Settings().keys.Contains(key); }

bool V_input::CursorTakesKey(int key) { return singletone && singletone->Gamepad_Cursor->TakesKey(key); }

bool V_input::CursorTakesPadButton(int button) {
  return singletone && singletone->Gamepad_Cursor->TakesPadButton(button);
}

bool V_input::PadEntryDown(int entry) {
  int button = FreeButtonOf(entry);
  return button >= 0 && Gamepad_Down[button];
}

static float PushOf(int entry) {
  int button = FreeButtonOf(entry);
  // Codes below Pad::Positive(0) are plain buttons and give 0 or 1; -1 ends here too and gives 0.
  // Above them come the positive halves of the axes, then the negative ones, and the difference is
  // the number of the axis.
  if (button < Pad::Positive(0)) return button >= 0 && V_input::Gamepad_Downed[button] ? 1 : 0;
  float push = button < Pad::Negative(0) ? V_input::Gamepad_Axis[button - Pad::Positive(0)]
                                         : -V_input::Gamepad_Axis[button - Pad::Negative(0)];
  return Clamp01(push);
}

// Stretches what lies between the two limits over 0 to 1: 0.2 gives 0, 0.55 gives 0.35 / 0.7 =
// 0.5, and 0.9 or more gives 1.
static float BeyondDeadZone(float push) { return Clamp01((push - DeadZone) / (AllTheWay - DeadZone)); }

float V_input::PadEntryStrength(int entry) { return BeyondDeadZone(PushOf(entry)); }

Vec2 V_input::PadWay(int right, int left, int up, int down) {
  // The raw pushes are joined before the dead zone is taken off, so that it is round and the
  // direction is kept. (0.33, 0.44) has length 0.55 and becomes (0.3, 0.4); a full diagonal (1, 1)
  // is cut to length 1.
  const Vec2 way{PushOf(right) - PushOf(left), PushOf(up) - PushOf(down)};
  const float push = way.Length();
  return push > DeadZone ? way / push * BeyondDeadZone(push) : Vec2{};
}

// ---- the settings screen

bool V_input::IsRowGivenUp() {
  return Input::WentDown(Keys::Return) || Input::GoesBack() || !Interface::Selected();
}

void V_input::Gamepad_PresetPS() { Settings().SetPSGamepadPreset(); }

void V_input::ListenForPadButton() {
  if (Gamepad_Listen < 0) return;
  // Relies on ReadPad having filled Gamepad_Down. Of several pressed at once, the one with the
  // lowest number is bound.
  auto pressed = std::ranges::find(Gamepad_Down, true);
  bool isGivenUp = IsRowGivenUp();
  if (!isGivenUp && pressed == Gamepad_Down.end()) return;
  int button = static_cast<int>(pressed - Gamepad_Down.begin());
  if (!isGivenUp) SaveDataSettings::Bind(Settings().gamepadMap, Gamepad_Listen, button);
  // Listening ends whether a button was bound or the row given up; giving up wins if both happen
  // at once.
  Gamepad_Listen = -1;
  Interface::Select({});
}
