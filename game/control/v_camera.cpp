#include "game/control/v_camera.h"

#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<V_camera> registered("V_camera");

void V_camera::Fields(FieldList& f) {
  f.Shared("CurCamera", &CurCamera);
  f.Shared("Stereo3D", &Stereo3D);
  f.Shared("Stereo3D_splitVertical", &Stereo3D_splitVertical);
  f.Shared("Stereo3D_eyeDst", &Stereo3D_eyeDst);
  f.Shared("Stereo3D_depth", &Stereo3D_depth);
  f.Content("InitialCamera", &V_camera::InitialCamera);
}

void V_camera::OnCreated() {
  CameraComponent = Get<Camera>();
  if (InitialCamera) CurCamera = this;
}

void V_camera::ChangeCamera(std::string_view CameraName) {
  for (V_camera& rig : World::All<V_camera>())
    if (rig.Owner().Name() == CameraName) CurCamera = rig;
}
