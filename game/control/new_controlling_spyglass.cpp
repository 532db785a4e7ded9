// Raising and lowering the spyglass. What it tells of a ship is Zoom_Info's business.

#include <cmath>

#include "engine/interface/graphic.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_notify.h"

namespace {

// The click that raises it must not lower it too.
constexpr int FramesWithoutLowering = 10;

// Whoever reaches for the glass means the ship before him, though the glass is narrower than his eye. He has
// seen her from behind his own ship, where all stand nearer to each other.
float YawToRaiseAt() {
  // The camera looks past the ship that it keeps in view, by more than the glass is wide.
  int link = NewControlling::LinkIt;
  if (Ref<Ship> linked = link >= 0 ? NewControlling::singletone->CamShipLink[link] : nullptr)
    return YawThroughGlass(*linked);
  // A cinematic view counts its yaw from the ship's side.
  const V_camera& rig = *(Auto_camera::Rakurs ? Auto_camera::singletone->MainCamera : V_camera::CurCamera);
  Vec3 eye = B_Core::MyShip->Owner().Position() - Quat::Yaw(rig.Rot_Z) * Forward * (rig.Zoom + rig.StandOff);
  constexpr float widest = 32;
  float yaw = rig.Rot_Z, least = widest;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || ship->is_Me || !ship->Owner().IsActive()) continue;
    Vec3 way = ship->Owner().Position() - eye;
    float off = std::abs(SignedDegrees(std::atan2(way.x, way.z) * RadToDeg - rig.Rot_Z));
    if (off >= least) continue;
    least = off;
    yaw = YawThroughGlass(*ship);
  }
  return yaw;
}

V_camera& LookThrough(std::string_view camera, float yaw) {
  V_camera::ChangeCamera(camera);
  V_camera& rig = *V_camera::CurCamera;
  rig.Rot_Z = rig.Targ_Rot_Z = yaw;
  return rig;
}

void Raise(Ship& ship) {
  constexpr float level = 720;
  if (!HudPanels::Instance->Owner().IsActive()) HudPanels::ToggleUiDisplay();
  V_camera& rig = LookThrough(V_camera::SpyglassCamera, YawToRaiseAt());
  rig.Rot_X = rig.Targ_Rot_X = level;
  ship.SetShipView(Ship::ViewType::Zoom);
  OpenScreens::CurrentHelpDataMobile = nullptr;
}

void Lower(Ship& ship) {
  HudPanels::Instance->UI_Zoom->SetActive(false);
  LookThrough(V_camera::SeaCamera, V_camera::CurCamera->Rot_Z);
  ship.SetShipView(Auto_camera::FirstPerson ? Ship::ViewType::FirstPerson : Ship::ViewType::Default);
  // Brings back the help of the sea. What is open stays so: the tap was for the glass.
  if (!OpenScreens::AnyBackButtonsActive()) OpenScreens::Call_BACK();
}

}  // namespace

void NewControlling::SetZoom(bool IsZoom) {
  if (V_camera::FreeCameraMode || !V_Core::Main_Gameplay || !B_Core::MyShip) return;
  Ship& ship = *B_Core::MyShip;
  // Else the sea's camera would make up for all that the ship has turned meanwhile.
  if (zoom) singletone->WasShip_Rot = ship.Ship_RotationCurr360;
  zoom = IsZoom;
  zoom ? Raise(ship) : Lower(ship);
}

void NewControlling::Zoom_Btn_Act() {
  if (zoom || isDisabledSpyGlass || Now::BoardingResult() || Now::Boarding()) return;
  setLeft_touch(false);
  setRight_touch(false);
  SetZoom(true);
  BlockUnzoomOneFrame = FramesWithoutLowering;
}
