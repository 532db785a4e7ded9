// Among friends each captain has his own chests of what they have beaten together, and is told so.

#include "engine/interface/graphic.h"
#include "engine/scene/component.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"

namespace {

class OwnLoot : public Component {
 public:
  void OnEnabled() override {
    V_Localization::ChangeLocaHolder(*Get<Label>(), Whereabouts::InRoom() ? "loot_take_own" : "loot_take");
  }
};

const ComponentClass<OwnLoot> registered("OwnLoot");

}  // namespace
