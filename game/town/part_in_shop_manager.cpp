/*
 * Sells the captain a share in the town where he is, and pays him for it as the hours pass. A
 * click goes from OnPurchaseClick through one question, or two if he already holds a share, to
 * ShopPurchased, and IfStillHere checks each answer. The share lives in the profile's ShopsList.
 * HourPass pays the amount that CheckForPaymentDecrease last set, and OnLate tells him of a
 * change.
 */
#include "game/town/part_in_shop_manager.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/events/our_town.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/large_sum.h"
#include "game/save/saves_manager.h"
#include "game/town/shop_requirements.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/map_loader.h"

static const ComponentClass<PartInShopManager> registered("PartInShopManager");

using Shop = SaveDataPartInShopManager::Shop;

namespace {

List<Shop>& Shares() { return SavesManager::Profile()->partInShopManager.ShopsList; }

int Regard(int faction) { return SavesManager::Fractions().fractionToPlayer[faction]; }

std::string Words(std::string_view key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

}  // namespace

void PartInShopManager::Fields(FieldList& f) {
  f.Content("shopStarValue", &PartInShopManager::shopStarValue);
  f.Content("shopStarPayment", &PartInShopManager::shopStarPayment);
  f.Content("minFractionLevel", &PartInShopManager::minFractionLevel);
  f.Content("payOffHours", &PartInShopManager::payOffHours);
  f.Operation("OnPurchaseClick", &PartInShopManager::OnPurchaseClick);
}

// ---- what the town sells

// The marker on the chart shows how large a town is.
int PartInShopManager::CurCityStars() {
  // The icons for town sizes start at another number in the new world, so the base must match the
  // map. A marker equal to the first icon gives 0, and one two higher gives 2. Other markers can
  // give a number below 0 or past the price list, so test the result before it serves as an index.
  bool isNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  EventIcons first = isNewWorld ? EventIcons::DlcTown1 : EventIcons::Town1;
  return Events::Town_Event->SCR[Events::Town_EXE].param_int[2] - static_cast<int>(first);
}

bool PartInShopManager::ShouldShowBuyButton() const {
  if (!Events::InTown || Events::InTownFortFraction < 0 || OurTown::InOurTown()) return false;
  int stars = CurCityStars();
  // The lookups by stars in the purchase rely on these bounds and don't test them again. Only
  // shopStarValue is measured, so shopStarPayment and minFractionLevel need at least as many
  // entries.
  return stars >= 0 && stars < shopStarValue.Count() &&
         std::ranges::find(Shares(), Events::Town_Event->ID, &Shop::city) == Shares().end();
}

bool PartInShopManager::IsEnoughMoney() const {
  return SavesManager::Profile()->IsEnoughPiastres(shopStarValue[CurCityStars()], false);
}

int PartInShopManager::MissingRegard() const {
  return minFractionLevel[CurCityStars()] - Regard(Events::InTownFortFraction);
}

// ---- the purchase

void PartInShopManager::OnPurchaseClick() {
  if (!ShouldShowBuyButton()) return;
  const int stars = CurCityStars(), masters = Events::InTownFortFraction;
  Ref<ShopRequirements> card = ShopRequirements::Make();
  card->PersonalizeWindowForShop(shopStarValue[stars], minFractionLevel[stars], masters, IsEnoughMoney(),
                                 MissingRegard() <= 0);
  auto words = [&](const char* key) {
    return FillPlaceholder(Words(key), 0, ToText(shopStarPayment[stars]));
  };
  if (CanBuyShop()) {
    V_Message& question =
        V_Message::ShowMessage(words("buy_shop_part"), "buy", "no",
                               IfStillHere(&PartInShopManager::CheckPreviousAndBuy), {}, card->Owner())
            .Entitle(Events::Town_Event->NAME);
    if (IsLargeSum(shopStarValue[stars], SavesManager::Profile()->piastresAmount)) question.BeginOnSecond();
    return;
  }
  std::string gold = Int32Extensions::ToStringWithThousands(SavesManager::Profile()->piastresAmount);
  std::string text = FillPlaceholder(words("cant_afford_shop"), 1, gold);
  V_Message::ShowMessage(FillPlaceholder(text, 2, ToText(Regard(masters))), "ok", {}, card->Owner())
      .Entitle(Events::Town_Event->NAME);
}

// The answer may come late: the ship lies elsewhere, or the gold is spent.
V_delegate PartInShopManager::IfStillHere(void (PartInShopManager::*next)()) {
  return {this, [this, next, town = Events::Town_Event] {
            // The town is noted when the question is put, so an answer given in another one does
            // nothing. If he can no longer buy here, OnPurchaseClick starts again and shows the
            // refusal instead of the next step.
            if (Events::Town_Event != town) return;
            CanBuyShop() ? (this->*next)() : OnPurchaseClick();
          }};
}

void PartInShopManager::CheckPreviousAndBuy() {
  if (Shares().empty()) return ShopPurchased();
  std::string question = FillPlaceholder(Words("swap_shops"), 0, ToText(shopStarPayment[CurCityStars()]));
  question = FillPlaceholder(question, 1, ToText(Shares()[0].ammountOfPayment));
  V_Message::ShowMessage(question, "yes", "no", IfStillHere(&PartInShopManager::ShopPurchased))
      .Entitle(Events::Town_Event->NAME)
      .BeginOnSecond();
}

void PartInShopManager::ShopPurchased() {
  // Gold and regard are not tested here, so the caller must have done it just before, as
  // IfStillHere does.
  const int stars = CurCityStars(), price = shopStarValue[stars];
  SaveDataProfile& profile = *SavesManager::Profile();
  Shares().clear();
  profile.partInShopManager.AddShop(Events::Town_Event->ID, Events::InTownFortFraction, stars, payOffHours,
                                    shopStarPayment[stars]);
  profile.ChangePiastres(-price, false, false);
  Analytics::EventPiastrOut("TownShopShare", price);
  ConfigPanel::Chime();
}

// ---- what it pays

void PartInShopManager::HourPass() {
  SaveDataProfile& profile = *SavesManager::Profile();
  for (Shop& share : Shares()) {
    // With 2 hours left the count drops to 1 and nothing is paid; with 1 left it reaches 0, pays
    // and starts again from payOffHours. A share that pays 0 restarts its count as well.
    if (--share.hoursTillPayment > 0) continue;
    share.hoursTillPayment = payOffHours;
    if (share.ammountOfPayment == 0) continue;
    profile.ChangePiastres(share.ammountOfPayment, false, false);
    Analytics::EventPiastrIn("TownShopShare", share.ammountOfPayment);
    std::string from = " " + Words("share") + " · " + Words(share.city);
    V_Notify::AddNotify(Toast::OfChange(V_Notify::singletone->Piastr_Icon, share.ammountOfPayment, from));
  }
}

void PartInShopManager::CheckForPaymentDecrease() {
  for (Shop& share : Shares()) {
    // The search starts from the town's own level each time, so the payment can rise again as well
    // as fall. With levels of 10, 20 and 30 and a regard of 25, a share of level 2 gets the
    // payment of level 1. Below the lowest level stars becomes -1 and the payment 0.
    int stars = std::min(share.levelOfCity, shopStarPayment.Count() - 1);
    while (stars >= 0 && Regard(share.fraction) <= minFractionLevel[stars]) --stars;
    int before = std::exchange(share.ammountOfPayment, stars < 0 ? 0 : shopStarPayment[stars]);
    // The first old amount stays until it is told, so several changes in a row make one message.
    // An old amount of 0 counts too, because the optional is tested and not its number.
    if (before != share.ammountOfPayment && !toldPayment) toldPayment = before;
  }
}

void PartInShopManager::OnLate() {
  if (!toldPayment || Now::Combat() || Now::Boarding()) return;
  // Emptied before the comparison, so a payment that is back at its old amount is forgotten
  // without a message.
  int before = *std::exchange(toldPayment, {});
  if (Shares().empty() || Shares()[0].ammountOfPayment == before) return;
  const Shop& share = Shares()[0];
  std::string news = Words(share.ammountOfPayment > before ? "shopPayMore" : "shopWillPayLess");
  news = FillPlaceholder(news, 0, V_Localization::GetTextLang("fracName" + ToText(share.fraction)));
  V_Message::ShowMessage(FillPlaceholder(news, 1, ToText(share.ammountOfPayment)), "ok").Entitle(share.city);
}
