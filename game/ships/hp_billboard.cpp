#include "game/ships/hp_billboard.h"

#include "engine/scene/fields.h"
#include "game/control/v_camera.h"

static const ComponentClass<HP_billboard> registered("HP_billboard");

void HP_billboard::Fields(FieldList& f) { f.Content("Vert", &HP_billboard::Vert); }

void HP_billboard::OnFrame() {
  if (V_camera::CurCamera) Owner().SetEuler({Vert ? 0.0f : 90, V_camera::CurCamera->Owner().Euler().y, 0});
}
