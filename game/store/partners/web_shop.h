#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/list.h"
#include "game/store/partners/payer.h"

// A shop on the web that sells the same products. It has orders, each with a page of its own, and an
// inventory of what was paid.
//
// Each request is answered once, in a later frame, by one of the two functions.
class WebShop {
 public:
  struct StoreItem {
    std::string sku, amount, currency;
  };
  struct Order {
    int order_id = -1;
    std::string token;
  };
  struct OrderStatus {
    std::string status;  // "new", "paid", "done", "canceled"
    std::string sku, amount, currency;
  };
  struct InventoryItem {
    std::string sku, instance_id;  // no other purchase has the same id
    long long quantity = 1;
    bool isConsumable = true;
  };

  using Failure = std::function<void(const std::string& why)>;

  // None when the player has named no such server in services.txt, or has no id.
  static std::unique_ptr<WebShop> Find(const Payer& payer = Payer::Now());

  virtual ~WebShop() = default;

  // No other one has the same.
  virtual const std::string& Name() const = 0;
  // Two upper-case letters, once it is known where the player is.
  virtual std::string Country() const = 0;

  // Comes first, with the payer's id.
  virtual void SignIn(std::function<void()> answer, Failure failure) = 0;
  // The answer also says whether the list goes on behind these.
  virtual void GetCatalog(const std::string& country, int limit, int offset,
                          std::function<void(const List<StoreItem>&, bool goesOn)> answer,
                          Failure failure) = 0;
  virtual void CreateOrder(const std::string& sku, std::function<void(const Order&)> answer,
                           Failure failure) = 0;
  virtual void OpenPage(const Order& order) = 0;
  virtual void GetOrderStatus(const Order& order, std::function<void(const OrderStatus&)> answer,
                              Failure failure) = 0;
  virtual void GetInventory(int limit, int offset, std::function<void(const List<InventoryItem>&)> answer,
                            Failure failure) = 0;
  virtual void Consume(const InventoryItem& item, std::function<void()> answer, Failure failure) = 0;

  // Once a frame.
  virtual void Poll() = 0;
};
