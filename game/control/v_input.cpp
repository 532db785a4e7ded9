/*
 * Turns touches and mouse into the shared pointer state that the game reads. Once a frame, OnLate
 * takes two slots through BeginPress, HoldPress and EndPress, which tell a click from a drag and
 * note swipes and double taps. A touch wins over the mouse button that would fill the same slot.
 * Pinch and wheel then change the current rig's Zoom directly. The component also reads the pad in
 * its frame hook and sounds the clicks of buttons.
 */
#include "game/control/v_input.h"

#include <cmath>

#include "engine/app/screen.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/press.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/control/v_camera.h"
#include "game/core/log.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"
#include "game/ui/in_front.h"

static const ComponentClass<V_input> registered("V_input", -100);

namespace {

// In screen widths.
constexpr float DragFrom = 0.02f, DoubleTapWithin = 0.05f, SwipeFrom = 0.2f;
constexpr float DoubleTapSeconds = 0.7f;
constexpr int SwipesKept = 8;

// Each axis counts by itself, and both are in screen widths: on a screen 1000 pixels wide, more
// than 20 pixels either way make a drag.
bool IsDrag(Vec2 way) { return std::abs(way.x) > DragFrom || std::abs(way.y) > DragFrom; }

// The slot is a place in the list of touches, not a finger's number. Null sends FollowPointer to
// the mouse instead.
const Touch* TouchOf(int slot) {
  const std::vector<Touch>& touches = Input::Touches();
  if (slot >= static_cast<int>(touches.size())) return nullptr;
  const Touch& touch = touches[static_cast<size_t>(slot)];
  return touch.finger < 3 ? &touch : nullptr;
}

// A positive way raises Zoom and so takes the camera farther off, unless the settings turn it
// round. Pinch and wheel both pass here, so the locks hold for both.
void ZoomOut(float way) {
  Ref<V_camera> rig = V_camera::CurCamera;
  if (!rig || rig->LockCameraControl || V_camera::isDisabledZoom || InFront::Holds(InFront::Zoom)) return;
  rig->Zoom += rig->Zoom_speed * (SavesManager::Instance->Settings().invertedZoom ? -way : way);
}

}  // namespace

// The way runs from end to start, so a negative x is a swipe to the right and a positive y one
// downwards. It is straight when one axis is more than three times the other. From (0.2, 0.5) to
// (0.6, 0.45) the way back is (-0.4, 0.05), and 0.4 / 3 is more than 0.05: R. Ending at (0.6, 0.3)
// gives (-0.4, 0.2), and neither axis wins: RB.
swipeType SwipeOf(Vec2 back) {
  using enum swipeType;
  if (back.Length() < SwipeFrom) return none;
  bool right = back.x < 0, down = back.y >= 0;
  if (std::abs(back.x) / 3 > std::abs(back.y)) return right ? R : L;
  if (std::abs(back.y) / 3 > std::abs(back.x)) return down ? B : U;
  if (right) return down ? RB : RU;
  return down ? LB : LU;
}

void V_input::Fields(FieldList& f) {
  f.Shared("Down", &Down);
  f.Shared("Downed", &Downed);
  f.Shared("Up", &Up);
  f.Shared("Moving", &Moving);
  f.Shared("Click", &Click);
  f.Shared("coord", &coord);
  f.Shared("start", &start);
  f.Shared("final", &final);
  f.Shared("delta", &delta);
  f.Shared("Frame_delta", &Frame_delta);
  f.Shared("prevframe", &prevframe);
  f.Shared("PlaneIntersect", &PlaneIntersect);
  f.Shared("MeetsPlane", &MeetsPlane);
  f.Shared("DivMultiplayer", &DivMultiplayer);
  f.Shared("OverGui", &OverGui);
  f.Shared("OnGui", &OnGui);
  f.Shared("DoubleClickTap", &DoubleClickTap);
  f.Shared("DoubleClick_catch", &DoubleClick_catch);
  f.Shared("DblTapFirst", &DblTapFirst);
  f.Shared("dbltaptimer", &dbltaptimer);
  f.Shared("dbltaptimer_checkOff", &dbltaptimer_checkOff);
  f.Shared("RememberTouchesDst", &RememberTouchesDst);
  f.Shared("IsDex", &IsDex);
  f.Shared("MMcoordRAW", &MMcoordRAW);
  f.Shared("MMcoord", &MMcoord);
  f.Shared("Mouse_Move_delta", &Mouse_Move_delta);
  f.Shared("HideCursor", &HideCursor);
  f.Shared("MouseMoveCam_ON", &MouseMoveCam_ON);
  f.Shared("Gamepad_Down", &Gamepad_Down);
  f.Shared("Gamepad_Downed", &Gamepad_Downed);
  f.Shared("Gamepad_Up", &Gamepad_Up);
  f.Shared("Gamepad_Axis", &Gamepad_Axis);
  f.Content("PlaneIntersectHeight", &V_input::PlaneIntersectHeight);
  f.Content("VerticalPlane", &V_input::VerticalPlane);
  f.Content("UI_ClickSound", &V_input::UI_ClickSound);
  f.Content("Gamepad_Cursor", &V_input::Gamepad_Cursor);
  f.Game("Gamepad_Listen", &V_input::Gamepad_Listen);
  f.Operation("SetTouchDownHere", &V_input::SetTouchDownHere);
  f.Operation("Gamepad_PresetPS", &V_input::Gamepad_PresetPS);
}

void V_input::OnCreated() {
  singletone = this;
  // The left button of the mouse is a finger as well, so the game is played as on a phone with a mouse.
  IsDex = true;
  Button::anyClicked.Add(this, [this](const Button& button) { SoundClick(button); });
}

void V_input::OnFrame() {
  ReadPad();
  ListenForPadButton();
}

// The order matters. The pointers need the pixel scale and OverGui of this frame, and the double
// tap is counted down before the first pointer can set it anew. Handing over and pinching compare
// both slots, so they come after both. The mark of SetTouchDownHere is cleared last, when the
// presses have used it.
void V_input::OnLate() {
  DivMultiplayer = 1 / static_cast<float>(Screen::Width());
  OverGui = Interface::IsAnyOver();
  FollowMouse();
  CountDownDoubleTap();
  FollowPointer(0);
  FollowPointer(1);
  HandOver();
  ZoomByPinch();
  ZoomByWheel();
  TouchDown_IN_controll_Object = false;
}

// ---- the two pointers

bool V_input::OverGuiByIndex(int index) {
  // Without touches this is false, even when the mouse is over the interface. OverGui covers that
  // case.
  const std::vector<Touch>& touches = Input::Touches();
  if (index < 0 || index >= static_cast<int>(touches.size())) return false;
  return Interface::IsOver(touches[static_cast<size_t>(index)].finger);
}

void V_input::FollowPointer(int slot) {
  const Touch* touch = TouchOf(slot);
  if (touch) {
    using enum Touch::Phase;
    Down[slot] = touch->phase == Began;
    Downed[slot] = touch->phase == Moved || touch->phase == Stationary;
    Up[slot] = touch->phase == Ended || touch->phase == Cancelled;
  } else {
    // A locked cursor turns the camera, so its buttons make no presses here.
    bool points = IsDex && Input::GetCursorLock() != CursorLock::Locked;
    Down[slot] = points && Input::MouseWentDown(slot);
    Downed[slot] = points && Input::IsMouseHeld(slot);
    Up[slot] = points && Input::MouseWentUp(slot);
  }
  Click[slot] = false;
  coord[slot] = (touch ? touch->position : Input::MousePosition()) * DivMultiplayer;

  if (Down[slot]) return BeginPress(slot);
  if (Downed[slot]) return HoldPress(slot);
  if (Up[slot]) return EndPress(slot);
  // Only the movement is cleared. start and delta keep the values of the last press until the next
  // one begins.
  Moving[slot] = false;
  Frame_delta[slot] = {};
}

void V_input::BeginPress(int slot) {
  OnGui = OverGui || TouchDown_IN_controll_Object;
  // Downed means held since an earlier frame, so a mouse button that reports both at once is cut
  // back to Down alone.
  Downed[slot] = Moving[slot] = false;
  if (slot == 0) NoteTap();
  // With all three places equal, the first held frame measures its way from here and not from the
  // previous press.
  start[slot] = prevframe[slot] = coord[slot];
  delta[slot] = Frame_delta[slot] = {};
  PointAtPlane(slot);
}

// A tap means what lay under the finger when it came down, however the view has turned since.
void V_input::HoldPress(int slot) {
  delta[slot] = start[slot] - coord[slot];
  Frame_delta[slot] = coord[slot] - prevframe[slot];
  prevframe[slot] = coord[slot];
  // Once set, this lasts until the release: a finger that drags away and comes back to its start
  // makes no click.
  if (IsDrag(delta[slot])) Moving[slot] = true;
  if (Moving[slot]) PointAtPlane(slot);
}

void V_input::EndPress(int slot) {
  // A flick may do all its way in the frame in which it ends.
  Click[slot] = !Moving[slot] && !IsDrag(start[slot] - coord[slot]);
  if (Click[slot]) final[slot] = coord[slot];
  Moving[slot] = false;

  swipeType swipe = slot == 0 ? SwipeOf(delta[0]) : swipeType::none;
  if (swipe == swipeType::none) return;
  swipeHistory.push_back(swipe);
  if (swipeHistory.Count() > SwipesKept) swipeHistory.RemoveAt(0);
}

// When the first of two fingers lifts, the other one becomes the first, and its drag goes on without a jump.
void V_input::HandOver() {
  // Only for touches: a mouse button keeps its slot when the other is let go.
  if (!Up[0] || !Downed[1] || Input::Touches().empty()) return;
  start[0] = start[1];
  delta[0] = start[1] - coord[1];
  // HoldPress has already moved prevframe[1] up to coord[1], so this comes out as zero and the
  // first pointer rests for one frame.
  Frame_delta[0] = coord[1] - prevframe[1];
  prevframe[0] = coord[1];
}

void V_input::PointAtPlane(int slot) const {
  MeetsPlane[slot] = false;
  const Touch* first = TouchOf(0);
  Vec2 pixel = first ? first->position : Input::MousePosition();
  if (!V_camera::CurCamera) return;
  Ray ray = V_camera::CurCamera->CameraComponent->ScreenToRay(pixel);
  // The bare name would mean this class's own array Up, which hides the engine's vector.
  Vec3 normal = VerticalPlane ? Forward : ::Up;
  float slope = Dot(ray.direction, normal);
  // A ray along the plane never meets it, and the division below would fail.
  if (slope == 0) return;
  // An eye at height 10 that looks down with a slope of -0.5 meets a plane at height 0 after (0 -
  // 10) / -0.5 = 20. A negative way lies behind the eye; then PlaneIntersect keeps its last point.
  float way = (PlaneIntersectHeight - Dot(ray.origin, normal)) / slope;
  MeetsPlane[slot] = way > 0 && std::isfinite(way);
  if (MeetsPlane[slot]) PlaneIntersect[slot] = ray.origin + ray.direction * way;
}

// ---- zooming. The rig keeps its own limits.

void V_input::ZoomByPinch() {
  if (Input::Touches().size() != 2 || OverGui) return;
  float apart = (coord[0] - coord[1]).Length();
  // Fingers that part from 0.3 to 0.4 give -0.15, which brings the camera nearer. In the frame
  // when the second finger lands, only the distance is noted, so the zoom doesn't jump.
  if (Downed[0] && Downed[1]) ZoomOut((RememberTouchesDst - apart) * 1.5f);
  RememberTouchesDst = apart;
}

void V_input::ZoomByWheel() {
  if (IsDex && Input::Wheel() != 0) ZoomOut(-Input::Wheel());
}

// ---- the click of buttons

void V_input::SoundClick(const Button& button) {
  const std::string& name = button.Owner().Name();
  Ref<Press> press = button.Get<Press>();
  // A Press without a sound of its own still gets the common click.
  if (name == "ROT_LEFT" || name == "ROT_RIGHT" || name == "NO_SOUND" || (press && press->sound)) return;
  // Equally loud wherever the player is.
  SoundSource& source = *Owner().Ensure<SoundSource>();
  source.sound = UI_ClickSound;
  source.volume = 0.7f;
  source.Play();
}

// ---- double taps

void V_input::NoteTap() {
  // Called when the first pointer goes down, not when it lifts. A tap that is too late or too far
  // off becomes the first of a new pair. After a hit the timer is emptied, so a third tap doesn't
  // count as another double one.
  Vec2 apart = coord[0] - DblTapFirst;
  if (dbltaptimer > 0 && std::abs(apart.x) < DoubleTapWithin && std::abs(apart.y) < DoubleTapWithin) {
    DoubleClickTap = DoubleClick_catch = true;
    dbltaptimer = 0;
    dbltaptimer_checkOff = 0.1f;
    return;
  }
  DblTapFirst = coord[0];
  dbltaptimer = DoubleTapSeconds;
}

void V_input::CountDownDoubleTap() {
  DoubleClickTap = false;
  V_math::FadeTF(dbltaptimer, 0, 1);
  // Zero means that it isn't running. It starts at 0.1 and ends past 0.3, which holds
  // DoubleClick_catch for the 0.2 between.
  if (dbltaptimer_checkOff == 0) return;
  dbltaptimer_checkOff += V_Core::TF;
  if (dbltaptimer_checkOff <= 0.3f) return;
  dbltaptimer_checkOff = 0;
  DoubleClick_catch = false;
}

// ---- the mouse

void V_input::FollowMouse() {
  Vec2 before = MMcoord, pixel = Input::MousePosition();
  // Height has its own scale here, unlike in coord. On 1920 by 1080, the pixel (1440, 540) gives
  // (0.75, 0.5), and (0.25, 0) from the middle.
  MMcoordRAW = {pixel.x / Screen::Size().x, pixel.y / Screen::Size().y};
  MMcoord = MMcoordRAW - Vec2{0.5f, 0.5f};
  Mouse_Move_delta = MMcoord - before;
}

void V_input::Hide_Cursor() {
  HideCursor = true;
  Input::SetCursorVisible(false);
}

void V_input::Show_Cursor() {
  HideCursor = false;
  Input::SetCursorVisible(true);
}

// Neither choice is Locked, so this also frees a cursor that a rig has locked, and the mouse
// buttons make presses again.
void V_input::SetCursorLockState() {
  bool confined = SavesManager::Instance->Settings().lockCursorInWindow;
  Input::SetCursorLock(confined ? CursorLock::Confined : CursorLock::Free);
  Log::Out(confined ? "SetCursorLockState()... set lock in window"
                    : "SetCursorLockState()... set unlock state");
}
