#pragma once

#include <functional>
#include <string>

#include "engine/base/list.h"

// Somebody outside the game who sells things for it. Each request is answered once, in a later frame.
class Store {
 public:
  struct Product {
    std::string id;
    std::string price;  // as it is shown: "149 RUB", or the key of a text
    double amount = 0;
    std::string currency;  // "RUB"; none when nothing is charged
  };
  // Something that was bought.
  struct Order {
    std::string number;  // no other order ever has the same
    std::string product;
  };
  enum class Outcome { Bought, Cancelled, Failed };

  using ProductsAnswer = std::function<void(const List<Product>&)>;
  using BuyAnswer = std::function<void(Outcome, const Order&)>;  // no order unless something was bought
  using OrdersAnswer = std::function<void(const List<Order>&)>;
  using ConfirmAnswer = std::function<void(bool isConfirmed)>;

  virtual ~Store() = default;

  // Nobody is led uninvited to one that doesn't.
  virtual bool Charges() const = 0;
  // What it doesn't sell is missing in the answer.
  virtual void AskForProducts(const List<std::string>& ids, ProductsAnswer answer) = 0;
  // Shows the player a page of its own, on which he decides.
  virtual void Buy(const std::string& product, BuyAnswer answer) = 0;
  // All that was bought and never confirmed, and what the player owns for ever.
  virtual void AskForOrders(OrdersAnswer answer) = 0;
  // It was handed over, and cannot get lost any more.
  virtual void Confirm(const Order& order, ConfirmAnswer answer) = 0;
  // The player has begun a new game.
  virtual void OnResetProgress() = 0;

  // Once a frame: gives the answers that have come.
  virtual void Poll() = 0;
};
