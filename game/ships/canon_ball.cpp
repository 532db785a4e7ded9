#include "game/ships/canon_ball.h"

#include "engine/scene/fields.h"
#include "engine/scene/template.h"

static const ComponentClass<CanonBall> registered("CanonBall");

void CanonBall::Fields(FieldList& f) {
  f.Content("HitFX_layer1", &CanonBall::HitFX_layer1).Optional();
  f.Content("HitFX_layer2", &CanonBall::HitFX_layer2).Optional();
  f.Content("HitFX_layer3", &CanonBall::HitFX_layer3).Optional();
}
