/*
 * Shows a shop card whose price is watching an advertisement, and how long the player must wait
 * for the next one. WindowUpdate looks up the logic for the card's reward and hides the card if
 * there is no offer. After that the button is checked each frame, but redrawn only when the
 * minutes shown change.
 */
#include "game/shop/free/free_ads_card.h"

#include <optional>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/shop/free/free_ads_logic.h"

static const ComponentClass<FreeAdsBundleWindow, BundleWindow> registered("FreeAdsBundleWindow");

template <>
struct EnumNames<Advertising::RewardType> {
  using enum Advertising::RewardType;
  static constexpr std::pair<const char*, Advertising::RewardType> values[] = {{"gold", FreeGoldAds},
                                                                               {"scrolls", FreeScrollAds}};
};

void FreeAdsBundleWindow::Fields(FieldList& f) {
  BundleWindow::Fields(f);
  f.Content("reward", &FreeAdsBundleWindow::reward);
  f.Content("Amount", &FreeAdsBundleWindow::Amount);
  f.Content("Reading", &FreeAdsBundleWindow::Reading);
  f.Content("NoTime", &FreeAdsBundleWindow::NoTime);
}

void FreeAdsBundleWindow::WindowUpdate() {
  logic = FreeAdsLogic::Of(reward);
  // Without logic the card is switched off and the next line returns, so below it logic is not
  // null.
  Owner().SetActive(logic && logic->IsOffered());
  if (!Owner().IsActive()) return;
  Amount->SetText(Int32Extensions::ToStringWithThousands(logic->Gift().count));
  // Neither a wait nor the -1 for unknown, so the call that follows is sure to draw the button.
  minutes = -2;
  ShowButton();
}

// In whole minutes, for most of them count only while he sails.
void FreeAdsBundleWindow::ShowButton() {
  constexpr int unknown = -1, hour = 60;
  std::optional<int> seconds = logic->SecondsLeft();
  // Rounded up, so that 1 second still shows as 1 minute, 61 seconds as 2, and 0 means that the
  // wait is really over.
  int left = seconds ? (*seconds + 59) / 60 : unknown;
  if (std::exchange(minutes, left) == left) return;
  BtnBuy->interactable = left == 0;
  Reading->SetActive(left == 0);
  BtnBuy->Owner().SetActive(left != unknown);
  NoTime->SetActive(left == unknown);
  if (left <= 0) return price->SetText(V_Localization::GetTextLang("booster_free"));
  std::string text = V_Localization::GetTextLang(left < hour ? "free_ads_minutes" : "free_ads_hours");
  // Hours are rounded up too: 59 stays 59 minutes, 60 is 1 hour and 61 is 2.
  price->SetText(FillPlaceholder(text, 0, ToText(left < hour ? left : (left + hour - 1) / hour)));
}

void FreeAdsBundleWindow::OnFrame() {
  if (logic) ShowButton();
}

void FreeAdsBundleWindow::OnButtonBuyClick() { logic->Watch(); }
