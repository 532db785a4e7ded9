// When a purchase comes into the game, and when the store hears of it.

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "game/core/extensions.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/nearest_town.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/store/paid_orders.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"

static SaveDataPurchases& Purchases() { return SavesManager::Profile()->purchases; }

// How many of each, by their ids.
static std::string ListNames(const std::map<std::string, int>& counts) {
  std::string names;
  for (const auto& [id, count] : counts) {
    Culture::device.AddToList(names, V_Localization::GetTextLang(id));
    if (count > 1) names += " × " + Int32Extensions::ToStringWithThousands(count);
  }
  return names;
}

// Those that have waited before stand first.
static std::string WordOfWaitingGoods(int before) {
  std::map<std::string, int> counts;
  const List<PendingGood>& waiting = Purchases().pendingGoods;
  for (int i = before; i < waiting.Count(); ++i) counts[waiting[i].itemId] += waiting[i].count;
  std::string names = ListNames(counts);
  std::string harbour = NearestTown::With(NearestTown::Warehouse);
  if (harbour.empty())
    return FillPlaceholder(V_Localization::GetTextLang("purchases_waiting_port"), 0, names);
  return FillPlaceholder(FillPlaceholder(V_Localization::GetTextLang("purchases_waiting_at"), 0, names), 1,
                         harbour);
}

// Whoever has paid in his browser may be there still, and finds this when he comes back. Who is here sees
// what comes aboard.
static void TellOf(const List<Store::Order>& granted, int waitedBefore) {
  std::map<std::string, int> paid;
  for (const Store::Order& order : granted)
    if (order.isPaid) paid[order.product] += order.count;
  bool isOne = paid.size() == 1 && paid.begin()->second == 1;
  List<std::string> texts;
  for (const auto& one : paid)
    if (!isOne) texts.push_back(ListNames({one}));
  if (!paid.empty()) texts.push_back("purchase_paid");
  if (Purchases().pendingGoods.Count() > waitedBefore) texts.push_back(WordOfWaitingGoods(waitedBefore));
  if (texts.empty()) return;
  V_Message::ShowMessage(texts, "ok");
  V_Message::singletone->Entitle(isOne ? paid.begin()->first : "bundle_shop");
}

// What the captain gets and the mark that he has it are one change. A game that has taken the place of this
// one has no mark, and gets it too.
List<Store::Order> Purchaser::GrantWhatIsDue() {
  List<Store::Order> granted;
  // Each new captain of a player who has paid for it gets this one.
  if (Purchases().starterPackPurchased == 1 && Purchases().starterPackApply == 0) {
    const Pack& starter = *Pack::Find("bundle_starter_pack");
    Give(starter, false);
    granted.push_back({.number = "", .product = starter.id});
  }
  for (const Store::Order& order : orders) {
    if (Purchases().IsTransactionProcessed(order.number)) continue;
    Grant(order);
    granted.push_back(order);
  }
  if (granted.empty()) return granted;
  Purchases().starterPackApply = Purchases().starterPackPurchased.Get();
  areMarksSaved = false;
  // His next game may be on another device.
  V_Core::cloudSaveCooldown = -1;
  return granted;
}

void Purchaser::Grant(const Store::Order& order) {
  for (int i = 0; i < order.count; ++i) GrantOne(order);
  Purchases().SetTransactionProcessed(order.number);
  store->OnGranted(order);
}

void Purchaser::HandOver() {
  if (!V_Core::Main_Gameplay || !SaveLoadUtils::CanSaveProgress()) return;
  std::erase_if(orders, [](const Store::Order& order) {
    return order.isForever && Purchases().IsTransactionProcessed(order.number) &&
           (!order.isPaid || PaidOrders::Has(order));
  });
  int waited = Purchases().pendingGoods.Count();
  if (List<Store::Order> granted = GrantWhatIsDue(); !granted.empty()) {
    FlushPendingGoods(Events::townState.hasWarehouse);
    TellOf(granted, waited);
    InGameEventManager::SendEvent(InGameEvents::OnPurchaseResult, 1);
  }
  if (!orders.empty() && Time::Real() >= nextSave) TellStore();
}

void Purchaser::TellStore() {
  constexpr double patience = 30;  // seconds, with a disk that has refused
  nextSave = Time::Real() + patience;
  if (!areMarksSaved && !SaveLoadUtils::SaveAndWait()) return;
  areMarksSaved = true;
  if (!PaidOrders::Add(orders)) return;
  PaidOrders::Join();
  nextSave = 0;
  for (const Store::Order& order : std::exchange(orders, {})) store->Confirm(order);
}
