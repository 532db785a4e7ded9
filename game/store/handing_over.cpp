// What was bought becomes the captain's.

#include <algorithm>
#include <utility>

#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/save/saves_manager.h"
#include "game/store/purchaser.h"
#include "game/store/test_store.h"
#include "game/ui/goods_pictures.h"

namespace {

SaveDataProfile& Captain() { return *SavesManager::Profile(); }

// Who has bought something for the second time that is there but once gets what follows it, if there is
// anything.
const Pack& InPlaceOf(const Pack& pack) {
  if (pack.limit != Pack::Limit::Once || !Purchaser::IsPurchased(pack)) return pack;
  auto next = std::ranges::find_if(Pack::All(), [&](const Pack& other) {
    return other.follows && pack.id == std::string_view(other.follows);
  });
  return next == Pack::All().end() ? pack : *next;
}

void Report(const Pack& pack, const Pack::Item& item) {
  std::string_view id = item.id;
  if (id == Tovar::PiastresId) Analytics::EventPiastrIn(pack.source, item.count);
  if (id == TowarListLoad::ID_Xp_point) Analytics::EventScrollEarned(pack.scrollSource, item.count);
  if (id == TowarListLoad::ID_Silk) Analytics::EventSilkEarned("Purchase", item.count);
}

bool ComesAtSea(const Tovar& goods) {
  return goods._Type == KOR_global::SlotType::SHIP || goods._ID == TowarListLoad::ID_Xp_point;
}

// False when it has to wait: for a harbour, for room, or for a version that knows it.
bool TakeAboard(const PendingGood& waiting, bool isAtWarehouse) {
  const Tovar* goods = FindTovar(TowarListLoad::singletone->Tovars, waiting.itemId);
  if (!goods || !(isAtWarehouse || ComesAtSea(*goods))) return false;
  constexpr int hold = SaveDataProfile::Hold;
  if (waiting.unique && Captain().GetTowarCountUNIVERSAL(goods->_SysIndex, hold) > 0) return true;
  if (!Captain().AddTovarUNIVERSAL(goods->_SysIndex, waiting.count, hold, false, true)) return false;
  GoodsPictures::TellOfGoods(*goods, waiting.count);
  return true;
}

}  // namespace

void Purchaser::Give(const Pack& pack, bool isGift) {
  for (const Pack::Item& item : ContentsOf(pack)) {
    if (item.id == Tovar::PiastresId)
      Captain().ChangePiastres(item.count, true, false);
    else
      Captain().purchases.pendingGoods.push_back({std::string(item.id), item.count, item.isUnique, isGift});
    Report(pack, item);
  }
}

void Purchaser::GrantOne(const Store::Order& order) {
  const Pack& pack = InPlaceOf(*Pack::Find(order.product));
  Give(pack, TestStore::IsGift(order));
  SaveDataPurchases& record = Captain().purchases;
  if (pack.bought) record.*pack.bought = 1;
  if (pack.isWeekly) CountForWeek();
  if (pack.category == ECategory::Cash) record.wasGoldPurchased = true;
  if (order.isPaid) record.noAdsPurchased = 1;
  Captain().advertisements.purchaseTimeStamp = UTCTime::LocalTime();
}

void Purchaser::FlushPendingGoods(bool isAtWarehouse) {
  List<PendingGood>& waiting = Captain().purchases.pendingGoods;
  // They are not for the captain whom a lesson lends.
  if (waiting.empty() || Now::Unsaved()) return;
  // Whoever hears of new goods may buy more.
  for (const PendingGood& goods : std::exchange(waiting, {}))
    if (!TakeAboard(goods, isAtWarehouse)) waiting.push_back(goods);
  SaveGame();
}
