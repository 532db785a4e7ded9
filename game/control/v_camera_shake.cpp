// The sway of a camera in the hand, and the shake of hits.

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/control/v_camera.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/ships/shaking.h"

namespace {

// Each degree of shake moves the camera by so much.
constexpr float ShiftOfShake = 0.01f;

float Around(float reach) { return Chance::show.Range(-reach, reach); }

}  // namespace

void Shaking::ShakeOnce(float power) {
  if (V_camera::CurCamera) V_camera::CurCamera->CamShk += power;
}

void Shaking::ShakeRegular(float power) {
  if (V_camera::CurCamera) V_camera::CurCamera->CamShk = std::max(V_camera::CurCamera->CamShk, power);
}

void V_camera::Sway() {
  if (!InHand_Mode || Whereabouts::OnFoot()) return;
  CalcValue -= Time::Frame();
  if (CalcValue < 0) {
    CalcValue = Chance::show.Range(0.2f, 0.7f);
    for (float* goal : {&TARGposOfsX, &TARGposOfsY, &TARGposOfsZ}) *goal = Around(InHand_Amplituda);
  }
  V_math::Flow(posOfsX, TARGposOfsX, 99, 100, false);
  V_math::Flow(posOfsY, TARGposOfsY, 99, 100, false);
  V_math::Flow(posOfsZ, TARGposOfsZ, 99, 100, false);
}

void V_camera::Tremble() {
  CamShk = std::min(CamShk, MaximalShakingAccumulation);
  if (float level = std::max(CamShk, RegularCameraShakingPower); level > 0) {
    float seconds = Time::Frame();
    V_math::Fade(CamShk, 0, ShakingFalloffSpeed, false);
    CamShkCnt -= 8 * seconds;
    if (CamShkCnt < 0) {
      CamShkCnt = Chance::show.Range(ShakingFrequencyMin, ShakingFrequencyMax);
      for (float* drift : {&randYkeep, &randXkeep, &randZkeep})
        *drift = level * Around(ShakingAmplitude) * 0.3f;
    }
    XrotOfs += randXkeep * seconds;
    YrotOfs += randYkeep * seconds;
    ZrotOfs += randZkeep * seconds;
  }
  for (float* offset : {&XrotOfs, &YrotOfs, &ZrotOfs}) V_math::Flow(*offset, 0, 4, 5, false);
}

// What the last frame added is taken back first, so whoever clears the offsets leaves no crooked camera.
void V_camera::OffsetCamera() {
  if (IsFree()) return;
  // The captain on foot carries his eye with him, which only tilts. Who watches a fight stands off.
  if (!Whereabouts::OnFoot() || StandOff != 0) {
    Vec2 shift = -Vec2{posOfsX, posOfsY} - Vec2{YrotOfs, XrotOfs} * ShiftOfShake;
    Vec3 place = Owner().LocalPosition();
    Owner().SetLocalPosition({place.x + shift.x - shifted.x, place.y + shift.y - shifted.y,
                              posOfsZ + beforeLand - Zoom_targ - StandOff});
    shifted = shift;
  }

  Vec3 tilt = -Vec3{XrotOfs, YrotOfs, ZrotOfs};
  constexpr float unseen = 1e-3f;  // less would only heap up rounding errors
  if ((tilt - tilted).Length() < unseen) return;
  Owner().SetLocalRotation(
      (Owner().LocalRotation() * Quat::FromEuler(tilted).Inverse() * Quat::FromEuler(tilt)).Normalized());
  tilted = tilt;
}

// Back on its holder, at rest.
void V_camera::Steady() {
  TARGposOfsX = TARGposOfsY = TARGposOfsZ = posOfsX = posOfsY = posOfsZ = 0;
  randXkeep = randYkeep = randZkeep = XrotOfs = YrotOfs = ZrotOfs = 0;
  Owner().SetLocalPosition({});
  shifted = {};
}
