#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Button;
class UiCursor;
struct Sound;

// Where a finger went: left, right, up, to the bottom, or between two of them.
enum class swipeType { none, L, R, U, B, LU, LB, RU, RB };

// What two fingers, or the two buttons of the mouse, are doing, and what is pressed on the game pad. The game
// asks here instead of the platform. Pinching and the mouse wheel zoom the current camera from here.
//
// The pointers are brought up to date before all other late hooks, so frame hooks see those of the frame
// before. The pad is read before all other frame hooks.
class V_input : public Component {
 public:
  template <class T>
  using Slots = Array<T, 2>;

  static inline Ref<V_input> singletone;

  // ---- the two pointers (v_input.cpp). Places and ways are in screen widths, from the bottom left.

  // Went down in this frame, is held since an earlier one, was let go in this frame.
  static inline Slots<bool> Down{}, Downed{}, Up{};
  static inline Slots<bool> Moving{};  // the press has become a drag
  static inline Slots<bool> Click{};   // the press has ended without that
  // Where it is, where the press began, and where the last click was.
  static inline Slots<Vec2> coord{}, start{}, final{};
  static inline Slots<Vec2> delta{};           // from here back to the start
  static inline Slots<Vec2> Frame_delta{};     // the pointer's way since the last frame
  static inline Slots<Vec3> PlaneIntersect{};  // where in the world it last pointed at the plane
  static inline Slots<bool> MeetsPlane{};      // the pointer does so now, and not at the sky
  static inline float DivMultiplayer = 0;      // a pixel, in screen widths

  static inline bool OverGui = false;  // some finger is on the interface
  static inline bool OnGui = false;    // the latest press began there
  // In the frame of the second tap, and for a fifth of a second from then.
  static inline bool DoubleClickTap = false, DoubleClick_catch = false;

  // The plane is level at this height, or stands upright at this z.
  float PlaneIntersectHeight = 0;
  bool VerticalPlane = false;

  // By the order in which the fingers came down.
  static bool OverGuiByIndex(int index);
  // For controls of their own kind: the press of this frame is one on the interface.
  void SetTouchDownHere() { TouchDown_IN_controll_Object = true; }
  // The last eight of the first finger, the oldest first.
  const List<swipeType>& SwipeHistory() const { return swipeHistory; }

  // ---- the mouse

  static inline bool IsDex = false;  // there is one: its wheel zooms, its right button is the second pointer
  // In shares of the screen's width and height: from its corner, from its middle, and since the last frame.
  static inline Vec2 MMcoordRAW, MMcoord, Mouse_Move_delta;
  static inline bool HideCursor = false;
  static inline bool MouseMoveCam_ON = false;  // the camera follows the mouse

  static void Hide_Cursor();
  static void Show_Cursor();
  // Free, or kept inside the window, as the settings say.
  static void SetCursorLockState();

  // ---- the game pad (v_input_pad.cpp), by the numbers of engine/input/pad.h

  // Went down in this frame, is held, was let go in this frame.
  static inline Array<bool, 48> Gamepad_Down{}, Gamepad_Downed{}, Gamepad_Up{};
  static inline Array<float, 14> Gamepad_Axis{};

  // For an entry of the settings' gamepadMap. One that is missing or broken is never pressed.
  static bool PadEntryDown(int entry);
  // How it is held, from 0 to 1: a stick tells how far it is pushed.
  static float PadEntryStrength(int entry);
  // Where a stick points, by the entries of its four ways. Its dead zone is round: with one for each axis it
  // would lead beside what he points at.
  static Vec2 PadWay(int right, int left, int up, int down);
  // -1 when the settings' file has no such entry, or nonsense in it.
  static int ButtonOf(int entry);

  // The entry that waits for the button which the player gives it, for as long as a control is selected.
  int Gamepad_Listen = -1;

  void Gamepad_ListenSet(int ID) { Gamepad_Listen = ID; }
  // Whoever has chosen a row for another key or button wants none, after all.
  static bool IsRowGivenUp();
  // Every entry has its first button again.
  static void Gamepad_PresetPS();

  // Some keys have no slot in the settings. One that the player has given to a command is that command's.
  static bool IsFreeKey(int key);

  // ---- the cursor, with which pad and keys work a window. GamepadAddon says which one.

  Ref<UiCursor> Gamepad_Cursor;

  // While it has a window, these give no commands.
  static bool CursorTakesKey(int key);
  static bool CursorTakesPadButton(int button);

  // For every button that has no sound of its own.
  Asset<Sound> UI_ClickSound;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnLate() override;

 private:
  static void FollowMouse();
  static void CountDownDoubleTap();
  static void NoteTap();
  static void HandOver();
  static void ZoomByPinch();
  static void ZoomByWheel();
  void SoundClick(const Button& button);
  void FollowPointer(int slot);
  void BeginPress(int slot);
  void HoldPress(int slot);
  void EndPress(int slot);
  void PointAtPlane(int slot) const;

  static void ReadPad();
  void ListenForPadButton();

  static inline Slots<Vec2> prevframe{};
  static inline Vec2 DblTapFirst;
  static inline float dbltaptimer = 0;           // seconds left for the second tap
  static inline float dbltaptimer_checkOff = 0;  // runs while DoubleClick_catch is held
  static inline float RememberTouchesDst = 0;    // between the pinching fingers

  List<swipeType> swipeHistory;
  bool TouchDown_IN_controll_Object = false;
};

// What a drag was, by the way from its end back to its start.
swipeType SwipeOf(Vec2 back);
