#include "engine/physics/ground.h"
#include "engine/scene/object.h"
#include "game/onfoot/landing_ground.h"

// Before a landing the sea shines green and breaks, too.
class LandingShallows : public Component {
 public:
  void OnFirstRun() override {
    constexpr float reach = 7;
    Ground::LayShallows(Owner(), reach, LandingGround::LandAt);
  }
};

static const ComponentClass<LandingShallows> registered("LandingShallows");
