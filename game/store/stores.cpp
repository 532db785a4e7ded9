/*
 * Makes one store out of several by keeping them in a list whose order decides who sells.
 * OfThisPlayer fills the list, and Find and Buy go to the one store that SellerOf picks. Questions
 * and news about orders go to all of them instead, because an order doesn't say which store it
 * came from.
 */
#include "game/store/stores.h"

#include <algorithm>
#include <utility>

#include "game/services/services.h"
#include "game/store/partners/payment_store.h"
#include "game/store/partners/web_store.h"
#include "game/store/test_store.h"

namespace {

// One of the three settings is enough to keep TestStore out.
bool HasNamedSeller() {
  constexpr const char* lines[] = {"payments", "pay-form", "web-shop"};
  return std::ranges::any_of(lines, [](const char* line) { return !Services::Setting(line).empty(); });
}

// The order of adding is the order of preference in SellerOf. The web store also gets the first
// payment store of the same payer, or null if there is none.
void AddPartners(List<std::unique_ptr<Store>>& stores, const Payer& payer) {
  const PaymentStore* first = nullptr;
  if (auto channel = PaymentChannel::YMoneyCore(payer)) {
    auto store = std::make_unique<PaymentStore>(PaymentStore::YMoney, std::move(channel));
    // Taken before the pointer is moved into the list. The store itself stays where it is in
    // memory, also when the list grows.
    first = store.get();
    stores.push_back(std::move(store));
  }
  if (auto channel = PaymentChannel::YandexPaySDK(payer))
    stores.push_back(std::make_unique<PaymentStore>(PaymentStore::YandexPay, std::move(channel)));
  if (auto shop = WebShop::Find(payer)) stores.push_back(std::make_unique<WebStore>(std::move(shop), first));
}

}  // namespace

std::unique_ptr<Store> Stores::OfThisPlayer() {
  List<std::unique_ptr<Store>> stores;
  // If sellers are named but none of them can be set up, the list stays empty and nothing is sold.
  // TestStore doesn't step in, so nothing is given away by mistake.
  if (HasNamedSeller())
    for (const Payer& payer : Payer::All()) AddPartners(stores, payer);
  else
    stores.push_back(std::make_unique<TestStore>());
  return std::make_unique<Stores>(std::move(stores));
}

bool Stores::Charges() const {
  return std::ranges::any_of(stores, [](const auto& store) { return store->Charges(); });
}

// Who has begun to pay for it goes on where he was.
Store* Stores::SellerOf(const std::string& product) const {
  // An open page outranks the order of the list: if the first store sells a product and the third
  // has a page open for it, the third is chosen.
  auto isOpen = [&](const auto& store) { return store->IsOpen(product); };
  auto sells = [&](const auto& store) { return store->Find(product) != nullptr; };
  auto seller = std::ranges::find_if(stores, isOpen);
  if (seller == stores.end()) seller = std::ranges::find_if(stores, sells);
  return seller == stores.end() ? nullptr : seller->get();
}

const Store::Product* Stores::Find(const std::string& product) const {
  const Store* seller = SellerOf(product);
  // Can be none even with a seller, when a page is still open for something that is no longer
  // sold. That is why Purchaser::IsSold asks for both.
  return seller ? seller->Find(product) : nullptr;
}

// Somebody sells it: else Purchaser doesn't ask.
void Stores::Buy(const std::string& product, BuyAnswer answer) {
  SellerOf(product)->Buy(product, std::move(answer));
}

bool Stores::IsOpen(const std::string& product) const {
  return std::ranges::any_of(stores, [&](const auto& store) { return store->IsOpen(product); });
}

void Stores::AskForOrders(OrdersAnswer answer) {
  // The answer is called once by each store, with that store's orders only. Whoever asks must add
  // the lists together, as Purchaser::Take does.
  for (const auto& store : stores) store->AskForOrders(answer);
}

void Stores::OnGranted(const Order& order) {
  for (const auto& store : stores) store->OnGranted(order);
}

void Stores::Confirm(const Order& order) {
  // Each store has to know its own orders; TestStore does so by the beginning of the number.
  for (const auto& store : stores) store->Confirm(order);
}

void Stores::OnResetProgress() {
  for (const auto& store : stores) store->OnResetProgress();
}

void Stores::Poll() {
  for (const auto& store : stores) store->Poll();
}
