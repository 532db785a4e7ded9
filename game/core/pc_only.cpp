#include "engine/scene/world.h"

// Marks what belongs to a layout for mouse and keyboard. Ours is that of the phone, so its object goes.
class PC_Only : public Component {
 public:
  void OnCreated() override { World::Destroy(Ref<Object>(Owner())); }
};

static const ComponentClass<PC_Only> registered("PC_Only");
