#include "engine/scene/type.h"
#include "game/control/new_controlling.h"

// Stands on the HUD of a fight, and so hears when one begins and ends. The music, the saves and the mending
// of the crew that go with that will live here.
class AccumDmgRefresh : public Component {
 public:
  void OnEnabled() override {
    if (NewControlling::singletone) NewControlling::singletone->RefreshCamPanel();
  }
  void OnDisabled() override {
    if (NewControlling::singletone) NewControlling::singletone->HideCamPanel();
  }
};

static const ComponentClass<AccumDmgRefresh> registered("AccumDmgRefresh");
