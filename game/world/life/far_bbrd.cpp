#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "engine/scene/type.h"

// Turns something flat and far away along the player's view, and keeps it upright.
class FarBBrd : public Component {
 public:
  void OnFrame() override {
    if (Ref<Camera> eye = Camera::Main()) Owner().SetRotation(Quat::Yaw(eye->Owner().Euler().y));
  }
};

static const ComponentClass<FarBBrd> registered("FarBBrd");
