#pragma once

#include <string>

#include "engine/base/list.h"
#include "game/shop/free/offerwall.h"

struct SaveDataPurchases;

// The wall of offers that comes with the game: FreeWorkWindow. Its books are the captain's own record of what
// has been handed over to him, so they and his gold change in one save.
class FreeWorkWall final : public Offerwall {
 public:
  static constexpr int GoldForToast = 200;

  // Once in a game for each author.
  static bool HasDrunkTo(const std::string& author);
  static void DrinkTo(const std::string& author);
  static bool IsPaidFor(const std::string& author);
  // For a captain who begins anew: he may drink to all of them again.
  static void Forget(SaveDataPurchases& record);

  int Offers() const override;
  void Show(std::function<void()> onClosed) override;
  void AskForBalance(BalanceAnswer answer) override;
  void Spend(int amount, SpendAnswer answer) override;
  void Poll() override;

 private:
  List<std::function<void()>> answers;
};
