// When a purchase comes into the game, and when the store hears of it.

#include <utility>

#include "engine/base/time.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"

// The goods and the mark that the captain has them are one change. A game that takes the place of this one
// has no mark, and gets the goods too.
bool Purchaser::GrantWhatIsDue() {
  SaveDataPurchases& record = SavesManager::Profile()->purchases;
  bool hasCome = false;
  // Each new captain gets the first pack anew.
  if (record.starterPackPurchased == 1 && record.starterPackApply == 0) {
    record.starterPackPurchased = 0;
    Grant(*Pack::Find("bundle_starter_pack"));
    hasCome = true;
  }
  for (const Store::Order& order : orders) {
    if (record.IsTransactionProcessed(order.number)) continue;
    Grant(*Pack::Find(order.product));
    record.SetTransactionProcessed(order.number);
    hasCome = true;
  }
  return hasCome;
}

void Purchaser::TellOfGoods() {
  bool isAtWarehouse = Events::townState.hasWarehouse;
  FlushPendingGoods(isAtWarehouse);
  if (!isAtWarehouse && !SavesManager::Profile()->purchases.pendingGoods.empty())
    V_Message::ShowMessage("purchases_waiting_port");
  InGameEventManager::SendEvent(InGameEvents::OnPurchaseResult, 1);
}

void Purchaser::HandOver() {
  if (!V_Core::Main_Gameplay || !SaveLoadUtils::CanSaveProgress()) return;
  if (GrantWhatIsDue()) TellOfGoods();
  if (orders.empty() || Time::Real() < nextTry) return;
  constexpr double patience = 30;  // seconds, with a disk that has refused
  if (!SaveLoadUtils::SaveAndWait()) {
    nextTry = Time::Real() + patience;
    return;
  }
  for (const Store::Order& order : std::exchange(orders, {})) store->Confirm(order, [](bool) {});
}
