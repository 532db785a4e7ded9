#include "game/onfoot/abstract_explore_logic.h"

#include "engine/scene/fields.h"

static const ComponentClass<AbstractExploreLogic> registered("AbstractExploreLogic");

void AbstractExploreLogic::Fields(FieldList& f) {
  f.Content("scene", &AbstractExploreLogic::scene);
  f.Content("rest", &AbstractExploreLogic::rest);
  f.Content("canUseCannons", &AbstractExploreLogic::canUseCannons);
  f.Content("canUsePistol", &AbstractExploreLogic::canUsePistol);
}
