#pragma once

#include "game/store/ads/advertising.h"
#include "game/ui/bundle_window.h"

class FreeAdsLogic;

// A card of the shop for something that costs nothing but reading a handbill. While it can't be had, its
// button says for how long.
class FreeAdsBundleWindow : public BundleWindow {
 public:
  // Hides it where the shop doesn't have it.
  void WindowUpdate() override;
  void OnButtonBuyClick() override;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void ShowButton();

  Advertising::RewardType reward = {};
  Ref<Label> Amount;
  Ref<Object> Reading;  // the sign on its button that there is something to read
  Ref<Object> NoTime;   // in place of the button, while nobody knows the time

  Ref<FreeAdsLogic> logic;
  int minutes = 0;  // as the button says
};
