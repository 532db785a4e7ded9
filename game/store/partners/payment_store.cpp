/*
 * Makes a store out of a payment channel: it offers the packs that the server has prices for,
 * starts payments, and turns paid inventory items into orders. Poll drives the channel and asks
 * for prices as soon as the country allows selling. A paid purchase is not granted by the answer
 * of Pay; that only sets off CheckPurchases. OnGranted and Confirm find the payment again in the
 * inventory that AskForOrders has stored.
 */
#include "game/store/partners/payment_store.h"

#include <utility>

#include "engine/data/json.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/services/vandrelok_properties.h"
#include "game/store/pack.h"
#include "game/store/partners/receipt_window.h"
#include "game/store/price_text.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"

namespace {

constexpr const char* Currency = "RUB";

void Warn(const std::string& what) { Log::OutError(Log::Lvl::Purchases, what); }

// The product has to be a known pack, for the result of Find is used unchecked.
std::string ItemOf(const std::string& product) { return Pack::Find(product)->itemId; }

}  // namespace

// `key` begins the order numbers, which keeps the orders of the two stores apart. `isEnabled`
// points to the property, so a later change of it counts; null means that there is no such switch.
const PaymentStore::Kind PaymentStore::YMoney = {.key = "ym-",
                                                 .report = "yoomoney_purchase",
                                                 .paysys = 0,
                                                 .isEnabled = &VandrelokProperties::yoomoneyEnabled,
                                                 .sendsReceipts = true,
                                                 .tellsPayments = true,
                                                 .paymentId = nullptr};
const PaymentStore::Kind PaymentStore::YandexPay = {.key = "yp-",
                                                    .report = "yandexpay_purchase",
                                                    .paysys = 1,
                                                    .isEnabled = nullptr,
                                                    .sendsReceipts = false,
                                                    .tellsPayments = false,
                                                    .paymentId = "payment_id "};

PaymentStore::PaymentStore(const Kind& kind, std::unique_ptr<PaymentChannel> channel)
    : kind(kind), channel(std::move(channel)) {}

void PaymentStore::Poll() {
  channel->Poll();
  // hasFailed keeps a failed question from being repeated each frame; AskForOrders is what tries
  // again.
  if (prices.empty() && !hasFailed && MaySell()) AskForPrices();
  // Once the page is open the game stops waiting, though the channel goes on asking for the
  // status. IsPageComing holds this back for an old payment, which is open from the start but
  // whose page is not shown yet.
  if (purchase && IsOpen(purchase->product) && !channel->IsPageComing()) EndPurchase(Outcome::Elsewhere);
}

// ---- what it sells

bool PaymentStore::MaySell() const {
  int chosen = VandrelokProperties::paysys;
  // A negative paysys lets both stores sell; 0 leaves only YMoney, 1 only YandexPay.
  bool isSwitchedOn = (!kind.isEnabled || *kind.isEnabled) && (chosen < 0 || chosen == kind.paysys);
  return isSwitchedOn && channel->Country() == "RU";
}

void PaymentStore::AskForPrices() {
  // One question at a time: the flag is cleared in Take, which therefore has to be called on
  // failure as well.
  if (std::exchange(isAskingForPrices, true)) return;
  channel->GetShopItems(
      Currency, [this](const List<PaymentChannel::ShopItem>& items) { Take(items); },
      [this](const std::string& why) {
        Warn("No prices: " + why);
        Take({});
      });
}

void PaymentStore::Take(const List<PaymentChannel::ShopItem>& items) {
  isAskingForPrices = false;
  for (const PaymentChannel::ShopItem& item : items) {
    const Pack* pack = Pack::FindItem(item.item_id);
    // "149.00" with an empty no_tax_price gives 149 for both prices. An item without a readable
    // full price, or without a pack, is not sold.
    std::optional<Product> full = ReadPrice(item.price, Currency),
                           withoutTax = ReadPrice(item.no_tax_price, Currency);
    if (pack && full)
      prices[pack->id] = {*full, withoutTax.value_or(*full)};
    else
      Warn("cannot sell " + item.item_id + " for \"" + item.price + "\"");
  }
  // Prices from an earlier answer stay, so this is true only if there has never been one.
  hasFailed = prices.empty();
  Purchaser::OffersChanged.Raise();
}

const Store::Product* PaymentStore::Find(const std::string& product) const {
  auto found = prices.find(product);
  if (!IsSelling() || found == prices.end()) return nullptr;
  return VandrelokProperties::notax != 0 ? &found->second.withoutTax : &found->second.full;
}

// ---- buying

bool PaymentStore::IsOpen(const std::string& product) const { return channel->IsOpen(ItemOf(product)); }

void PaymentStore::Buy(const std::string& product, BuyAnswer answer) {
  purchase = {product, std::move(answer)};
  // No question about the receipt when the store sends none, when the payment is open already, or
  // when the player was asked before.
  if (!kind.sendsReceipts || IsOpen(product) || ReceiptWindow::HasAsked()) return Pay();
  ReceiptWindow::singletone->Ask(
      [this](bool hasAnswered) { hasAnswered ? Pay() : EndPurchase(Outcome::Cancelled); });
}

void PaymentStore::Pay() {
  const std::string& product = purchase->product;
  // Opening an old page once more is not a new start and is not reported as one.
  if (!IsOpen(product)) Report(product, "started");
  WaitLocker::Instance->Show();
  channel->Pay(
      {.itemId = ItemOf(product),
       .currency = Currency,
       .email = kind.sendsReceipts ? ReceiptWindow::Address() : ""},
      [this] {
        EndPurchase(Outcome::Elsewhere);
        Purchaser::Instance->CheckPurchases();
      },
      [this, product](const std::string& why, const std::string& paymentId) {
        // `product` is captured as a copy, because `purchase`, to which the reference leads, may
        // have been ended by Poll long before.
        OnUnpaid(product, why, paymentId);
      });
}

// Perhaps not yet.
void PaymentStore::OnUnpaid(const std::string& product, const std::string& why,
                            const std::string& paymentId) {
  // An open payment may still be paid, so it is not reported as failed.
  if (IsOpen(product)) return EndPurchase(Outcome::Elsewhere);
  Report(product, "failed", paymentId, why);
  // Without a purchase, Poll has already given its answer when the page opened, and only a message
  // can still tell the player.
  if (purchase) return EndPurchase(Outcome::Failed);
  V_Message::ShowMessage("purchase_unpaid", "ok").Entitle(product);
}

void PaymentStore::EndPurchase(Outcome outcome) {
  // Poll may have ended the purchase before the channel answers, so a second call has to do
  // nothing.
  if (!purchase) return;
  WaitLocker::Instance->Hide();
  // `purchase` is emptied first, so the answer may start the next one.
  std::exchange(purchase, std::nullopt)->answer(outcome, {});
}

void PaymentStore::Report(const std::string& product, const char* state, const std::string& paymentId,
                          const std::string& why) const {
  Json words = PlayReport::Words({{"id", ItemOf(product)}, {"state", state}, {"store", "googleplay"}});
  if (!why.empty()) words.Set("msg", why);
  if (kind.paymentId && !paymentId.empty()) words.Set(kind.paymentId, paymentId);
  Analytics::SendEvent(kind.report, words, false, true, true);
}

// ---- what was paid

void PaymentStore::AskForOrders(OrdersAnswer answer) {
  if (hasFailed && MaySell()) AskForPrices();
  channel->GetInventory(
      [=, this](const List<PaymentChannel::InventoryItem>& items) {
        // Stored before Paid is called, which reads it. After a failure the earlier inventory
        // stays, but the answer gets no orders.
        inventory = items;
        answer(Paid());
      },
      [=](const std::string& why) {
        Warn("No inventory: " + why);
        answer({});
      });
}

List<Store::Order> PaymentStore::Paid() const {
  List<Order> orders;
  for (const PaymentChannel::InventoryItem& item : inventory) {
    // Pending payments are in the inventory too and must not become orders.
    if (item.status.find("SUCCESS") == std::string::npos || item.payment_id.empty()) continue;
    if (const Pack* pack = Pack::FindItem(item.item_id))
      orders.push_back({.number = kind.key + item.payment_id,
                        .product = pack->id,
                        .isPaid = true,
                        .isForever = pack->isForever});
    else
      Warn("nobody knows " + item.item_id);
  }
  return orders;
}

std::optional<std::string> PaymentStore::PaymentOf(const Order& order) const {
  for (const PaymentChannel::InventoryItem& item : inventory)
    if (order.number == kind.key + item.payment_id) return item.payment_id;
  return {};
}

void PaymentStore::OnGranted(const Order& order) {
  std::optional<std::string> paymentId = PaymentOf(order);
  if (!paymentId) return;
  Report(order.product, "success", *paymentId);
  auto price = prices.find(order.product);
  // The report above goes out even without a price, while the revenue needs an amount. That is the
  // full price, even when the shop shows the one without tax.
  if (price == prices.end()) return;
  Analytics::Purchase paid{ItemOf(order.product), *paymentId, Currency, price->second.full.amount};
  if (kind.tellsPayments) Analytics::EventMakePaymentExternal(paid);
  Analytics::EventRevenue(paid);
}

void PaymentStore::Confirm(const Order& order) {
  std::optional<std::string> paymentId = PaymentOf(order);
  // What is owned forever is never consumed, so the inventory goes on listing it. If consuming
  // fails, the item stays there as well, and only a warning is written.
  if (!paymentId || order.isForever) return;
  channel->ConsumeItem(
      *paymentId, [] {}, [](const std::string& why) { Warn("Not consumed: " + why); });
}
