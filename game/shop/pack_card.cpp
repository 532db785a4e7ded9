/*
 * Fills a card with the pack on offer under its bundleID, or with the one that follows it.
 * WindowUpdate() makes that choice and draws everything from it, so it has to run before the
 * price, the contents or the button are used; afterwards OnFrame() only keeps the hours up to
 * date. A sale sells another pack in place of the shown one, so the price and the purchase both go
 * by the pack of the sale.
 */
#include "game/shop/pack_card.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/picture/ahead.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/shop/item_button_in_bundle.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"

static const ComponentClass<PackCard, BundleWindow> registered("PackCard");

void PackCard::Fields(FieldList& f) {
  BundleWindow::Fields(f);
  f.Content("bundleID", &PackCard::bundleID);
  f.Content("picture", &PackCard::picture);
  f.Content("nextPicture", &PackCard::nextPicture).Optional();
  f.Content("Title", &PackCard::Title);
  f.Content("Item", &PackCard::Item);
  f.Content("SaleStar", &PackCard::SaleStar);
  f.Content("SaleStarText", &PackCard::SaleStarText);
  f.Content("priceOld", &PackCard::priceOld);
  f.Content("timerText", &PackCard::timerText);
}

// Goes by bundleID and not by the shown pack, so it also answers for a card that is hidden or not
// filled yet. The id has to be one that Pack knows.
ECategory PackCard::GetCategory() const { return Pack::Find(bundleID)->category; }

Asset<Sprite> PackCard::Picture() const { return pack && pack->follows ? nextPicture : picture; }

void PackCard::Expect() const { Ahead::Ask(Picture()); }

const Pack* PackCard::Offered() const {
  // If both the pack and its follower are on offer, the one that comes first in Pack::All() is
  // shown.
  for (const Pack& one : Pack::All())
    if ((one.id == bundleID || (one.follows && one.follows == bundleID)) && Purchaser::IsOffered(one))
      return &one;
  return nullptr;
}

void PackCard::WindowUpdate() {
  pack = Offered();
  Owner().SetActive(pack != nullptr);
  if (!pack) return;
  background->SetSprite(Picture());
  bool isLast = Purchaser::IsLastChance(*pack);
  Title->SetText(V_Localization::GetTextLang(pack->id));
  bundleText->SetText(
      V_Localization::GetTextLang(isLast ? "pack_last_chance" : std::string(pack->id) + "_desc"));
  ShowContents();
  ShowPrice();
  // Differs from the 0 of a pack without a time, so ShowTime() does not return early and writes
  // the text for the new pack.
  hours = -1;
  ShowTime();
}

void PackCard::ShowContents() const {
  List<Pack::Item> contents = Purchaser::ContentsOf(*pack);
  for (int i = 0; i < Item.Count(); ++i) {
    // All buttons are switched off first, and Show() switches on those in use. Contents beyond the
    // number of buttons are not shown.
    Item[i]->Owner().SetActive(false);
    if (i < contents.Count()) Item[i]->Show(contents[i].id, contents[i].count);
  }
}

// Where nothing has a price, nothing is cheaper than before.
void PackCard::ShowPrice() const {
  std::optional<Purchaser::Sale> sale;
  std::string percent;
  if (Purchaser::Charges()) {
    // A running sale goes before the pack's own discount. Its percent is a text whose sign is
    // exchanged for the device's, while a discount of 20 becomes "-20" with that sign added.
    sale = Purchaser::FindSale(*pack);
    if (sale)
      percent = ReplaceAll("-" + sale->percent, "%", Culture::device.percent);
    else if (pack->discount > 0)
      percent = "-" + ToText(pack->discount) + Culture::device.percent;
  }
  SaleStar->SetActive(!percent.empty());
  SaleStarText->SetText(percent);
  const Pack& bought = sale ? *sale->pack : *pack;
  bool isPageOpen = Purchaser::IsPageOpen(bought);
  price->SetText(isPageOpen ? V_Localization::GetTextLang("purchase_page") : Purchaser::PriceOf(bought));
  // While the purchase page is open the button no longer tells the price, so the description does.
  // This overwrites the text that WindowUpdate() has set, so it has to come after it.
  if (isPageOpen)
    bundleText->SetText(
        FillPlaceholder(V_Localization::GetTextLang("purchase_open"), 0, Purchaser::PriceOf(bought)));
  priceOld->Owner().SetActive(sale && !isPageOpen);
  priceOld->SetText(Purchaser::PriceOf(*pack));
  BtnBuy->interactable = Purchaser::IsInStock(*pack);
}

static const char* WordOf(Pack::Limit limit) {
  switch (limit) {
    case Pack::Limit::None:
      return nullptr;
    case Pack::Limit::Once:
      return "pack_once";
    case Pack::Limit::FirstGold:
      return "pack_first_gold";
  }
  return nullptr;
}

// In whole hours: nobody shall feel pushed.
void PackCard::ShowTime() {
  std::optional<double> seconds = Purchaser::SecondsLeft(*pack);
  // Rounded up: 5400 seconds are 2 hours, and the last minute still counts as 1.
  int left = seconds ? static_cast<int>(std::ceil(*seconds / 3600)) : 0;
  // This runs every frame, but the text is made anew only when the hour has changed.
  if (std::exchange(hours, left) == left) return;
  const char* limit = WordOf(pack->limit);
  timerText->Owner().SetActive(left > 0 || limit);
  if (left <= 0) return timerText->SetText(limit ? V_Localization::GetTextLang(limit) : "");
  constexpr int day = 24;
  // Days are rounded down: 24 hours stay "24 h.", 47 become "1 d." and 48 become "2 d.".
  std::string time = left > day ? ToText(left / day) + " " + V_Localization::GetTextLang("d.")
                                : ToText(left) + " " + V_Localization::GetTextLang("h.");
  const char* text = Purchaser::IsInStock(*pack) ? "pack_stays" : "pack_returns";
  timerText->SetText(FillPlaceholder(V_Localization::GetTextLang(text), 0, time));
}

void PackCard::OnFrame() {
  if (pack) ShowTime();
}

void PackCard::OnButtonBuyClick() {
  // The sale is looked up at the tap, by the same rule as in ShowPrice(): where nothing has a
  // price there is no sale, and the shown pack itself is taken.
  std::optional<Purchaser::Sale> sale = Purchaser::Charges() ? Purchaser::FindSale(*pack) : std::nullopt;
  Purchaser::Instance->BuyProduct(sale ? *sale->pack : *pack);
}

void PackCard::OnBackgroundClick() { World::First<ShopDialogNew>()->LookClosely(*this); }
