#include "game/ships/glance.h"

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"

bool Glance::IsDue(const Object& thing) {
  constexpr float near = 10, far = 30;
  wait -= Time::Frame();
  if (wait > 0) return false;
  // Through the spyglass all is near.
  if (!V_camera::CurCamera || NewControlling::zoom) return true;
  float distance = (thing.Position() - V_camera::CurCamera->Owner().Position()).Length();
  wait = LongestWait * Clamp01((distance - near) / (far - near));
  return true;
}
