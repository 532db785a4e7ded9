// A picture for each eye. The renderer draws both; the rig says how far apart the eyes are.

#include <string_view>

#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"

// The nearer things are, the closer together the eyes: else they are seen twice.
static float EyeSpread() {
  std::string_view rig;
  if (V_camera::CurCamera) rig = V_camera::CurCamera->Owner().Name();
  bool isFaceToFace = rig.starts_with("CameraNPC"),
       isOnFoot = rig == V_camera::CameraOnFoot || rig == "ChestCam";
  if (isFaceToFace) return 0.1f;
  if (isOnFoot || Now::Boarding()) return 0.25f;
  return Auto_camera::FirstPerson ? 0.06f : 1;
}

void V_camera::ResetStereo3D() {
  using enum Screen::Stereo;
  Screen::SetStereo(!Stereo3D ? Off : Stereo3D_splitVertical ? Stacked : SideBySide);
  Set3Dsettings();
}

void V_camera::Set3Dsettings() {
  Camera::eyeDistance = Stereo3D_eyeDst * EyeSpread();
  Camera::eyeTurn = Stereo3D_depth;
}
