/*
 * Sells through a WebShop whose orders are paid on a page in the browser. Buy opens a new order,
 * or the page of one still unpaid, and ends at once with Outcome::Elsewhere. Poll and AskForOrders
 * then ask how the open orders stand, and Take closes those that were paid or canceled. A paid
 * status grants nothing by itself: it makes Purchaser check again, and what is granted comes from
 * the inventory through Paid. OnGranted and Confirm find their item in that same inventory.
 * Signing in and loading the catalogue both start from AskForOrders.
 */
#include "game/store/partners/web_store.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/json.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/store/pack.h"
#include "game/store/partners/payment_store.h"
#include "game/store/price_text.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"

namespace {

constexpr std::string_view NumberStart = "web-";
// Bounds the catalogue: the last page asked for starts at offset 1000, even if the shop goes on
// saying that there is more.
constexpr int PageSize = 50, MostItems = 1000;

void Complain(const std::string& what) { Log::OutError(Log::Lvl::Purchases, "The web shop: " + what); }

void ReportSale(const std::string& product, const char* state, const std::string& why = "") {
  Json words = PlayReport::Words({{"id", product}, {"state", state}, {"store", "googleplay"}});
  if (!why.empty()) words.Set("msg", why);
  Analytics::SendEvent("xsolla_purchase", words, false, true, true);
}

// Things on trial are sold under another name.
std::string ProductOf(const std::string& sku) {
  constexpr std::string_view trial = "test_";
  // "test_gems" becomes "gems"; names without the prefix stay as they are.
  return sku.starts_with(trial) ? sku.substr(trial.size()) : sku;
}

WebShop::Order OrderOf(const OpenPages::Page& page) {
  // A number that cannot be parsed becomes -1, the same as in an order that has none.
  return {.order_id = ParseInt(page.payment).value_or(-1), .token = page.address};
}

}  // namespace

// The name is read through shop, not asked, which is empty after the move. This needs shop to be
// declared before pages in the class.
WebStore::WebStore(std::unique_ptr<WebShop> asked, const PaymentStore* preferred)
    : shop(std::move(asked)), preferred(preferred), pages(shop->Name()) {}

// ---- when it sells

bool WebStore::IsItsTime() const {
  // Goes before the tests of country and time played, so neither holds the shop back when the
  // preferred store has no prices.
  if (preferred && preferred->HasFailed()) return true;
  std::string country = ToLower(shop->Country());
  List<std::string> countries = Split(ToLower(VandrelokProperties::xsollaCountries), ',');
  bool isHere = std::ranges::any_of(countries, [&](const auto& each) { return Trim(each) == country; });
  double played = SavesManager::Instance->Settings().timeInGame.TotalSeconds();
  // An unknown country is refused by itself, because it would match an empty entry in the list.
  // Case and spaces don't matter: "DE" is found in "at, de".
  return !country.empty() && isHere && played >= VandrelokProperties::xsollaActivationTime;
}

bool WebStore::IsSelling() const {
  return VandrelokProperties::xsollaEnabled && hasOpened && !products.empty();
}

void WebStore::SignIn() {
  shop->SignIn(
      [this] {
        isSignedIn = true;
        // The check that started the sign-in was answered with an empty list, so another is needed
        // now.
        Purchaser::Instance->CheckPurchases();
      },
      [](const std::string& why) { Complain("nobody is signed in: " + why); });
}

void WebStore::LoadCatalog(int offset) {
  shop->GetCatalog(
      shop->Country(), PageSize, offset,
      [=, this](const List<WebShop::StoreItem>& items, bool goesOn) {
        for (const WebShop::StoreItem& item : items)
          if (auto product = ReadPrice(item.amount, item.currency)) products[item.sku] = *product;
        if (goesOn && offset < MostItems) return LoadCatalog(offset + PageSize);
        Purchaser::OffersChanged.Raise();
      },
      [this](const std::string& why) {
        Complain("no catalogue: " + why);
        // Drops the pages already loaded too. AskForOrders loads the catalogue only when it is
        // empty, so this lets it start over from the first page.
        products.clear();
      });
}

const Store::Product* WebStore::Find(const std::string& product) const {
  auto found = products.find(product);
  return IsSelling() && found != products.end() ? &found->second : nullptr;
}

// ---- buying

void WebStore::Buy(const std::string& product, BuyAnswer next) {
  answer = std::move(next);
  WaitLocker::Instance->Show();
  const OpenPages::Page* page = pages.Find(product);
  if (!page) return Begin(product);
  auto showAgain = [=, this] {
    OpenPage(product);
    EndPurchase(Outcome::Elsewhere);
  };
  shop->GetOrderStatus(
      OrderOf(*page),
      [=, this, order = page->payment](const WebShop::OrderStatus& told) {
        Take(product, order, told);
        // Only a canceled order makes way for a new one. If it was paid, Take has forgotten its
        // page, so showAgain opens nothing and just ends the purchase.
        told.status == "canceled" ? Begin(product) : showAgain();
      },
      // The page itself tells how it stands.
      [=](const std::string&) { showAgain(); });
}

void WebStore::Begin(const std::string& product) {
  ReportSale(product, "started");
  shop->CreateOrder(
      product,
      [=, this](const WebShop::Order& order) {
        // Must come before OpenPage, which looks the order up in pages.
        pages.Add(product, ToText(order.order_id), order.token);
        OpenPage(product);
        EndPurchase(Outcome::Elsewhere);
      },
      [=, this](const std::string& why) {
        ReportSale(product, "failed", why);
        EndPurchase(Outcome::Failed);
      });
}

void WebStore::OpenPage(const std::string& product) {
  constexpr double patience = 300;  // seconds
  const OpenPages::Page* page = pages.Find(product);
  if (!page) return;
  // Each opening gives Poll another five minutes of asking.
  followedUntil = Time::Real() + patience;
  shop->OpenPage(OrderOf(*page));
}

void WebStore::EndPurchase(Outcome outcome) {
  WaitLocker::Instance->Hide();
  // Emptied before the call, so that a purchase begun from within it keeps its own answer.
  if (auto next = std::exchange(answer, nullptr)) next(outcome, {});
}

// Each second while he may be paying, and otherwise whenever it is asked for orders.
void WebStore::Poll() {
  shop->Poll();
  if (!Purchaser::isAway || Time::Real() < nextStatus || Time::Real() > followedUntil) return;
  nextStatus = Time::Real() + 1;
  // Take may remove pages, but answers come in a later frame, so not during this loop.
  for (const auto& [product, page] : pages.All()) AskForStatus(product, page);
}

void WebStore::AskForStatus(const std::string& product, const OpenPages::Page& page) {
  shop->GetOrderStatus(
      OrderOf(page),
      [=, this, order = page.payment](const WebShop::OrderStatus& told) { Take(product, order, told); },
      [this](const std::string& why) {
        constexpr double patience = 3;  // seconds
        // Puts off the next round of Poll, for all open orders, from one second to three.
        nextStatus = Time::Real() + patience;
        Complain("no word of an order: " + why);
      });
}

void WebStore::Take(const std::string& product, const std::string& order, const WebShop::OrderStatus& told) {
  const OpenPages::Page* page = pages.Find(product);
  // Several answers about one order may be under way. Once the first has closed it, or another
  // order has taken its place, the rest change nothing here.
  bool isPaid = told.status == "paid" || told.status == "done", isOpen = page && page->payment == order;
  if (!isOpen || !(isPaid || told.status == "canceled")) return;
  pages.Forget(order);
  if (isPaid) {
    if (auto price = ReadPrice(told.amount, told.currency))
      Analytics::EventMakePaymentExternal({product, order, price->currency, price->amount});
    return Purchaser::Instance->CheckPurchases();
  }
  // While Buy still waits for its answer, a new order follows the canceled one, so the message
  // would only confuse.
  if (!answer) V_Message::ShowMessage("purchase_unpaid", "ok").Entitle(product);
}

// ---- what was paid

void WebStore::AskForOrders(OrdersAnswer next) {
  // Judged only here, so between two calls the shop neither opens nor closes because of country or
  // time played.
  hasOpened = IsItsTime();
  if (!isSignedIn) {
    SignIn();
    return next({});
  }
  if (hasOpened && products.empty()) LoadCatalog(0);
  for (const auto& [product, page] : pages.All()) AskForStatus(product, page);
  shop->GetInventory(
      PageSize, 0,
      [=, this](const List<WebShop::InventoryItem>& items) {
        // Kept because OnGranted and Confirm later need the shop's own item for an order.
        inventory = items;
        next(Paid());
      },
      [=](const std::string& why) {
        Complain("no inventory: " + why);
        next({});
      });
}

List<Store::Order> WebStore::Paid() const {
  constexpr long long most = 50;  // more is a mistake of the shop
  List<Order> orders;
  for (const WebShop::InventoryItem& item : inventory) {
    // A lasting product counts once, whatever quantity is told. The upper bound also keeps the
    // cast to int below from overflowing.
    long long count = item.isConsumable ? item.quantity : 1;
    bool isSound = !item.instance_id.empty() && Pack::Find(ProductOf(item.sku)) && count <= most;
    if (isSound)
      orders.push_back({.number = std::string(NumberStart) + item.instance_id,
                        .product = ProductOf(item.sku),
                        .count = static_cast<int>(count),
                        .isPaid = true,
                        .isForever = !item.isConsumable});
    else
      Complain("left there: " + item.sku + " × " + ToText(item.quantity));
  }
  return orders;
}

const WebShop::InventoryItem* WebStore::ItemOf(const Order& order) const {
  // Orders without the prefix did not come from this shop. The pointer returned for others holds
  // only until the inventory is replaced.
  if (!order.number.starts_with(NumberStart)) return nullptr;
  std::string id = order.number.substr(NumberStart.size());
  auto item = std::ranges::find(inventory, id, &WebShop::InventoryItem::instance_id);
  return item == inventory.end() ? nullptr : &*item;
}

void WebStore::OnGranted(const Order& order) {
  const WebShop::InventoryItem* item = ItemOf(order);
  if (!item) return;
  ReportSale(item->sku, "success");
  if (auto price = products.find(item->sku); price != products.end())
    Analytics::EventRevenue({item->sku, item->instance_id, price->second.currency, price->second.amount});
}

void WebStore::Confirm(const Order& order) {
  const WebShop::InventoryItem* item = ItemOf(order);
  // Lasting products stay in the inventory, where later checks find them again.
  if (!item || order.isForever) return;
  shop->Consume(
      *item, [] {}, [](const std::string& why) { Complain("not consumed: " + why); });
}
