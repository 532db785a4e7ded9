#include <algorithm>

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/goods_watch.h"
#include "game/events/events.h"
#include "game/outfit/goods_here.h"
#include "game/ships/readiness.h"

// On the ways to a market: marks them while the ship has too little shot for a fight, and the town sells
// some; else while it sells what a task still asks for, as the chart has led him here for that.
class ShotWanted : public GoodsWatch {
 public:
  Ref<Object> CallsForShot, CallsForTask;

  static void Fields(FieldList& f) {
    f.Content("CallsForShot", &ShotWanted::CallsForShot);
    f.Content("CallsForTask", &ShotWanted::CallsForTask);
  }

 private:
  void Look() override {
    auto isShot = [](const GoodsEntry& entry) { return entry.goods->_Type == Tovar::SlotType::Canonballs; };
    auto isSold = [](auto isMeant) {
      return Events::InTown_serv_market && std::ranges::any_of(GoodsAt(GoodsPlace::Market), isMeant);
    };
    const bool callsForShot = Readiness::IsShortOfShot() && isSold(isShot);
    CallsForShot->SetActive(callsForShot);
    CallsForTask->SetActive(!callsForShot && isSold(&GoodsEntry::isAsked));
  }
};

static const ComponentClass<ShotWanted> registered("ShotWanted");
