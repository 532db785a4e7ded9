#include "engine/scene/object.h"
#include "engine/scene/type.h"
#include "engine/scene/world.h"
#include "game/ships/ship_state.h"

// Switches its object's first child on when the player's ship comes near, once.
class PlayFromDst : public Component {
 public:
  void OnFrame() override {
    constexpr float near = 26;  // squared
    if (!MyShip()) return;
    if ((MyShip()->Owner().Position() - Owner().Position()).LengthSquared() >= near) return;
    Owner().Child(0)->SetActive(true);
    World::Destroy(Ref<Component>(this));
  }
};

static const ComponentClass<PlayFromDst> registered("PlayFromDst");
