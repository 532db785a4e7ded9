// A picture for each eye: two cameras below the rig's own draw in its place.

#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/v_ui_resizer.h"

namespace {

Ref<Object> MakeEye(std::string_view name, Object& head) {
  Ref<Object> eye = Object::Create(name, head);
  eye->Add<Camera>();
  return eye;
}

// The first eye has the upper or the left half.
Rect HalfOfScreen(bool isFirst) {
  if (V_camera::Stereo3D_splitVertical) return {{0, isFirst ? 0.5f : 0}, {1, 0.5f}};
  return {{isFirst ? 0 : 0.5f, 0}, {0.5f, 1}};
}

// The nearer things are, the closer together the eyes.
float EyeSpread() {
  if (V_camera::CurCamera && V_camera::CurCamera->Owner().Name() == "CameraNPC") return 0.1f;
  if (Now::Boarding()) return 0.25f;
  return Auto_camera::FirstPerson ? 0.06f : 1;
}

// `side` is -1 for the left eye.
void PlaceEye(Object& eye, float side) {
  eye.SetLocalPosition({side * V_camera::Stereo3D_eyeDst * EyeSpread(), 0, eye.LocalPosition().z});
  eye.SetLocalRotation(Quat::Yaw(-side * V_camera::Stereo3D_depth));
}

}  // namespace

void V_camera::ResetStereo3D() {
  if (Stereo3D && !FirstEyeCamera) {
    SecondEyeCamera = MakeEye("SecondEye", Owner());
    FirstEyeCamera = MakeEye("FirstEye", Owner());
    // The one that was made last is the main one.
    FirstEyeCamera->Get<Camera>()->twin = SecondEyeCamera->Get<Camera>();
  } else if (!Stereo3D) {
    World::DestroyNow(FirstEyeCamera);
    World::DestroyNow(SecondEyeCamera);
  }
  Show(CurCamera == this);
  ShareLens();
  Set3Dsettings();
  V_UI_Resizer::CallFixedUpdate();
}

void V_camera::Set3Dsettings() {
  if (!FirstEyeCamera) return;
  PlaceEye(*FirstEyeCamera, -1);
  PlaceEye(*SecondEyeCamera, 1);
}

// Others change only the rig's own camera; the eyes go along.
void V_camera::ShareLens() const {
  if (!FirstEyeCamera) return;
  for (Ref<Object> eye : {FirstEyeCamera, SecondEyeCamera}) {
    Camera& camera = *eye->Get<Camera>();
    camera.SeeLike(*CameraComponent);
    camera.viewport = HalfOfScreen(eye == FirstEyeCamera);
    // The screen that shows both stretches each half over its whole height again.
    camera.aspect = Stereo3D_splitVertical ? CameraComponent->Aspect() : 0;
  }
}
