#pragma once

#include <map>
#include <memory>

#include "game/store/partners/open_pages.h"
#include "game/store/partners/web_shop.h"
#include "game/store/store.h"

class PaymentStore;

// Sells by a web shop: each purchase is an order with a page in the player's browser, and what he has paid
// for is found in the shop's inventory. An order that he has left unpaid stays his, also after a restart.
class WebStore final : public Store {
 public:
  // It opens to players of some countries, after some play; and at once when the preferred one has no prices.
  WebStore(std::unique_ptr<WebShop> shop, const PaymentStore* preferred);

  bool Charges() const override { return IsSelling(); }
  const Product* Find(const std::string& product) const override;
  void Buy(const std::string& product, BuyAnswer answer) override;
  bool IsOpen(const std::string& product) const override { return pages.Find(product); }
  void AskForOrders(OrdersAnswer answer) override;
  void OnGranted(const Order& order) override;
  void Confirm(const Order& order) override;
  void Poll() override;

 private:
  bool IsSelling() const;
  bool IsItsTime() const;
  void SignIn();
  void LoadCatalog(int offset);

  void Begin(const std::string& product);
  void OpenPage(const std::string& product);
  void EndPurchase(Outcome outcome);
  void AskForStatus(const std::string& product, const OpenPages::Page& page);
  void Take(const std::string& product, const std::string& order, const WebShop::OrderStatus& told);

  List<Order> Paid() const;
  const WebShop::InventoryItem* ItemOf(const Order& order) const;

  std::unique_ptr<WebShop> shop;
  const PaymentStore* preferred;
  bool isSignedIn = false, hasOpened = false;
  std::map<std::string, Product, std::less<>> products;
  OpenPages pages;                           // of orders that may still be paid
  BuyAnswer answer;                          // until the page of a new one is open
  double nextStatus = 0, followedUntil = 0;  // real time
  List<WebShop::InventoryItem> inventory;
};
