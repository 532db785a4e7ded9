#include "game/control/v_camera.h"

#include <algorithm>
#include <utility>

#include "engine/app/screen.h"
#include "engine/physics/ground.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "game/control/auto_camera.h"
#include "game/core/menu_state.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/ships/ship_state.h"

// After the pointers and the follow point; before all that faces the camera.
static const ComponentClass<V_camera> registered("V_camera", -10);

namespace {

// What is shown takes so many steps toward what is wanted in each frame.
constexpr int SmoothingSteps = 2;

void Follow(float& shown, float wanted, int power) {
  for (int step = 0; step < SmoothingSteps; ++step) V_math::Flow(shown, wanted, power, power + 1, true);
}

// The angle comes back near the middle, however many turns it was away. The middle counts from 360.
void KeepWithin(float& angle, float middle, float reach) {
  middle = WrapDegrees(middle) + 360;
  angle = middle + Clamp(SignedDegrees(angle - middle), -reach, reach);
}

}  // namespace

void V_camera::Fields(FieldList& f) {
  f.Shared("CurCamera", &CurCamera);
  f.Shared("cameraRotationSpeed", &cameraRotationSpeed);
  f.Shared("isDisabledZoom", &isDisabledZoom);
  f.Shared("isDisabledFreeCamera", &isDisabledFreeCamera);
  f.Shared("isDisableFirstPersonMode", &isDisableFirstPersonMode);
  f.Shared("FreeCameraMode", &FreeCameraMode);
  f.Shared("stage", &stage);
  f.Shared("Stereo3D", &Stereo3D);
  f.Shared("Stereo3D_splitVertical", &Stereo3D_splitVertical);
  f.Shared("Stereo3D_eyeDst", &Stereo3D_eyeDst);
  f.Shared("Stereo3D_depth", &Stereo3D_depth);
  f.Content("InitialCamera", &V_camera::InitialCamera);
  f.Content("LockCameraControl", &V_camera::LockCameraControl);

  f.Content("Pan_As_Align_Active", &V_camera::Pan_As_Align_Active);
  f.Content("Pan_As_Align_To_Object", &V_camera::Pan_As_Align_To_Object).Optional();
  f.Content("Pan_align_offset", &V_camera::Pan_align_offset);
  f.Content("Pan_Limit", &V_camera::Pan_Limit);
  f.Content("Pan_Limit_X_min_max", &V_camera::Pan_Limit_X_min_max);
  f.Content("Pan_Limit_Y_min_max", &V_camera::Pan_Limit_Y_min_max);
  f.Content("Pan_Limit_Z_min_max", &V_camera::Pan_Limit_Z_min_max);
  f.Content("Smooth_Camera_Paning", &V_camera::Smooth_Camera_Paning);
  f.Content("SmoothPowerPanMin0", &V_camera::SmoothPowerPanMin0);
  f.Content("Pan_Limit_far", &V_camera::Pan_Limit_far);
  f.Content("Clearance", &V_camera::Clearance);
  f.Content("Pan_By_LMB_or_Finger", &V_camera::Pan_By_LMB_or_Finger);
  f.Content("Pan_By_RMB_or_TwoFingers", &V_camera::Pan_By_RMB_or_TwoFingers);
  f.Content("Pan_By_Moving", &V_camera::Pan_By_Moving);
  f.Content("Pan_2D", &V_camera::Pan_2D);
  f.Content("Pan_Speed", &V_camera::Pan_Speed);
  f.Content("Pan_With_Finger", &V_camera::Pan_With_Finger);
  f.Game("PaningX", &V_camera::PaningX);
  f.Game("PaningY", &V_camera::PaningY);
  f.Game("PaningZ", &V_camera::PaningZ);

  f.Content("Rot_As_Fallow_Active", &V_camera::Rot_As_Fallow_Active);
  f.Content("Rot_As_Fallow_object", &V_camera::Rot_As_Fallow_object).Optional();
  f.Content("Rot_Limited_X", &V_camera::Rot_Limited_X);
  f.Content("Rot_Limit_X_direction", &V_camera::Rot_Limit_X_direction);
  f.Content("Rot_Limit_X_value", &V_camera::Rot_Limit_X_value);
  f.Content("Rot_Limited_Z", &V_camera::Rot_Limited_Z);
  f.Content("Rot_Limit_Z_direction", &V_camera::Rot_Limit_Z_direction);
  f.Content("Rot_Limit_Z_value", &V_camera::Rot_Limit_Z_value);
  f.Content("enableRotXImpact", &V_camera::enableRotXImpact);
  f.Content("impactValue", &V_camera::impactValue);
  f.Content("Smooth_Camera_Rotation", &V_camera::Smooth_Camera_Rotation);
  f.Content("SmoothPowerRotMin0", &V_camera::SmoothPowerRotMin0);
  f.Content("Rot_By_LMB_or_Finger", &V_camera::Rot_By_LMB_or_Finger);
  f.Content("Rot_By_RMB_or_TwoFingers", &V_camera::Rot_By_RMB_or_TwoFingers);
  f.Content("Rot_By_MouseMove_lock_cursor", &V_camera::Rot_By_MouseMove_lock_cursor);
  f.Content("Rot_Speed", &V_camera::Rot_Speed);
  f.Game("Rot_X", &V_camera::Rot_X);
  f.Game("Rot_Z", &V_camera::Rot_Z);
  f.Game("Targ_Rot_X", &V_camera::Targ_Rot_X);
  f.Game("Targ_Rot_Z", &V_camera::Targ_Rot_Z);

  f.Content("Zoom", &V_camera::Zoom);
  f.Content("Zoom_min", &V_camera::Zoom_min);
  f.Content("Zoom_max", &V_camera::Zoom_max);
  f.Content("Zoom_speed", &V_camera::Zoom_speed);
  f.Content("Zoom_By_Doubletap_or_Click", &V_camera::Zoom_By_Doubletap_or_Click);
  f.Game("Zoom_targ", &V_camera::Zoom_targ);

  f.Content("InHand_Mode", &V_camera::InHand_Mode);
  f.Content("InHand_Amplituda", &V_camera::InHand_Amplituda);
  f.Content("RegularCameraShakingPower", &V_camera::RegularCameraShakingPower);
  f.Content("MaximalShakingAccumulation", &V_camera::MaximalShakingAccumulation);
  f.Content("ShakingFalloffSpeed", &V_camera::ShakingFalloffSpeed);
  f.Content("ShakingAmplitude", &V_camera::ShakingAmplitude);
  f.Content("ShakingFrequencyMin", &V_camera::ShakingFrequencyMin);
  f.Content("ShakingFrequencyMax", &V_camera::ShakingFrequencyMax);
  f.Game("CamShk", &V_camera::CamShk);

  f.Operation(
      "ChangeCamera", +[](const std::string& name) { ChangeCamera(name); });
  f.Operation("ToggleFreeCamera", &ToggleFreeCamera);
  f.Operation("ShakeOnce", &ShakeOnce);
  f.Operation("ResetStereo3D", &ResetStereo3D);
}

// ---- its life

// Content places the camera itself: the pan point lies ahead of it.
void V_camera::OnCreated() {
  CameraComponent = Get<Camera>();
  Rot_Limit_X_direction_default = Rot_Limit_X_direction;
  Rot_Limit_X_value_default = Rot_Limit_X_value;
  Zoom_targ = Zoom_beforeFirstPerson = Zoom;
  PanAtOnce(Owner().LocalPosition() + Owner().LocalRotation() * Forward * Zoom);
  Vec3 angles = Owner().LocalEuler();
  Rot_X = Targ_Rot_X = angles.x;
  Rot_Z = Targ_Rot_Z = angles.y;
  Rot_Y = angles.z;

  if (InitialCamera && !CurCamera)
    BecomeCurrent();
  else
    Show(false);
}

// Not sooner: a rig that has had its first run places its camera in the very frame of a switch.
void V_camera::OnFirstRun() { SetEnabled(CurCamera == this); }

void V_camera::OnDestroyed() {
  World::Destroy(CamHolder);
  // The player's ship may be replaced while he looks through one of its cameras.
  if (CurCamera == this && !IsSeaRig()) Auto_camera::LoseCamera();
}

// Every ship comes with a dozen rigs and hardly any is ever used, so none has a holder before it needs one.
void V_camera::MakeHolder() {
  CamHolder = Object::Create(InitialCamera ? "V_camera_holder_INITIAL" : "V_camera_holder", Owner().Parent());
  if (Owner().Parent()) CamHolder->SetSiblingIndex(Owner().SiblingIndex());
  Owner().SetParent(CamHolder, Keep::Local);
  Owner().SetLocalPosition({0, 0, -Zoom_targ});
  Owner().SetLocalRotation({});
  PlaceHolder();
}

bool V_camera::IsSeaRig() const {
  return Auto_camera::singletone && Auto_camera::singletone->MainCamera == this;
}

// ---- a frame

void V_camera::OnLate() {
  if (CurCamera != this || (V_Core::Main_Gameplay && MenuState::UnderMainMenu)) return;
  Sway();
  Tremble();
  Pan();
  Turn();
  ZoomByHand();
  if (IsFree())
    Fly();
  else
    MoveZoom();
  LookOverLand();
  PlaceHolder();
  OffsetCamera();
  StayAbove();
  const float shift = IsSeaRig() && !IsShipOnStage() ? Auto_camera::singletone->shift : 0;
  V_math::Flow(CameraComponent->aside, stage.Center() * 2 - Vec2{1 - shift, 1 + Lowered()}, 2, 3, true);
}

// From above a shore an enemy would stand behind the compass.
float V_camera::Lowered() const {
  constexpr float most = 0.16f, steep = 15;
  return Now::Combat() && IsSeaRig() ? most * Clamp01(overLand / steep) : 0;
}

void V_camera::PlaceHolder() {
  CamHolder->SetLocalPosition({PaningX_targ, PaningY_targ, PaningZ_targ});
  float pitch = Targ_Rot_X + (Auto_camera::FirstPerson ? 0 : overLand - towardSights);
  CamHolder->SetLocalEuler({pitch, Targ_Rot_Z, Rot_Y});
}

// A hill between the eye and the ship would hide her, or be looked out of; one close beside the eye would
// fill half the picture. So would the houses and trees on it. Her hull lies lower than the pan point. Before
// a high shore it comes nearer rather than look down from above, where no enemy would be in the picture.
void V_camera::LookOverLand() {
  if (!IsSeaRig() || Auto_camera::FirstPerson) {
    beforeLand = 0;
    return;
  }
  constexpr int steps = 6, nearest = 4;
  constexpr float steep = 36;
  constexpr float steepest = 75, besideEye = 0.5f, deck = 0.1f, roofs = 0.45f, beach = 0.2f;
  Vec3 point{PaningX_targ, PaningY_targ, PaningZ_targ};
  float whole = Zoom_targ + StandOff, drop = std::max(point.y - deck, 0.0f);
  Quat turn = Quat::Yaw(Targ_Rot_Z);
  float needed = -90, nearer = 0;
  for (int step = 1; step <= steps; ++step) {
    const float before = needed;
    float share = static_cast<float>(step) / steps, away = whole * share;
    for (float aside : {-besideEye, 0.0f, besideEye}) {
      Vec3 place = point + turn * Vec3{aside * share, 0, -away};
      float ground = Ground::HeightAt(place.x, place.z), top = ground + roofs * Clamp01(ground / beach);
      float rise = top + Clearance - point.y + drop * (1 - share);
      needed = std::max(needed, std::atan2(rise, away) * RadToDeg);
    }
    if (step <= nearest || needed < steep) continue;
    needed = before;
    nearer = whole - whole * static_cast<float>(step - 1) / steps;
    break;
  }
  Follow(beforeLand, nearer, SmoothPowerPanMin0);
  Follow(overLand, Clamp(needed - SignedDegrees(Targ_Rot_X) + towardSights, 0, steepest), SmoothPowerPanMin0);
}

// The sea, and the ground.
void V_camera::StayAbove() {
  Ref<Sea> sea = World::First<Sea>();
  if (!sea || (IsSeaRig() && Auto_camera::FirstPerson)) return;
  Vec3 eye = Owner().Position();
  float lacking = std::max(sea->Height(eye.x, eye.z), Ground::HeightAt(eye.x, eye.z)) + Clearance - eye.y;
  if (lacking > 0) CamHolder->SetPosition(CamHolder->Position() + Up * lacking);
}

// ---- the pan point

void V_camera::SetPanPoint(const Vec3& point) {
  PaningX = point.x;
  PaningY = point.y;
  PaningZ = point.z;
}

void V_camera::PanAtOnce(const Vec3& point) {
  PaningX = PaningX_targ = point.x;
  PaningY = PaningY_targ = point.y;
  PaningZ = PaningZ_targ = point.z;
}

Vec3 V_camera::WithinLimits(const Vec3& point) const {
  if (!Pan_Limit) return point;
  constexpr float wide = 0.6f, high = 0.35f;  // what panels leave free, as shares of half the picture
  const float left =
      Lerp(1.0f, Pan_Limit_far, Clamp01((Zoom_targ - Zoom_min) / std::max(Zoom_max - Zoom_min, 0.01f)));
  const float half = Zoom_targ * std::tan(CameraComponent->fieldOfView * DegToRad / 2);
  auto limited = [left](float value, Vec2 ends, float shown, float free) {
    return Clamp(value, std::min(ends.x * left, shown + free), std::max(ends.y * left, shown - free));
  };
  return {limited(point.x, Pan_Limit_X_min_max, Pan_Limit_shows.x, wide * half * CameraComponent->Aspect()),
          limited(point.y, Pan_Limit_Y_min_max, 0, 0),
          limited(point.z, Pan_Limit_Z_min_max, Pan_Limit_shows.z, high * half)};
}

void V_camera::Pan() {
  if (!LockCameraControl) {
    if (Pan_As_Align_Active && Pan_As_Align_To_Object) {
      Vec3 point = Pan_As_Align_To_Object->Position() + Pan_align_offset;
      SetPanPoint(CamHolder->Parent() ? CamHolder->Parent()->ToLocal(point) : point);
    }
    PanByHand();
  }
  SetPanPoint(WithinLimits(PanPoint()));
  if (std::exchange(Skip_Smooth_Camera_Paning_Once, false) || !Smooth_Camera_Paning)
    return PanAtOnce(PanPoint());
  Follow(PaningX_targ, PaningX, SmoothPowerPanMin0);
  Follow(PaningY_targ, PaningY, SmoothPowerPanMin0);
  Follow(PaningZ_targ, PaningZ, SmoothPowerPanMin0);
}

// ---- the angles

void V_camera::Turn() {
  if (Rot_As_Fallow_Active && Rot_As_Fallow_object) TurnToward(Rot_As_Fallow_object->Position());
  if (!LockCameraControl) TurnByHand();
  LimitAngles();
  SmoothAngles();
}

// A smooth rig sweeps round at a pace that the eye can follow.
void V_camera::TurnToward(const Vec3& place) {
  constexpr float degreesPerSecond = 130;
  float most = Smooth_Camera_Rotation ? degreesPerSecond * V_math::UnscaledDeltaTime() : 180;
  // The holder still is where the frame before has left it, which shows close to something that moves.
  Vec3 eye{PaningX_targ, PaningY_targ, PaningZ_targ};
  Ref<Object> parent = CamHolder->Parent();
  Vec3 angles = Quat::LookRotation(place - (parent ? parent->ToWorld(eye) : eye)).ToEuler();
  if (parent) angles.y -= parent->Euler().y;
  Rot_X += Clamp(SignedDegrees(angles.x - Rot_X), -most, most);
  Rot_Z += Clamp(SignedDegrees(angles.y - Rot_Z), -most, most);
}

void V_camera::LimitAngles() {
  if (Rot_Limited_X) {
    float middle = Rot_Limit_X_direction;
    if (enableRotXImpact && FarthestZoom() > Zoom_min && Zoom > 0)
      middle += Clamp01((Zoom - Zoom_min) / (FarthestZoom() - Zoom_min) * 1.25f - 0.25f) * impactValue;
    for (float* pitch : {&Rot_X, &Targ_Rot_X}) KeepWithin(*pitch, middle, Rot_Limit_X_value);
  }
  if (Rot_Limited_Z)
    for (float* yaw : {&Rot_Z, &Targ_Rot_Z}) KeepWithin(*yaw, Rot_Limit_Z_direction, Rot_Limit_Z_value);
  else
    Rot_Z = WrapDegrees(Rot_Z);
}

void V_camera::SmoothAngles() {
  if (!Smooth_Camera_Rotation) {
    Targ_Rot_X = Rot_X;
    Targ_Rot_Z = Rot_Z;
    return;
  }
  int power = SmoothPowerRotMin0;
  if (Rot_Limited_X) Follow(Targ_Rot_X, Rot_X, power);
  if (Rot_Limited_Z) Follow(Targ_Rot_Z, Rot_Z, power);
  for (int step = 0; step < SmoothingSteps; ++step) {
    if (!Rot_Limited_X) V_math::AngularFlow_GRAD(Targ_Rot_X, Rot_X, power, power + 1, true);
    if (!Rot_Limited_Z) V_math::AngularFlow_GRAD(Targ_Rot_Z, Rot_Z, cameraRotationSpeed, true);
  }
}

void V_camera::RestorePitchLimit() {
  Rot_Limit_X_direction = Rot_Limit_X_direction_default;
  Rot_Limit_X_value = Rot_Limit_X_value_default;
}

void V_camera::LookAtTarget(Vec3 target) {
  constexpr float pastOwnMasts = -0.14f;
  LookPast(target, Auto_camera::FirstPerson ? 0 : pastOwnMasts);
}

void V_camera::LookPast(Vec3 target, float aside) {
  if (!CurCamera || !MyShip()) return;
  Vec3 way = target - MyShip()->Owner().Position();
  CurCamera->Rot_X = Auto_camera::FirstPerson ? -2 : 15;
  CurCamera->Rot_Z = (std::atan2(way.x, way.z) + aside) * RadToDeg;
}

// ---- the zoom

// Who watches a tournament wants to see all of it.
float V_camera::FarthestZoom() const { return Zoom_max + (Now::Spectator() && !Now::Map() ? 5.0f : 0.0f); }

void V_camera::MoveZoom() {
  CrossZoomLimits();
  V_math::Limit(Zoom, Zoom_min, FarthestZoom());
  Follow(Zoom_targ, Zoom, SmoothPowerPanMin0);
}

// The free camera stands at its pan point: what would zoom another one carries it along its view.
void V_camera::Fly() {
  SetPanPoint(PanPoint() - CamHolder->LocalRotation() * Forward * std::exchange(Zoom, 0.0f));
  PaningY = std::max(PaningY, Clearance);
}

// ---- what it sees

Vec3 V_math::WorldToScreenPos(const Vec3& world) {
  Vec3 pixel = V_camera::CurCamera->CameraComponent->WorldToScreen(world);
  return {pixel.x / static_cast<float>(Screen::Width()) - 0.5f,
          pixel.y / static_cast<float>(Screen::Height()) - 0.5f, pixel.z};
}
