#pragma once

#include <optional>
#include <string_view>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/locks.h"
#include "game/ships/shaking.h"

class Camera;
class Ship;

// The rig of a camera; one of them is the player's eye at any time. It puts its camera on a holder that
// stands at the pan point and carries pitch, yaw and roll; the camera hangs behind it, as far as the zoom
// says. Anybody may write what is wanted: late in each frame the current rig adds what the player's hands do,
// keeps its limits, and lets what is shown follow.
//
// Angles are in degrees. X is the pitch, Z the yaw and Y the roll. What has "targ" in its name is shown.
class V_camera : public Component, public Shaking {
 public:
  static constexpr std::string_view SeaCamera = "V_Camera_Main", SpyglassCamera = "V_Camera_Zoom",
                                    MapCamera = "V_Camera_Map", CameraOnFoot = "CameraEXPLORE";
  static constexpr float DEFAULT_ROTATION_SPEED = 10;

  static inline Ref<V_camera> CurCamera;
  static inline float cameraRotationSpeed = DEFAULT_ROTATION_SPEED;  // of a yaw without limits
  // What lessons lock.
  static inline bool& isDisabledZoom = locks.isDisabledZoom;
  static inline bool& isDisabledFreeCamera = locks.isDisabledFreeCamera;
  static inline bool& isDisableFirstPersonMode = locks.isDisableFirstPersonMode;

  Ref<Camera> CameraComponent;
  Ref<Object> CamHolder;       // made when the rig becomes the current one for the first time
  bool InitialCamera = false;  // the current one when the scene begins

  // ---- where it stands (v_camera.cpp)

  float PaningX = 0, PaningY = 0, PaningZ = 0;  // within the holder's parent
  float PaningX_targ = 0, PaningY_targ = 0, PaningZ_targ = 0;
  bool Pan_As_Align_Active = true;
  Ref<Object> Pan_As_Align_To_Object;  // the pan point is its place, and the offset
  Vec3 Pan_align_offset;
  bool Pan_Limit = false;
  Vec2 Pan_Limit_X_min_max, Pan_Limit_Y_min_max, Pan_Limit_Z_min_max;
  float Pan_Limit_far = 1;  // so much of the way is left when it hangs as far behind as it can
  Vec3 Pan_Limit_shows;     // but enough to see this place beside the panels at the screen's edge
  bool Smooth_Camera_Paning = false, Skip_Smooth_Camera_Paning_Once = false;
  int SmoothPowerPanMin0 = 1;  // the higher, the lazier; of the zoom too
  float Clearance = 0.04f;     // the camera stays so high above the waves

  Vec3 PanPoint() const { return {PaningX, PaningY, PaningZ}; }
  void SetPanPoint(const Vec3& point);
  // Wanted and shown at once.
  void PanAtOnce(const Vec3& point);
  // Where it looks instead of at a place beyond its limits.
  Vec3 WithinLimits(const Vec3& point) const;

  // ---- where it looks

  float Rot_X = 0, Rot_Z = 0, Rot_Y = 0;
  float Targ_Rot_X = 0, Targ_Rot_Z = 0, Targ_Rot_Y = 0;  // a smoothed free yaw settles a whole turn higher
  float overLand = 0;      // degrees by which it looks down more where land rises behind the pan point
  float towardSights = 0;  // and up to what stands high ahead
  bool Rot_As_Fallow_Active = true;
  Ref<Object> Rot_As_Fallow_object;  // the camera looks at this
  // An angle stays within `value` of `direction`.
  bool Rot_Limited_X = false, Rot_Limited_Z = false;
  float Rot_Limit_X_direction = 0, Rot_Limit_X_value = 0;
  float Rot_Limit_Z_direction = 0, Rot_Limit_Z_value = 0;
  bool enableRotXImpact = false;  // from far away it looks down more, by up to so much:
  float impactValue = 3;
  bool Smooth_Camera_Rotation = false;
  int SmoothPowerRotMin0 = 1;

  // Turns the current rig to look past the player's ship at a place.
  static void LookAtTarget(Vec3 target);
  // So many radians beside it.
  static void LookPast(Vec3 target, float aside);

  // ---- how far behind it hangs

  float Zoom = 0, Zoom_targ = 0;
  float Zoom_min = 0, Zoom_max = 10;
  float StandOff = 0;    // on top of the zoom: room for a tall ship
  float beforeLand = 0;  // how much nearer it hangs where land rises behind it

  // ---- the player's hands (v_camera_hands.cpp). Keys and pad turn what a finger turns, and zoom what the
  // wheel zooms.

  bool LockCameraControl = false;
  bool Pan_By_LMB_or_Finger = false, Pan_By_RMB_or_TwoFingers = false, Pan_By_Moving = false;
  bool Pan_2D = false;           // across the picture instead of over the sea
  float Pan_Speed = 15;          // for a drag over the whole screen, or
  bool Pan_With_Finger = false;  // what a finger has touched stays below it
  bool Rot_By_LMB_or_Finger = false, Rot_By_RMB_or_TwoFingers = false;
  bool Rot_By_MouseMove = false, Rot_By_MouseMove_lock_cursor = false;
  float Rot_Speed = 200;                    // for a drag over the whole screen
  bool Zoom_By_Doubletap_or_Click = false;  // to the farther limit
  float Zoom_speed = 2;

  // ---- sway and shake (v_camera_shake.cpp)

  bool InHand_Mode = false;  // the camera sways as if somebody held it
  float InHand_Amplituda = 0.25f;
  float TARGposOfsX = 0, TARGposOfsY = 0, TARGposOfsZ = 0;  // where the sway leads
  float posOfsX = 0, posOfsY = 0, posOfsZ = 0;              // and how far it has come

  float RegularCameraShakingPower = 0;  // never fades
  float MaximalShakingAccumulation = 80, ShakingFalloffSpeed = 50;
  float ShakingAmplitude = 5;
  float ShakingFrequencyMin = 0.025f, ShakingFrequencyMax = 0.3f;
  float randXkeep = 0, randYkeep = 0, randZkeep = 0;  // how fast the shake drifts
  float XrotOfs = 0, YrotOfs = 0, ZrotOfs = 0;        // and how far it has come

  float CamShk = 0;  // how strongly it shakes

  // ---- the view from the deck, and of a ship for sale (v_camera_deck.cpp)

  Ref<Ship> previewShip;
  // The part of the picture that panels leave to the ship, as a share of it. Unless that is the whole
  // picture, the sea's rig stands as far off as it takes to see her whole there.
  static inline Rect stage{{0, 0}, {1, 1}};
  static bool IsShipOnStage() { return stage.size != Vec2{1, 1}; }

  // The deck view is a state of the sea's rig, whichever rig is told.
  void Enter_firstPerson();
  void Exit_firstPerson();
  void SaveZoomBeforeFirstPerson(float val) { Zoom_beforeFirstPerson = val; }
  // The one on whose deck the player would stand.
  Ref<Ship> DeckShip() const;

  // ---- switching (v_camera_switch.cpp)

  static inline bool FreeCameraMode = false;  // the free camera is the current one

  // A name that no rig has is logged, and changes nothing.
  static void ChangeCamera(std::string_view CameraName);
  // Such a camera begins with the same pose every time.
  static void ChangeCamera(Ref<Camera> CameraLink);
  static void ToggleFreeCamera();

  // ---- a picture for each eye (v_camera_stereo.cpp)

  static inline bool Stereo3D = false;
  static inline bool Stereo3D_splitVertical = false;  // one above the other instead of side by side
  // How far each eye is from the middle, and by how much it looks inward.
  static inline float Stereo3D_eyeDst = 0.001f, Stereo3D_depth = 0.1f;

  // Shows them, or a single picture, as Stereo3D says.
  static void ResetStereo3D();
  // Places the eyes.
  static void Set3Dsettings();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnLate() override;
  void OnDestroyed() override;

 private:
  struct FirstPose {
    Quat rotation;  // of the camera on its holder
    float pitch = 0, yaw = 0;
  };

  bool IsFree() const { return FreeCameraMode && CurCamera == this; }
  bool IsSeaRig() const;
  void MakeHolder();
  void PlaceHolder();
  void Pan();
  void Turn();
  void TurnToward(const Vec3& place);
  void LimitAngles();
  void SmoothAngles();
  void MoveZoom();
  float FarthestZoom() const;
  void Fly();
  void LookOverLand();
  float Lowered() const;  // how far the picture is shifted, of half its height
  void StayAbove();
  void RestorePitchLimit();

  void PanByHand();
  void PanBy(Vec2 way);
  Vec2 WayUnderFinger(Vec2 way) const;
  void TurnByHand();
  void TurnBy(Vec2 way);
  void ZoomByHand();

  void Sway();
  void Tremble();
  void OffsetCamera();
  void Steady();

  void CrossZoomLimits();

  void BecomeCurrent();
  void Show(bool on);
  void TakeFirstPose();
  void FreeFrom(const Pose& view);

  float Rot_Limit_X_direction_default = 0, Rot_Limit_X_value_default = 0;
  float Zoom_beforeFirstPerson = 0;
  float CalcValue = 0;  // until the sway leads somewhere else
  float CamShkCnt = 0;  // until the shake drifts another way
  // What sway and shake have added to the camera's pose, on top of what others have given it.
  Vec2 shifted;
  Vec3 tilted;
  std::optional<FirstPose> firstPose;
};
