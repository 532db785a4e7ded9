/*
 * Gives its object the main camera's yaw each frame, pitched by 0 or 90 degrees; without a camera
 * nothing turns.
 */
#include "game/ships/hp_billboard.h"

#include "engine/picture/camera.h"
#include "engine/scene/fields.h"

static const ComponentClass<HP_billboard> registered("HP_billboard");

void HP_billboard::Fields(FieldList& f) { f.Content("Vert", &HP_billboard::Vert); }

void HP_billboard::OnFrame() {
  if (Ref<Camera> eye = Camera::Main()) Owner().SetEuler({Vert ? 0.0f : 90, eye->Owner().Euler().y, 0});
}
