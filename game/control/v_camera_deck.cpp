// The sea's rig as the captain's own eyes, and in front of a ship for sale.

#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

// Moves the sea's rig between the outside view and the eye on deck. CrossZoomLimits watches the
// zoom and calls Enter_firstPerson or Exit_firstPerson, which swap limits, field of view, shake
// and pan target as one set, so a value changed in one usually needs its counterpart in the other.
// Other rigs pass both calls on to the main camera. Auto_camera::FirstPerson tells which set is in
// force.
Ref<Ship> V_camera::DeckShip() const { return previewShip ? previewShip : B_Core::MyShip; }

// Zooming in past the nearest limit leads onto the deck, and any zooming out back.
void V_camera::CrossZoomLimits() {
  Ref<Ship> ship = B_Core::MyShip;
  if (Now::Map() || !ship || !IsSeaRig()) return;
  if (!Auto_camera::FirstPerson) {
    bool isBusy = Now::Spectator() || ship->UnderAbordage || ship->DEFEATED;
    if (Zoom < Zoom_min && !isBusy && !isDisableFirstPersonMode) Enter_firstPerson();
  } else if (Zoom > FarthestZoom() || isDisableFirstPersonMode) {
    Exit_firstPerson();
  }
}

void V_camera::Enter_firstPerson() {
  if (!IsSeaRig()) return Auto_camera::singletone->MainCamera->Enter_firstPerson();
  Ref<Ship> ship = DeckShip();
  if (!ship || !ship->FirstPersonCampos || Auto_camera::FirstPerson) return;
  Auto_camera::FirstPerson = true;
  ship->SetShipView(Ship::ViewType::FirstPerson);

  // Read before the next line zeroes the limit. The current zoom may already lie below it, so the
  // limit is what the way back starts from.
  Zoom_beforeFirstPerson = Zoom_min;
  Zoom = Zoom_targ = Zoom_min = Zoom_max = StandOff = 0;
  CameraComponent->fieldOfView = 42;
  Steady();
  ShakingAmplitude = 1;
  InHand_Amplituda = 0.007f;
  Rot_Limit_X_direction = -3;
  Rot_Limit_X_value = 22;
  Rot_X = Targ_Rot_X = 356;
  Smooth_Camera_Paning = false;
  Pan_align_offset = {};
  Pan_As_Align_To_Object = ship->FirstPersonCampos;
  PanAtOnce(ship->FirstPersonCampos->Position());
  PlaceHolder();
  // Has to follow Steady, which sets the camera back to its holder's origin.
  if (Whereabouts::OnFoot()) Owner().SetLocalPosition({0, 0, -0.07f});
}

void V_camera::Exit_firstPerson() {
  if (!IsSeaRig()) return Auto_camera::singletone->MainCamera->Exit_firstPerson();
  // On foot the call changes nothing, and FirstPerson stays as it was.
  if (Whereabouts::OnFoot()) return;
  Auto_camera::FirstPerson = false;
  // Set before the zoom below is held to it, since on deck the limit was 0.
  Zoom_min = Auto_camera::NearestZoom;
  Zoom_max = 5.5f;
  Zoom_speed = 6;
  Ref<Ship> ship = B_Core::MyShip;
  if (ship) ship->SetShipView(Ship::ViewType::Default);
  if (!ship || !ship->UnderAbordage) {
    // Less than the limit would lead straight back.
    Zoom = std::max(Zoom_beforeFirstPerson, Zoom_min);
    Zoom_targ = 0;
  }

  CameraComponent->fieldOfView = 35;
  Steady();
  ShakingAmplitude = 5;
  InHand_Amplituda = 0.1f;
  RestorePitchLimit();
  Rot_X = Targ_Rot_X = 372;
  Rot_Y = 0;
  Smooth_Camera_Paning = Skip_Smooth_Camera_Paning_Once = true;
  Pan_align_offset = {0, Auto_camera::FirstHeight, 0};
  Pan_As_Align_To_Object = Auto_camera::singletone->Owner();
  PlaceHolder();
}
