#pragma once

#include <map>
#include <memory>
#include <optional>

#include "game/store/partners/payment_channel.h"
#include "game/store/store.h"

// Sells by a payment server. The player pays on a page in his browser, and whatever he has paid for is found
// in the server's inventory, however long that took.
class PaymentStore final : public Store {
 public:
  // All in which one server differs from the other.
  struct Kind {
    const char* key;        // begins the numbers of its orders
    const char* report;     // what reports call a purchase there
    int paysys;             // by which our constants choose it
    const bool* isEnabled;  // by our constants; none where they don't ask
    bool sendsReceipts;     // to an address for which the player is asked once
    bool tellsPayments;     // to those who make the game; else the other side does
    const char* paymentId;  // what reports call that, where they have it
  };
  static const Kind YMoney, YandexPay;

  PaymentStore(const Kind& kind, std::unique_ptr<PaymentChannel> channel);

  // Its prices cannot be had just now.
  bool HasFailed() const { return hasFailed; }

  bool Charges() const override { return IsSelling(); }
  const Product* Find(const std::string& product) const override;
  void Buy(const std::string& product, BuyAnswer answer) override;
  bool IsOpen(const std::string& product) const override;
  void AskForOrders(OrdersAnswer answer) override;
  void OnGranted(const Order& order) override;
  void Confirm(const Order& order) override;
  void Poll() override;

 private:
  struct Prices {
    Product full, withoutTax;
  };
  // Until its page is open, or cannot be opened.
  struct Purchase {
    std::string product;
    BuyAnswer answer;
  };

  bool MaySell() const;
  bool IsSelling() const { return MaySell() && !prices.empty(); }
  void AskForPrices();
  void Take(const List<PaymentChannel::ShopItem>& items);
  List<Order> Paid() const;
  void Pay();
  void OnUnpaid(const std::string& product, const std::string& why, const std::string& paymentId);
  void EndPurchase(Outcome outcome);
  void Report(const std::string& product, const char* state, const std::string& paymentId = "",
              const std::string& why = "") const;
  // The server's id of it; none unless this very one has told of the order.
  std::optional<std::string> PaymentOf(const Order& order) const;

  const Kind& kind;
  std::unique_ptr<PaymentChannel> channel;
  std::map<std::string, Prices, std::less<>> prices;  // by product
  bool isAskingForPrices = false, hasFailed = false;
  List<PaymentChannel::InventoryItem> inventory;
  std::optional<Purchase> purchase;
};
