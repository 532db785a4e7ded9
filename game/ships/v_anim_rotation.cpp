/*
 * Turns an object by three angles of its own, each driven by a speed that fades to zero. Every
 * frame moves the angles on first and then writes all three, so a local rotation set elsewhere is
 * overwritten.
 */
#include "game/ships/v_anim_rotation.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"

static const ComponentClass<V_AnimRotation> registered("V_AnimRotation");

void V_AnimRotation::Fields(FieldList& f) {
  f.Content("SpeedX", &V_AnimRotation::SpeedX);
  f.Content("SpeedY", &V_AnimRotation::SpeedY);
  f.Content("SpeedZ", &V_AnimRotation::SpeedZ);
  f.Content("RotX", &V_AnimRotation::RotX);
  f.Content("RotY", &V_AnimRotation::RotY);
  f.Content("RotZ", &V_AnimRotation::RotZ);
  f.Content("Decr_Speed_RotX", &V_AnimRotation::Decr_Speed_RotX);
  f.Content("Decr_Speed_RotY", &V_AnimRotation::Decr_Speed_RotY);
  f.Content("Decr_Speed_RotZ", &V_AnimRotation::Decr_Speed_RotZ);
  f.Content("useUnscaledTime", &V_AnimRotation::useUnscaledTime);
}

void V_AnimRotation::OnFrame() {
  float seconds = useUnscaledTime ? V_math::UnscaledDeltaTime() : Time::Frame();
  auto turn = [seconds](float& angle, float& speed, float loss) {
    angle += speed * seconds;
    // Floor brings the angle back under 360 whichever way it turns: 370 becomes 10, and -30
    // becomes 330, as floor(-30 / 360) is -1.
    angle -= 360 * std::floor(angle / 360);
    V_math::Fade(speed, 0, loss, false);
  };
  turn(RotX, SpeedX, Decr_Speed_RotX);
  turn(RotY, SpeedY, Decr_Speed_RotY);
  turn(RotZ, SpeedZ, Decr_Speed_RotZ);
  Owner().SetLocalEuler({RotX, RotY, RotZ});
}
