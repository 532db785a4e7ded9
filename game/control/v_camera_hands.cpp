// What fingers, mouse, keys and pad do to the current rig. Pinch and wheel come from V_input.

#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/interface.h"
#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"
#include "game/ui/in_front.h"

namespace {

// A held key, or a stick pushed all the way, is worth so many screen widths of a drag in a second,
constexpr Vec2 KeyDragSpeed{0.42f, 0.18f};
// and so much of the wheel.
constexpr float KeyWheelSpeed = 0.45f;
// A longer drag sideways takes the camera off the enemy that it keeps in view.
constexpr float UnlinkingDrag = 0.05f;

// In the settings' gamepadMap.
constexpr int ZoomInEntry = 6, ZoomOutEntry = 7;
constexpr int KeypadMinus = Keys::Keypad0 + 13, KeypadPlus = Keys::Keypad0 + 14;

const SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }

float Strength(int key, int keypadKey, int padEntry) {
  for (int free : {key, keypadKey})
    if (!Interface::IsTyping() && Input::IsHeld(free) && V_input::IsFreeKey(free)) return 1;
  return V_input::PadEntryStrength(padEntry);
}

bool IsOneFingerDragging() { return V_input::Moving[0] && !V_input::Moving[1]; }

// Two fingers on the sea count by their middle, so that a pinch only zooms.
Vec2 SecondPointersWay() {
  bool isPair = V_input::Downed[0] && !V_input::OverGuiByIndex(0);
  return isPair ? (V_input::Frame_delta[0] + V_input::Frame_delta[1]) / 2 : V_input::Frame_delta[1];
}

// Keys and stick always turn the view the way that they point.
Vec2 AsSet(Vec2 drag) {
  const SaveDataSettings& settings = Settings();
  return {settings.invertedX ? -drag.x : drag.x, settings.invertedY ? -drag.y : drag.y};
}

void DropLink() {
  if (NewControlling::zoom) return;
  Auto_camera::isTurnedAway = false;
  if (NewControlling::singletone->InView()) NewControlling::singletone->LinkToIt(-1);
}

}  // namespace

void V_camera::PanByHand() {
  constexpr float mouseGain = 2;
  if (Pan_By_LMB_or_Finger && IsOneFingerDragging() && !V_input::OnGui && !V_input::OverGui)
    PanBy(V_input::Frame_delta[0]);
  if (Pan_By_RMB_or_TwoFingers && V_input::Moving[1]) PanBy(SecondPointersWay());
  if (Pan_By_Moving && !V_input::Down[0]) PanBy(Input::MouseMove() * V_input::DivMultiplayer * mouseGain);
}

// The view is slanted: upwards, a pixel is a longer way.
Vec2 V_camera::WayUnderFinger(Vec2 way) const {
  const Camera& eye = *CameraComponent;
  way *= 2 * Zoom_targ * std::tan(eye.fieldOfView * DegToRad / 2) * eye.Aspect();
  return {way.x, way.y / std::max(V_math::GRADsin(Targ_Rot_X), 0.1f)};
}

// The world goes with the finger, so the pan point goes against it.
void V_camera::PanBy(Vec2 way) {
  way = Pan_With_Finger ? WayUnderFinger(way) : way * Pan_Speed;
  if (IsFree()) return SetPanPoint(PanPoint() - CamHolder->LocalRotation() * Vec3{way.x, way.y, 0});
  if (Pan_2D) return SetPanPoint(PanPoint() - Vec3{way.x, way.y, 0});
  float sin = V_math::GRADsin(Rot_Z), cos = V_math::GRADcos(Rot_Z);
  PaningX -= cos * way.x + sin * way.y;
  PaningZ -= cos * way.y - sin * way.x;
}

void V_camera::TurnByHand() {
  auto isLong = [](int slot) { return std::abs(V_input::delta[slot].x) > UnlinkingDrag; };
  if (Rot_By_RMB_or_TwoFingers && V_input::Moving[1] && !V_input::OverGuiByIndex(1)) {
    TurnBy(AsSet(SecondPointersWay()));
    if (isLong(0) || isLong(1)) DropLink();
  }
  if (!Rot_By_LMB_or_Finger || InFront::Holds(InFront::Camera)) return;
  // A spectator's finger moves him over the sea.
  if (IsOneFingerDragging() && !V_input::OverGuiByIndex(0) && !Now::Spectator()) {
    TurnBy(AsSet(V_input::Frame_delta[0]));
    if (isLong(0)) DropLink();
  }
  if (Input::GetCursorLock() == CursorLock::Locked) TurnBy(Input::MouseMove() * V_input::DivMultiplayer);
  Vec2 push{Commands::Strength(Command::LookRight) - Commands::Strength(Command::LookLeft),
            Commands::Strength(Command::LookUp) - Commands::Strength(Command::LookDown)};
  TurnBy(push * KeyDragSpeed * V_math::UnscaledDeltaTime());
  if (push.x != 0) DropLink();
}

void V_camera::TurnBy(Vec2 way) {
  way *= Rot_Speed * (Settings().mainCameraSensitivity + 0.7f);
  Rot_X -= way.y;
  Rot_Z += way.x;
}

void V_camera::ZoomByHand() {
  if (LockCameraControl || isDisabledZoom || InFront::Holds(InFront::Zoom)) return;
  if (Zoom_By_Doubletap_or_Click && V_input::DoubleClickTap && !V_input::OverGui)
    Zoom = std::abs(Zoom - FarthestZoom()) > std::abs(Zoom - Zoom_min) ? FarthestZoom() : Zoom_min;
  float nearer = Strength('=', KeypadPlus, ZoomInEntry) - Strength('-', KeypadMinus, ZoomOutEntry);
  Zoom -= nearer * KeyWheelSpeed * Zoom_speed * V_math::UnscaledDeltaTime();
}
