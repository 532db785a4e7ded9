/*
 * Draws one tile of a showroom row and tells the row when it is touched or pressed. Show stores
 * the goods and their state, from which the badge and the price are then worked out. When the
 * captain's gold changes, the price is drawn again from what was stored. Choosing is left to the
 * ShowpieceRow above, which the tile needs for every touch and press of its goods.
 */
#include "game/outfit/customize_item_mobile.h"

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/showpiece_row.h"
#include "game/outfit/showroom.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"

static const ComponentClass<CustomizeItemMobile, UiPart> registered("CustomizeItemMobile");

void CustomizeItemMobile::Fields(FieldList& f) {
  f.Content("Chosen", &CustomizeItemMobile::Chosen);
  f.Content("Price", &CustomizeItemMobile::Price);
  f.Content("iconImage", &CustomizeItemMobile::iconImage);
  f.Content("stateImage", &CustomizeItemMobile::stateImage);
  f.Content("stateSubImage", &CustomizeItemMobile::stateSubImage);
  f.Content("count", &CustomizeItemMobile::count);
  f.Content("priceText", &CustomizeItemMobile::priceText);
  f.Content("greenStateSprite", &CustomizeItemMobile::greenStateSprite);
  f.Content("plainStateSprite", &CustomizeItemMobile::plainStateSprite);
  f.Content("ownedSprite", &CustomizeItemMobile::ownedSprite);
  f.Content("lockedSprite", &CustomizeItemMobile::lockedSprite);
  f.Content("readSprite", &CustomizeItemMobile::readSprite);
  f.Content("enough", &CustomizeItemMobile::enough);
  f.Content("lacking", &CustomizeItemMobile::lacking);
  f.Operation("ChooseMe", &CustomizeItemMobile::ChooseMe);
  f.Operation("ClickOnMe", &CustomizeItemMobile::ClickOnMe);
}

void CustomizeItemMobile::OnCreated() {
  ProfileNews::GoldCounted.Add(this, [this](int) {
    // A tile that is not running skips the news; the next Show works out its price anyway.
    if (IsRunning()) ShowPrice();
  });
}

void CustomizeItemMobile::Show(const Showpiece& piece) {
  // Goods and state come first, since ShowBadge and ShowPrice read them from the tile.
  goods = piece.goods;
  state = piece.state;
  ConfigPanel::SetIconTovar(goods.Tovar_, iconImage, true);
  count->SetText(piece.count > 1 ? ToText(piece.count) : "");
  ShowBadge();
  Get<Button>()->interactable = goods.Tovar_;
  ShowPrice();
}

void CustomizeItemMobile::ShowPrice() const {
  // Zero stands for no price. An empty tile is Locked without goods, so it passes both branches
  // and keeps it.
  int price = 0;
  if (state == States::CanBuy || state == States::CanRewarded)
    price = ConfigPanel::PriceToBuy(*goods.Tovar_, 1);
  else if (state == States::Locked && goods.Tovar_)
    // What he could sail is worth saving for, wherever it is sold.
    price = Showroom::PriceElsewhere(*goods.Tovar_);
  bool isPriced = price > 0;
  Price->SetActive(isPriced);
  // The price stands below the picture.
  iconImage->Rectangle().SetOffsets({12, isPriced ? 28.0f : 12.0f}, {-12, isPriced ? -4.0f : -12.0f});
  if (!isPriced) return;
  priceText->SetText(Int32Extensions::ToStringWithThousands(price));
  priceText->color = ConfigPanel::Profile().IsEnoughPiastres(price, false) ? enough : lacking;
}

// What is for sale has a price instead.
void CustomizeItemMobile::ShowBadge() const {
  // An empty tile is Locked as well; without the test for goods it would wear a lock.
  bool isElsewhere = goods.Tovar_ && (state == States::Locked || state == States::NotAvailableAtPort);
  bool isForReading = state == States::CanRewarded;
  stateImage->Owner().SetActive(IsOwned() || isElsewhere || isForReading);
  stateImage->SetSprite(state == States::Equipped ? greenStateSprite : plainStateSprite);
  // Reading goes before the lock, and the mark of ownership is what remains.
  stateSubImage->SetSprite(isForReading ? readSprite : isElsewhere ? lockedSprite : ownedSprite);
}

void CustomizeItemMobile::Mark(bool isChosen) const {
  Chosen->SetActive(isChosen);
  Get<Button>()->cursorBegins = isChosen;
}

ShowpieceRow& CustomizeItemMobile::Row() const { return *Owner().GetAbove<ShowpieceRow>(); }

void CustomizeItemMobile::OnPointerDown(const Pointer&) {
  if (goods.Tovar_) Row().touched.Raise(this);
}

void CustomizeItemMobile::ChooseMe() { Row().Choose(this); }

void CustomizeItemMobile::ClickOnMe() {
  // The choice is made first, so that whoever hears of the press can find this tile chosen.
  ChooseMe();
  Row().pressed.Raise(this);
}
