#pragma once

#include <string_view>

#include "engine/scene/component.h"

class Camera;

// The rig of a camera; one of them is the player's eye at any time. Orbit, zoom, shake, the view from the
// deck and the switching of pictures will live here. For now the rigs only know which of them is the current
// one.
class V_camera : public Component {
 public:
  static inline Ref<V_camera> CurCamera;
  // A picture for each eye.
  static inline bool Stereo3D = false, Stereo3D_splitVertical = false;
  static inline float Stereo3D_eyeDst = 0.001f, Stereo3D_depth = 0.1f;

  Ref<Camera> CameraComponent;
  bool InitialCamera = false;  // the current one when the scene begins

  bool Rot_By_MouseMove = false, Rot_By_MouseMove_lock_cursor = false;
  bool Rot_By_LMB_or_Finger = false, Rot_By_RMB_or_TwoFingers = false;

  // What it circles around, and how far away: as wanted, and as shown.
  Ref<Object> Pan_As_Align_To_Object;
  float Zoom = 0, Zoom_targ = 0;
  float Rot_Y = 0, Targ_Rot_Y = 0;                          // roll
  float TARGposOfsX = 0, TARGposOfsY = 0, TARGposOfsZ = 0;  // where the sway of the hand leads
  float randXkeep = 0, randYkeep = 0, randZkeep = 0;        // how fast the shake drifts
  float XrotOfs = 0, YrotOfs = 0, ZrotOfs = 0;              // and how far it has come

  // A name that no rig has changes nothing.
  static void ChangeCamera(std::string_view CameraName);
  // Adds to the shake, or raises it to this much.
  static void ShakeOnce(float /*power*/) {}
  static void ShakeRegular(float /*power*/) {}

  void Exit_firstPerson() {}
  void ResetStereo3D() {}
  void Set3Dsettings() {}

  static void Fields(FieldList& f);
  void OnCreated() override;
};
