/*
 * Spaces out updates by the distance to the camera.
 */
#include "game/ships/glance.h"

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "game/core/now.h"

bool Glance::IsDue(const Object& thing) {
  constexpr float near = 10, far = 30;
  wait -= Time::Frame();
  if (wait > 0) return false;
  // Through the spyglass all is near.
  Ref<Camera> eye = Camera::Main();
  // The wait is not renewed here, so the next frame is due as well.
  if (!eye || Now::Zoom()) return true;
  float distance = (thing.Position() - eye->Owner().Position()).Length();
  // At 20 units, half way between the limits, the wait is 0.2 seconds.
  wait = LongestWait * Clamp01((distance - near) / (far - near));
  return true;
}
