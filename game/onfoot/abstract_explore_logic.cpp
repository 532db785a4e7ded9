/*
 * Gives errands ashore their default first pose, and names the five settings that come with their
 * content: the land, the two rests and which weapons are allowed.
 */
#include "game/onfoot/abstract_explore_logic.h"

#include "engine/scene/fields.h"
#include "game/onfoot/landing_ground.h"

static const ComponentClass<AbstractExploreLogic> registered("AbstractExploreLogic");

// Out of his boat. He looks past the camp, toward the gate.
Pose AbstractExploreLogic::FirstStep() const {
  constexpr float x = 0.209f, z = 0.9085f, towardGate = -16;
  return {LandingGround::On({x, z}), Quat::Yaw(towardGate)};
}

// The boat, escaper, is not listed: it is no setting of the template.
void AbstractExploreLogic::Fields(FieldList& f) {
  f.Content("scene", &AbstractExploreLogic::scene);
  f.Content("rest", &AbstractExploreLogic::rest);
  f.Content("restAfterFall", &AbstractExploreLogic::restAfterFall);
  f.Content("canUseCannons", &AbstractExploreLogic::canUseCannons);
  f.Content("canUsePistol", &AbstractExploreLogic::canUsePistol);
}
