// The game pad, and the rows of the settings screen in which its buttons get their commands.

#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/v_input.h"
#include "game/save/saves_manager.h"

namespace {

// A stick at rest is never quite in the middle.
constexpr float DeadZone = 0.2f;
// As keys, the buttons have the numbers from here on.
constexpr int FirstPadKey = 350;

SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }

// -1 also while the cursor takes it.
int FreeButtonOf(int entry) {
  int button = V_input::ButtonOf(entry);
  return V_input::CursorTakesPadButton(button) ? -1 : button;
}

}  // namespace

int V_input::ButtonOf(int entry) {
  const List<int>& map = Settings().gamepadMap;
  int button = entry >= 0 && entry < map.Count() ? map[entry] : -1;
  return button >= 0 && button < Input::PadButtonCount ? button : -1;
}

void V_input::ReadPad() {
  for (int button = 0; button < Gamepad_Downed.Count(); ++button) {
    bool was = Gamepad_Downed[button], is = Input::IsPadHeld(button);
    Gamepad_Down[button] = is && !was;
    Gamepad_Up[button] = was && !is;
    Gamepad_Downed[button] = is;
  }
  for (int axis = 0; axis < Gamepad_Axis.Count(); ++axis) Gamepad_Axis[axis] = Input::PadAxis(axis);
}

bool V_input::CursorTakesKey(int key) { return singletone && singletone->Gamepad_Cursor->TakesKey(key); }

bool V_input::CursorTakesPadButton(int button) {
  return singletone && singletone->Gamepad_Cursor->TakesPadButton(button);
}

bool V_input::PadEntryDown(int entry) {
  int button = FreeButtonOf(entry);
  return button >= 0 && Gamepad_Down[button];
}

bool V_input::PadEntryHeld(int entry) {
  int button = FreeButtonOf(entry);
  return button >= 0 && Gamepad_Downed[button];
}

float V_input::PadEntryStrength(int entry) {
  int button = FreeButtonOf(entry);
  if (button < Pad::Positive(0)) return PadEntryHeld(entry) ? 1 : 0;
  float push = button < Pad::Negative(0) ? Gamepad_Axis[button - Pad::Positive(0)]
                                         : -Gamepad_Axis[button - Pad::Negative(0)];
  return Clamp01((push - DeadZone) / (1 - DeadZone));
}

int V_input::FetchKey() {
  for (int button = 0; button < Pad::Positive(0); ++button)
    if (Gamepad_Downed[button]) return FirstPadKey + button;
  return 0;
}

// ---- the settings screen

void V_input::UpdateGamepadTitles(const List<int>& map) {
  if (!singletone) return;
  const List<Ref<Label>>& titles = singletone->Gamepad_Title;
  for (int row = 0; row < std::min(map.Count(), titles.Count()); ++row)
    titles[row]->SetText(ToText(map[row]));
}

static void Preset(void (SaveDataSettings::*preset)()) {
  (Settings().*preset)();
  V_input::UpdateGamepadTitles(Settings().gamepadMap);
}

void V_input::Gamepad_PresetXbox() { Preset(&SaveDataSettings::SetXboxGamepadPreset); }
void V_input::Gamepad_PresetPS() { Preset(&SaveDataSettings::SetPSGamepadPreset); }
void V_input::Gamepad_PresetPS4() { Preset(&SaveDataSettings::SetPS4GamepadPreset); }
void V_input::GamepadEnaTogg() { Preferences::SetInt("gamepEna", UseGamepad->IsOn() ? 1 : 0); }

void V_input::Gamepad_ListenSet(int ID) {
  if (ID < 0 || ID >= Settings().gamepadMap.Count()) return;
  Gamepad_Listen = ID;
  LockPadRows(true);
  // So that neither the cursor nor the window hears what the row waits for.
  if (ID < Gamepad_Title.Count()) Interface::Select(Gamepad_Title[ID]->Owner().GetAbove<Control>());
}

void V_input::ListenForPadButton() {
  if (Gamepad_Listen < 0) return;
  List<int>& map = Settings().gamepadMap;
  if (!Input::WentDown(Keys::Return) && !Input::WentDown(Keys::Escape)) {
    auto pressed = std::ranges::find(Gamepad_Down, true);
    if (pressed == Gamepad_Down.end()) return;
    map[Gamepad_Listen] = static_cast<int>(pressed - Gamepad_Down.begin());
  }
  Gamepad_Listen = -1;
  UpdateGamepadTitles(map);
  LockPadRows(false);
  Interface::Select({});
}

void V_input::LockPadRows(bool locked) {
  for (const Ref<Label>& title : Gamepad_Title)
    if (Ref<Control> row = title->Owner().GetAbove<Control>()) row->interactable = !locked;
  if (Gamepad_Close) Gamepad_Close->interactable = !locked;
}
