#include <algorithm>
#include <utility>

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/in_game_events.h"
#include "game/events/events.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_here.h"
#include "game/ui/alert.h"

// On the way to the equipment screen: marks it while the hold has something better than what the ship uses,
// in a town that refits her.
class BetterAboard : public Component {
 public:
  Ref<Alert> HasBetter;

  static void Fields(FieldList& f) { f.Content("HasBetter", &BetterAboard::HasBetter); }

  void OnCreated() override {
    InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&BetterAboard::OnItems>(this));
  }
  void OnDestroyed() override {
    InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged, Hears<&BetterAboard::OnItems>(this));
  }
  void OnEnabled() override { isOutdated = true; }
  void OnLate() override {
    if (!std::exchange(isOutdated, false)) return;
    auto isBetter = [](const GoodsEntry& entry) {
      return entry.goods->IsEquip() && Fitting::PlaceToBetter(*entry.goods);
    };
    HasBetter->Owner().SetActive(Events::InTown_serv_reconfig &&
                                 std::ranges::any_of(GoodsAt(GoodsPlace::Hold), isBetter));
  }

 private:
  void OnItems(InGameEventValue) { isOutdated = true; }

  bool isOutdated = false;
};

static const ComponentClass<BetterAboard> registered("BetterAboard");
