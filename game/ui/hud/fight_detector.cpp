#include "engine/scene/type.h"
#include "game/world/new_global_map.h"

// On what is shown in a fight: nobody goes shopping then.
class FightDetector : public Component {
 public:
  void OnEnabled() override { NewGlobalMap::HideOffers(); }
};

static const ComponentClass<FightDetector> registered("FightDetector");
