#pragma once

#include <memory>

#include "game/store/store.h"

// Several stores, as one. Each thing is bought at the first one that sells it just now, and whatever was
// bought at any of them is handed over.
class Stores final : public Store {
 public:
  // Those whose servers the player has named. Only who names none gets ours, which gives everything away.
  static std::unique_ptr<Store> OfThisPlayer();

  explicit Stores(List<std::unique_ptr<Store>> stores) : stores(std::move(stores)) {}

  bool Charges() const override;
  const Product* Find(const std::string& product) const override;
  void Buy(const std::string& product, BuyAnswer answer) override;
  bool IsOpen(const std::string& product) const override;
  void AskForOrders(OrdersAnswer answer) override;
  void OnGranted(const Order& order) override;
  void Confirm(const Order& order) override;
  void OnResetProgress() override;
  void Poll() override;

 private:
  // None when nobody sells it.
  Store* SellerOf(const std::string& product) const;

  List<std::unique_ptr<Store>> stores;
};
