#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "engine/scene/type.h"

// Keeps words that stand in the world turned to the player.
class Signboard : public Component {
 public:
  void OnLate() override {
    if (Ref<Camera> eye = Camera::Main()) Owner().SetRotation(eye->Owner().Rotation());
  }
};

// After the cameras have moved.
static const ComponentClass<Signboard> registered("Signboard", 500);
