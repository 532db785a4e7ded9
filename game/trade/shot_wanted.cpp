#include <algorithm>

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/goods_watch.h"
#include "game/events/events.h"
#include "game/outfit/goods_here.h"
#include "game/ships/readiness.h"

// On the ways to a market: marks them while the ship has too little shot for a fight, and the town sells
// some.
class ShotWanted : public GoodsWatch {
 public:
  Ref<Object> CallsForShot;

  static void Fields(FieldList& f) { f.Content("CallsForShot", &ShotWanted::CallsForShot); }

 private:
  void Look() override {
    auto isShot = [](const GoodsEntry& entry) { return entry.goods->_Type == Tovar::SlotType::Canonballs; };
    CallsForShot->SetActive(Events::InTown_serv_market && Readiness::IsShortOfShot() &&
                            std::ranges::any_of(GoodsAt(GoodsPlace::Market), isShot));
  }
};

static const ComponentClass<ShotWanted> registered("ShotWanted");
