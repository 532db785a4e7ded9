/*
 * Gives tests a store that answers when told: Buy() and AskForOrders() only queue their answers,
 * and Poll() carries them out, so an order does not exist before Poll().
 */
#pragma once

#include <algorithm>
#include <utility>

#include "game/store/store.h"

// Charges for everything. What it has sold outlasts the game: the orders belong to the test.
class PaidStore final : public Store {
 public:
  std::string lastSold;

  explicit PaidStore(List<Order>& orders) : orders(orders) {}

  bool Charges() const override { return true; }
  const Product* Find(const std::string&) const override {
    static const Product any{"1 234,56 RUB", 1234.56, "RUB"};
    return &any;
  }
  void Buy(const std::string& product, BuyAnswer answer) override {
    answers.push_back([=, this] {
      // Shared by all stores of a run, so a new one does not repeat a number.
      static int count = 0;
      orders.push_back({.number = "paid-" + std::to_string(++count), .product = product, .isPaid = true});
      lastSold = product;
      answer(Outcome::Bought, orders.back());
    });
  }
  void AskForOrders(OrdersAnswer answer) override {
    answers.push_back([=, this] { answer(orders); });
  }
  void Confirm(const Order& order) override {
    std::erase_if(orders, [&](const Order& other) { return other.number == order.number; });
  }
  void Poll() override {
    // The queue is emptied first, so an answer that asks again waits for the next Poll().
    for (const auto& answer : std::exchange(answers, {})) answer();
  }

 private:
  List<Order>& orders;
  List<std::function<void()>> answers;
};
