#include "engine/physics/ground.h"
#include "engine/scene/object.h"
#include "game/onfoot/landing_ground.h"

// Before a landing the sea shines green and breaks, too.
class LandingShallows : public Component {
 public:
  void OnFirstRun() override {
    constexpr float reach = 7;
    Ground::LayShallows(Owner(), reach, HeightAt);
  }

 private:
  // Nobody sees the ground of the gorge, which the land has not far below the water.
  static float HeightAt(Vec2 place) {
    float height = LandingGround::LandAt(place);
    return height < 0 ? height * Lerp(1.0f, 6.0f, SmoothStep(1, 2, place.y)) : height;
  }
};

static const ComponentClass<LandingShallows> registered("LandingShallows");
