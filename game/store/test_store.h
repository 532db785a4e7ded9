#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "game/store/store.h"

struct SaveDataPurchases;

// Gives everything away, and says so: with it the whole way of a purchase can be tried. What it gave ends
// with that game. Its orders are lines of a file until they are confirmed.
class TestStore final : public Store {
 public:
  static std::string OrdersPath();
  // Whether it comes from here.
  static bool IsGift(const Order& order);
  // For a captain who begins anew: what comes from this store is taken out of the record.
  static void TakeBack(SaveDataPurchases& record);

  bool Charges() const override { return false; }
  const Product* Find(const std::string& product) const override;
  void Buy(const std::string& product, BuyAnswer answer) override;
  void AskForOrders(OrdersAnswer answer) override;
  void Confirm(const Order& order) override;
  void OnResetProgress() override;
  void Poll() override;

 private:
  // Shared with the buttons on it, as long as it is open.
  struct Page {
    std::string product;
    BuyAnswer answer;
    std::optional<bool> isTaken;
  };

  void AnswerLater(std::function<void()> answer);
  void OpenPage(const std::string& product, BuyAnswer answer);
  void AnswerPage();
  void Sell(const std::string& product, const BuyAnswer& answer);

  struct Answer {
    int askedIn;  // this frame
    std::function<void()> give;
  };
  std::deque<Answer> answers;
  std::shared_ptr<Page> page;
};
