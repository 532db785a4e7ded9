#pragma once

#include <optional>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

// Shares in the trade of towns. One costs gold once, and then pays some every week: the better those who hold
// the town think of the captain, the more. He can have one; the next takes its place.
class PartInShopManager : public Component {
 public:
  static inline Ref<PartInShopManager> Singleton;

  // ---- by the stars of a town, from 0

  List<int> shopStarValue, shopStarPayment;  // what it costs, and what it pays each time
  List<int> minFractionLevel;                // the reputation that it takes
  int payOffHours = 164;                     // from one payment to the next

  // ---- in the town where the ship lies

  // The town sells a share, and the captain's is another one.
  bool ShouldShowBuyButton() const;
  // Below 0 the town is too small to have shares.
  static int CurCityStars();
  bool IsEnoughMoney() const;
  int MissingRegard() const;  // none: 0 or less
  bool CanBuyShop() const { return IsEnoughMoney() && MissingRegard() <= 0; }
  // Says what it would cost and pay, and sells it to a captain who can have it.
  void OnPurchaseClick();

  // ---- as time passes

  // Counts the hours to the next payment.
  void HourPass();
  // Whoever thinks less of the captain pays him less. He hears of it when no enemy is near.
  void CheckForPaymentDecrease();

  static void Fields(FieldList& f);
  void OnCreated() override { Singleton = this; }
  void OnLate() override;

 private:
  V_delegate IfStillHere(void (PartInShopManager::*next)());
  void CheckPreviousAndBuy();
  void ShopPurchased();

  std::optional<int> toldPayment;  // what the captain believes, while that is wrong
};
