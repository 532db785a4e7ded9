#include "game/control/auto_camera.h"

#include "engine/scene/fields.h"
#include "game/control/v_camera.h"

static const ComponentClass<Auto_camera> registered("Auto_camera");

void Auto_camera::Fields(FieldList& f) {
  f.Shared("Rakurs", &Rakurs);
  f.Shared("FirstPerson", &FirstPerson);
  f.Content("MainCamera", &Auto_camera::MainCamera);
}
