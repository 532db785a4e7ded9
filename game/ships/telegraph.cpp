#include "game/ships/telegraph.h"

#include "engine/scene/fields.h"

static const ComponentClass<Telegraph> registered("Telegraph");

void Telegraph::Fields(FieldList& f) {
  f.Content("Linear", &Telegraph::Linear);
  f.Content("Cone", &Telegraph::Cone);
  f.Content("Radius", &Telegraph::Radius);
  f.Content("WideGrad", &Telegraph::WideGrad);
}
