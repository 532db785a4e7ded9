#pragma once

#include <functional>
#include <string>

#include "engine/base/list.h"

// Somebody outside the game who sells things for it. Each request is answered once, in a later frame.
class Store {
 public:
  struct Product {
    std::string price;  // as it is shown: "149 RUB", or the key of a text
    double amount = 0;
    std::string currency;  // "RUB"; none when nothing is charged
  };
  // Something that was bought.
  struct Order {
    std::string number;  // no other order ever has the same, at no store
    std::string product;
    int count = 1;
    bool isPaid = false;     // with money
    bool isForever = false;  // the store goes on telling of it
  };
  enum class Outcome {
    Bought,
    Cancelled,
    Failed,
    Elsewhere,  // a page outside the game is open for it; once that is paid, it is among the orders
  };

  using BuyAnswer = std::function<void(Outcome, const Order&)>;  // no order unless something was bought
  using OrdersAnswer = std::function<void(const List<Order>&)>;

  virtual ~Store() = default;

  // Nobody is led uninvited to one that doesn't.
  virtual bool Charges() const = 0;
  // None for what it doesn't sell, or not just now.
  virtual const Product* Find(const std::string& product) const = 0;
  // Shows the player a page of its own, on which he decides.
  virtual void Buy(const std::string& product, BuyAnswer answer) = 0;
  // Whether its page outside the game is still open, as far as is known. Buying it again shows that.
  virtual bool IsOpen(const std::string& /*product*/) const { return false; }
  // All that was bought and never confirmed, and what the player owns for ever.
  virtual void AskForOrders(OrdersAnswer answer) = 0;
  // The captain has it now. What other stores have sold is none of its business, here and below.
  virtual void OnGranted(const Order& /*order*/) {}
  // It cannot get lost any more. If the store doesn't hear this, it tells of the order again.
  virtual void Confirm(const Order& order) = 0;
  // The player has begun a new game.
  virtual void OnResetProgress() {}

  // Once a frame: gives the answers that have come.
  virtual void Poll() = 0;
};
