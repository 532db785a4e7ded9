#include "engine/scene/object.h"
#include "engine/scene/type.h"
#include "game/control/v_camera.h"

// Turns something flat and far away along the player's view, and keeps it upright.
class FarBBrd : public Component {
 public:
  void OnFrame() override {
    if (V_camera::CurCamera) Owner().SetRotation(Quat::Yaw(V_camera::CurCamera->Owner().Euler().y));
  }
};

static const ComponentClass<FarBBrd> registered("FarBBrd");
