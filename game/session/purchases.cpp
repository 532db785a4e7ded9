// When a purchase comes into the game, and when the store hears of it.

#include <map>
#include <string>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "game/core/extensions.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"

static SaveDataPurchases& Purchases() { return SavesManager::Profile()->purchases; }

static void TellOfWaitingGoods() {
  std::map<std::string, int> counts;
  for (const PendingGood& goods : Purchases().pendingGoods) counts[goods.itemId] += goods.count;
  std::string names;
  for (const auto& [id, count] : counts) {
    names += (names.empty() ? "" : ", ") + V_Localization::GetTextLang(id);
    if (count > 1) names += " × " + Int32Extensions::ToStringWithThousands(count);
  }
  std::string text = FillPlaceholder(V_Localization::GetTextLang("purchases_waiting_port"), 0, names);
  V_Message::ShowMessage(text, "ok").Entitle("bundle_shop");
}

// What the captain gets and the mark that he has it are one change. A game that has taken the place of this
// one has no mark, and gets it too.
bool Purchaser::GrantWhatIsDue() {
  bool hasCome = false;
  // Each new captain of a player who has paid for it gets this one.
  if (Purchases().starterPackPurchased == 1 && Purchases().starterPackApply == 0) {
    Give(*Pack::Find("bundle_starter_pack"));
    hasCome = true;
  }
  for (const Store::Order& order : orders) {
    if (Purchases().IsTransactionProcessed(order.number)) continue;
    Grant(*Pack::Find(order.product));
    Purchases().SetTransactionProcessed(order.number);
    hasCome = true;
  }
  if (hasCome) Purchases().starterPackApply = Purchases().starterPackPurchased.Get();
  return hasCome;
}

void Purchaser::HandOver() {
  if (!V_Core::Main_Gameplay || !SaveLoadUtils::CanSaveProgress()) return;
  const List<PendingGood>& waiting = Purchases().pendingGoods;
  int waited = waiting.Count();
  if (GrantWhatIsDue()) {
    FlushPendingGoods(Events::townState.hasWarehouse);
    if (waiting.Count() > waited) TellOfWaitingGoods();
    InGameEventManager::SendEvent(InGameEvents::OnPurchaseResult, 1);
  }
  if (!orders.empty() && Time::Real() >= nextTry) TellStore();
}

void Purchaser::TellStore() {
  constexpr double patience = 30;  // seconds, with a disk that has refused
  nextTry = Time::Real() + patience;
  if (!SaveLoadUtils::SaveAndWait()) return;
  nextTry = 0;
  for (const Store::Order& order : std::exchange(orders, {})) store->Confirm(order, [](bool) {});
}
