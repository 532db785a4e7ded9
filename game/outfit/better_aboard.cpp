#include <algorithm>

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/goods_watch.h"
#include "game/events/events.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_here.h"
#include "game/ui/alert.h"

// On the way to the equipment screen: marks it while the hold has something better than what the ship uses,
// in a town that refits her.
class BetterAboard : public GoodsWatch {
 public:
  Ref<Alert> HasBetter;

  static void Fields(FieldList& f) { f.Content("HasBetter", &BetterAboard::HasBetter); }

 private:
  void Look() override {
    auto isBetter = [](const GoodsEntry& entry) {
      return entry.goods->IsEquip() && Fitting::PlaceToBetter(*entry.goods);
    };
    HasBetter->Owner().SetActive(Events::InTown_serv_reconfig &&
                                 std::ranges::any_of(GoodsAt(GoodsPlace::Hold), isBetter));
  }
};

static const ComponentClass<BetterAboard> registered("BetterAboard");
