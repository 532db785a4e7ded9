/*
 * Fades a highlight in whenever its object is switched on and then, if autohide is set, out again
 * until it switches itself off.
 */
#include "game/world/map_hl_autohide.h"

#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"

static const ComponentClass<Map_HL_autohide> registered("Map_HL_autohide");

void Map_HL_autohide::Fields(FieldList& f) {
  f.Content("my", &Map_HL_autohide::my);
  f.Game("toEnable", &Map_HL_autohide::toEnable);
  f.Game("autohide", &Map_HL_autohide::autohide);
}

void Map_HL_autohide::SetEnable(bool hidesByItself) {
  // Holds until the object is switched off, when OnDisabled sets it to true again for the next
  // showing.
  autohide = hidesByItself;
  Owner().SetActive(true);
}

void Map_HL_autohide::OnEnabled() {
  toEnable = true;
  my->color.a = 0;
}

void Map_HL_autohide::OnFrame() {
  constexpr float in = 0.85f, out = 0.2f;  // in a second
  if (toEnable) {
    V_math::Fade(my->color.a, 1, in, false);
    toEnable = my->color.a < 1;
  } else if (autohide) {
    V_math::Fade(my->color.a, 0, out, false);
    if (my->color.a <= 0) Owner().SetActive(false);
  }
}
