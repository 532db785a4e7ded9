// Which rig is the player's eye.

#include <string>
#include <utility>

#include "engine/input/input.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/world/weather_controller.h"

namespace {

// Makes one rig at a time the player's eye. Both ChangeCamera calls find a rig and end in
// BecomeCurrent, which turns the old rig off and the new one on, then fits stereo and cursor to
// it. The free camera goes the same way: ToggleFreeCamera switches by name, then FreeFrom lays the
// new rig over the old view.
constexpr std::string_view FreeCamera = "FreeCamera";

Ref<V_camera> RigCalled(std::string_view name) {
  Ref<Object> object = World::Find(name);
  Ref<V_camera> rig = object && !object->IsLeaving() ? object->Get<V_camera>() : nullptr;
  if (!rig) Log::OutError("There is no camera called " + std::string(name));
  return rig;
}

}  // namespace

void V_camera::ChangeCamera(std::string_view CameraName) {
  Ref<V_camera> rig = RigCalled(CameraName);
  if (!rig) return;
  // On deck the zoom is held at 0, so it isn't kept as the outside one.
  if (CurCamera && CurCamera != rig && CurCamera->IsSeaRig() && !Auto_camera::FirstPerson)
    CurCamera->SaveZoomBeforeFirstPerson(CurCamera->Zoom);
  rig->BecomeCurrent();
}

void V_camera::ChangeCamera(Ref<Camera> CameraLink) {
  Ref<V_camera> rig = CameraLink ? CameraLink->Get<V_camera>() : nullptr;
  if (!rig || !rig->CameraComponent) return Log::OutError("The camera to switch to has no rig");
  // Asked before BecomeCurrent changes CurCamera. Choosing the current camera again leaves its
  // angles alone.
  bool isNew = CurCamera != rig;
  rig->BecomeCurrent();
  if (isNew) rig->TakeFirstPose();
}

void V_camera::BecomeCurrent() {
  // Whoever is to see something else puts his glass down first.
  bool leavesGlass = CurCamera && CurCamera != this && CurCamera->Owner().Name() == SpyglassCamera;
  if (leavesGlass && NewControlling::zoom) NewControlling::SetZoom(false);
  // The deck view has limits of its own.
  if (IsSeaRig() && !Auto_camera::FirstPerson) RestorePitchLimit();
  // Choosing the same rig again still restores its pitch limit above, but leaves cursor, picture
  // and sound untouched.
  if (CurCamera == this) return;
  Ref<V_camera> previous = std::exchange(CurCamera, this);
  if (previous) {
    previous->Show(false);
    previous->SetEnabled(false);
    // The same panels lie over its picture.
    CameraComponent->aside = previous->CameraComponent->aside;
  }
  FreeCameraMode = Owner().Name() == FreeCamera;
  if (!CamHolder) MakeHolder();
  SetEnabled(true);
  Show(true);
  // The eye spread depends on the name of CurCamera, so this waits until the new rig is current.
  Set3Dsettings();

  if (Rot_By_MouseMove_lock_cursor) {
    V_input::Hide_Cursor();
    Input::SetCursorLock(CursorLock::Locked);
  } else {
    V_input::Show_Cursor();
    // The first camera comes before the settings.
    if (previous) V_input::SetCursorLockState();
  }
  if (WeatherController::isDisabledRainAndWind) WeatherController::RAIN = WeatherController::WIND = false;
}

// The camera's picture and its ear.
void V_camera::Show(bool on) {
  CameraComponent->SetEnabled(on);
  if (Ref<SoundListener> ear = Get<SoundListener>()) ear->SetEnabled(on);
}

void V_camera::TakeFirstPose() {
  // The shake's tilt is divided out, so the pose is stored unshaken even in the middle of a hit.
  // It is stored once, and later switches return to it.
  if (!firstPose) firstPose = {Owner().LocalRotation() * Quat::FromEuler(tilted).Inverse(), Rot_X, Rot_Z};
  Owner().SetLocalRotation(firstPose->rotation);
  // The stored rotation holds no tilt, so OffsetCamera must find none to take back.
  tilted = {};
  Rot_X = Targ_Rot_X = firstPose->pitch;
  Rot_Z = Targ_Rot_Z = firstPose->yaw;
  Rot_As_Fallow_Active = false;
  CameraComponent->aside = stage.Center() * 2 - Vec2{1, 1};
  PlaceHolder();
}

// ---- the free camera

void V_camera::ToggleFreeCamera() {
  if (isDisabledFreeCamera) return;
  if (FreeCameraMode) {
    ChangeCamera(Whereabouts::OnFoot() ? CameraOnFoot : SeaCamera);
    if (Whereabouts::OnFoot()) CurCamera->Zoom = 0;
    return;
  }
  if (Now::Map() || !CurCamera) return;
  if (!Whereabouts::OnFoot()) NewControlling::SetZoom(false);
  Ref<V_camera> previous = CurCamera;
  Pose view{previous->Owner().Position(), previous->Owner().Rotation()};
  Auto_camera::LeaveSpecialViews();
  ChangeCamera(FreeCamera);
  // If no rig of that name was found, ChangeCamera gave up and the mode is still off.
  if (!FreeCameraMode) return;
  CurCamera->CameraComponent->fieldOfView = previous->CameraComponent->fieldOfView;
  CurCamera->FreeFrom(view);
}

// The holder takes over the old eye's place in the world. Zero zoom and Steady then put the camera
// right on it, so the picture doesn't jump.
void V_camera::FreeFrom(const Pose& view) {
  CamHolder->SetPosition(view.position);
  CamHolder->SetRotation(view.rotation);
  PanAtOnce(CamHolder->LocalPosition());
  Rot_X = Targ_Rot_X = CamHolder->LocalEuler().x;
  Rot_Z = Targ_Rot_Z = CamHolder->LocalEuler().y;
  Zoom = Zoom_targ = 0;
  Steady();
  Set3Dsettings();
}
