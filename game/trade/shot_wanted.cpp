#include <algorithm>
#include <utility>

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/in_game_events.h"
#include "game/events/events.h"
#include "game/outfit/goods_here.h"
#include "game/ships/readiness.h"

// On the ways to a market: marks them while the ship has too little shot for a fight, and the town sells
// some.
class ShotWanted : public Component {
 public:
  Ref<Object> CallsForShot;

  static void Fields(FieldList& f) { f.Content("CallsForShot", &ShotWanted::CallsForShot); }

  void OnCreated() override {
    InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&ShotWanted::OnItems>(this));
  }
  void OnDestroyed() override {
    InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged, Hears<&ShotWanted::OnItems>(this));
  }
  void OnEnabled() override { isOutdated = true; }
  void OnLate() override {
    if (!std::exchange(isOutdated, false)) return;
    auto isShot = [](const GoodsEntry& entry) { return entry.goods->_Type == Tovar::SlotType::Canonballs; };
    CallsForShot->SetActive(Events::InTown_serv_market && Readiness::IsShortOfShot() &&
                            std::ranges::any_of(GoodsAt(GoodsPlace::Market), isShot));
  }

 private:
  void OnItems(InGameEventValue) { isOutdated = true; }

  bool isOutdated = false;
};

static const ComponentClass<ShotWanted> registered("ShotWanted");
