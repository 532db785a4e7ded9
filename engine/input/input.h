#pragma once

#include <string_view>
#include <vector>

#include "engine/base/math.h"

// Keys, touches, mouse and pads as they stand for the whole of this frame. Positions are pixels with their origin at
// the bottom left of the screen.

struct Touch {
  enum class Phase { Began, Moved, Stationary, Ended, Cancelled };

  int finger = 0;
  Phase phase = Phase::Began;
  Vec2 position;
};

enum class CursorLock { Free, Confined, Locked };
enum class InputDevice { KeysAndMouse, Touch, Pad };

namespace Input {

// On which something was last pressed.
InputDevice LastDevice();
// That was a finger or a button of the mouse, not a key or the pad.
bool WasLastPointing();

// By the numbers that settings store (keys.h).
bool IsHeld(int key);
bool WentDown(int key);
bool WentUp(int key);
// The lowest held key from `first` up to `last`, or -1.
int FirstHeld(int first, int last);

// In the order in which the fingers came down. The left mouse button is a finger too.
const std::vector<Touch>& Touches();

// Buttons: 0 left, 1 right, 2 middle.
Vec2 MousePosition();
Vec2 MouseMove();
bool IsMouseHeld(int button);
bool MouseWentDown(int button);
bool MouseWentUp(int button);
// 0.1 a notch; upwards is positive.
float Wheel();
// What was typed in this frame.
std::string_view TypedText();

bool IsCursorVisible();
void SetCursorVisible(bool visible);
CursorLock GetCursorLock();
void SetCursorLock(CursorLock lock);

// Game controllers (pad.h): 0 to 19 buttons, 20 to 33 the positive and 34 to 47 the negative side of an axis.
constexpr int PadButtonCount = 48;
constexpr int PadAxisCount = 14;
bool IsPadHeld(int button);
bool PadWentDown(int button);
float PadAxis(int axis);

// What keys and pad have in common. Return, or the lowest button under the right thumb, went down.
bool Confirms();
bool IsConfirming();  // the key or button is still held
// Escape, or the pad's Back: to undo one thing.
bool GoesBack();
// The same in a window, where the pad's buttons give no orders: there its right one does it too.
bool Cancels();

}  // namespace Input

// Where the platform's window, `drive` and tests put events in. They take effect at the next frame; a press and its
// release never fall into the same one.
class InputFeed {
 public:
  static void Key(int key, bool down);
  static void Finger(int finger, Touch::Phase phase, Vec2 position);
  static void MouseMoved(Vec2 position, Vec2 by);
  // The left button moves finger 0 as well.
  static void MouseButton(int button, bool down);
  static void Wheel(float notches);
  static void Text(std::string_view text);
  static void PadButton(int button, bool down);
  static void PadAxis(int axis, float value);
  // Lets go of everything, as when the window loses the focus.
  static void ReleaseAll();
  // What was typed into a text gives no orders, also where several keys fall into one long frame.
  static void ForgetKeys();

  static void BeginFrame();
  static void Reset();
};
