#pragma once

#include <string>

#include "game/store/partners/payer_country.h"
#include "game/store/partners/payment_server_api.h"
#include "game/store/partners/web_shop.h"

// Asks a web shop in the way of our payment servers. Its page is opened by the order's token.
class WebShopClient final : public WebShop {
 public:
  WebShopClient(PaymentServerApi::Settings settings, List<std::string> countryLookups);

  const std::string& Name() const override { return name; }
  std::string Country() const override { return country.Code(); }
  void SignIn(std::function<void()> answer, Failure failure) override;
  void GetCatalog(const std::string& country, int limit, int offset,
                  std::function<void(const List<StoreItem>&, bool)> answer, Failure failure) override;
  void CreateOrder(const std::string& sku, std::function<void(const Order&)> answer,
                   Failure failure) override;
  void OpenPage(const Order& order) override;
  void GetOrderStatus(const Order& order, std::function<void(const OrderStatus&)> answer,
                      Failure failure) override;
  void GetInventory(int limit, int offset, std::function<void(const List<InventoryItem>&)> answer,
                    Failure failure) override;
  void Consume(const InventoryItem& item, std::function<void()> answer, Failure failure) override;
  void Poll() override;

 private:
  const std::string name, address;
  PaymentServerApi api;
  PayerCountry country;
  std::string token;  // says who asks, once he has signed in
};
