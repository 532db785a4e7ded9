#include "game/control/v_input.h"

#include "engine/scene/fields.h"

static const ComponentClass<V_input> registered("V_input");

void V_input::Fields(FieldList& f) {
  f.Shared("Down", &Down);
  f.Shared("Downed", &Downed);
  f.Shared("MouseMoveCam_ON", &MouseMoveCam_ON);
}
