#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "game/core/in_game_events.h"
#include "game/shop/free/offerwall.h"

// Leads the captain to the wall of offers, and brings him the gold for what he has earned there: on a page
// that comes when he next looks at his chart with nothing else open.
class TapjoyHolder : public Component {
 public:
  static inline Ref<TapjoyHolder> singleton;
  static inline bool isTapJoyActive = false;  // it is on the screen

  // How much gold can still be earned there.
  int Offers() const { return wall->Offers(); }
  void ShowContent();
  // Asks what he has earned and not been paid yet.
  void GetCurrencyBalance();
  // From now on offers come from there.
  void GoTo(std::unique_ptr<Offerwall> next);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnDestroyed() override;
  void OnFrame() override;

 private:
  void OnProfileLoaded(InGameEventValue);
  void ShowReward();
  // Turns so much of it into gold.
  void SpendCurrency(int value);

  std::unique_ptr<Offerwall> wall;
  int current_balance = 0;  // that no page has told him of
  bool isPaying = false;    // from that page until the gold has come: one payment at a time
};
