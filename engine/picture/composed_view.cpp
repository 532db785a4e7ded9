/*
 * Raises the camera's vertical field of view on screens narrower than 16:9, starting each frame
 * from the angle kept in OnCreated, so that the change never adds up.
 */
#include "engine/picture/composed_view.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/camera.h"
#include "engine/scene/object.h"

static const ComponentClass<ComposedView> registered("ComposedView");

void ComposedView::OnCreated() { usual = Get<Camera>()->fieldOfView; }

void ComposedView::OnLate() {
  constexpr float composedFor = 16.0f / 9;
  Camera& camera = *Get<Camera>();
  // At 4:3 this is 1.33; at 16:9 and wider it stays 1 and the usual angle holds.
  float higher = std::max(composedFor / camera.Aspect(), 1.0f);
  camera.fieldOfView = 2 * std::atan(std::tan(usual * DegToRad / 2) * higher) * RadToDeg;
}
