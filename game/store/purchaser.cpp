/*
 * Leads a purchase from the player's wish to a list of orders that wait to be handed over. Orders
 * come in three ways, as the answer to a purchase, from PaidOrders and from asking the store, and
 * all of them pass through Take, which keeps one entry for each number. OnFrame drives this: the
 * store gives its answers first, then HandOver works on what has come. The time of double gold is
 * kept in the profile, and shrinks with each frame and with the time between a save and its
 * loading.
 */
#include "game/store/purchaser.h"

#include <algorithm>

#include "engine/base/date.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/store/paid_orders.h"
#include "game/store/stores.h"
#include "game/ui/v_message.h"

static const ComponentClass<Purchaser> registered("Purchaser");

// Time that runs backwards counts as none, so a clock that was set back adds nothing. What is left
// stops at 0: with 100 seconds left, 130 that passed leave 0 and not -30.
static void TimePassed(float seconds) {
  float& left = SavesManager::Profile()->purchases.doublePiastresTimeRemains;
  left = std::max(left - std::max(seconds, 0.0f), 0.0f);
}

void Purchaser::Fields(FieldList& f) {
  f.Shared("isBuyProcessing", &isBuyProcessing);
  f.Shared("isAway", &isAway);
}

void Purchaser::OnCreated() {
  SingletonBehaviour::OnCreated();
  SavesManager::Subscribe(Hears<&Purchaser::OnProfileLoaded>(this));
  GoTo(Stores::OfThisPlayer());
}

void Purchaser::OnDestroyed() { SavesManager::Unsubscribe(Hears<&Purchaser::OnProfileLoaded>(this)); }

void Purchaser::OnFrame() {
  // Until a profile is loaded there is no time to count down.
  if (SavesManager::Profile()) TimePassed(Time::RealFrame());
  store->Poll();
  if (Time::Real() >= nextLook) CheckPurchases();
  HandOver();
  WatchOffers();
}

// What was paid for in another program is there when the player comes back.
void Purchaser::OnFocus(bool focused) {
  isAway = !focused;
  // During a purchase the order comes through EndPurchase, so nothing is asked then.
  if (focused && !isBuyProcessing) CheckPurchases();
}

// ---- buying

void Purchaser::GoTo(std::unique_ptr<Store> next) {
  // The old store is destroyed here, and an answer it still owes may go with it. So the flag that
  // waits for one is cleared below, or no purchase could begin again.
  store = std::move(next);
  orders.clear();
  isBuyProcessing = false;
  OffersChanged.Raise();
  CheckPurchases();
}

const char* Purchaser::WhyClosed() {
  if (Now::Tournament()) return "store_closed_tournament";
  return Now::Unsaved() ? "store_closed_lesson" : nullptr;
}

bool Purchaser::IsSilent() { return std::ranges::none_of(Pack::All(), IsSold); }

void Purchaser::BuyProduct(const Pack& pack) {
  // A pack that is for sales needs no card of its own, since it is bought in the place of another.
  bool isThere = (IsOffered(pack) || pack.isForSales) && IsInStock(pack);
  if (isBuyProcessing || WhyClosed() || !isThere) return;
  // Stores::Buy relies on this check, as it uses the seller without looking whether there is one.
  if (!IsSold(pack)) {
    CheckPurchases();
    V_Message::ShowMessage("store_silent", "ok").Entitle("bundle_shop");
    return;
  }
  Log::Out(Log::Lvl::Purchases, std::string("BuyProduct ") + pack.id);
  // Set before the store is asked, for the answer clears it. Until then a second press ends at the
  // check above.
  isBuyProcessing = true;
  store->Buy(pack.id,
             [this](Store::Outcome outcome, const Store::Order& order) { EndPurchase(outcome, order); });
}

void Purchaser::EndPurchase(Store::Outcome outcome, const Store::Order& order) {
  isBuyProcessing = false;
  // Nothing is decided yet, so no result is sent. The order turns up later, when the store is
  // asked.
  if (outcome == Store::Outcome::Elsewhere) return;
  if (outcome == Store::Outcome::Failed) V_Message::ShowMessage("store_failed", "ok").Entitle("bundle_shop");
  if (outcome != Store::Outcome::Bought)
    return InGameEventManager::SendEvent(InGameEvents::OnPurchaseResult, 0);
  // Only the report needs the product. If the store no longer sells it, the order is still taken.
  if (const Store::Product* product = store->Find(order.product))
    Analytics::EventMakePurchase({order.product, order.number, product->currency, product->amount});
  Take({order});
}

void Purchaser::CheckPurchases() {
  constexpr double untilNext = 30;  // seconds, also while the game is stopped
  // Each call moves the regular one: asked at second 100, the next comes at 130, even if it was
  // due at 101.
  nextLook = Time::Real() + untilNext;
  PaidOrders::Join();
  Take(PaidOrders::All());
  store->AskForOrders([this](const List<Store::Order>& told) { Take(told); });
}

// An order for what this version doesn't know waits with the store for a later one.
void Purchaser::Take(const List<Store::Order>& told) {
  // Being told of an order twice adds nothing. One that is owned for ever and already listed stays
  // untouched, since the store repeats it each time.
  for (const Store::Order& order : told) {
    auto known = std::ranges::find(orders, order.number, &Store::Order::number);
    if (!Pack::Find(order.product))
      Log::OutError(Log::Lvl::Purchases, "nobody knows " + order.product);
    else if (known == orders.end())
      orders.push_back(order);
    else if (!order.isForever)
      *known = order;  // a store waits to hear of it
  }
}

void Purchaser::OnResetProgress() {
  store->OnResetProgress();
  // Has to come before CheckPurchases, which puts in the orders of PaidOrders at once.
  orders.clear();
  CheckPurchases();
}

// ---- double gold

void Purchaser::OnProfileLoaded(InGameEventValue) {
  areMarksSaved = false;
  Take(PaidOrders::All());
  // Saved with 600 seconds left and loaded 400 seconds later, the profile has 200 left.
  TimeSpan away = Clock::UtcNow() - SavesManager::Profile()->saveDate;
  TimePassed(static_cast<float>(away.TotalSeconds()));
}

float Purchaser::DoublePiastresTime() {
  const SaveDataProfile* profile = SavesManager::Profile();
  return profile ? profile->purchases.doublePiastresTimeRemains : 0;
}
