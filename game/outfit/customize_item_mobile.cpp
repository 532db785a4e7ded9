#include "game/outfit/customize_item_mobile.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/showroom.h"

static const ComponentClass<CustomizeItemMobile, UiPart> registered("CustomizeItemMobile");

void CustomizeItemMobile::Fields(FieldList& f) {
  f.Content("toggle", &CustomizeItemMobile::toggle);
  f.Content("iconImage", &CustomizeItemMobile::iconImage);
  f.Content("stateImage", &CustomizeItemMobile::stateImage);
  f.Content("count", &CustomizeItemMobile::count);
  f.Content("equippedSprite", &CustomizeItemMobile::equippedSprite);
  f.Content("canBuySprite", &CustomizeItemMobile::canBuySprite);
  f.Content("canSellSprite", &CustomizeItemMobile::canSellSprite);
  f.Content("lockedSprite", &CustomizeItemMobile::lockedSprite);
  f.Content("shipSprite", &CustomizeItemMobile::shipSprite);
}

void CustomizeItemMobile::Show(const Showpiece& piece) {
  goods = piece.goods;
  ConfigPanel::SetIconTovar(goods.Tovar_, iconImage, true);
  count->SetText(piece.count > 1 ? ToText(piece.count) : "");
  SetState(piece.state);
}

void CustomizeItemMobile::SetState(States next) {
  state = next;
  auto badge = [this]() -> Asset<Sprite> {
    switch (state) {
      case States::Equipped:
        return equippedSprite;
      case States::CanBuy:
      case States::CanRewarded:
        return canBuySprite;
      case States::CanSellOrEquip:
        return canSellSprite;
      case States::Locked:
        return lockedSprite;
      case States::NotAvailableAtPort:
        return shipSprite;
      case States::CanEquip:
        break;
    }
    return {};
  }();
  stateImage->Owner().SetActive(static_cast<bool>(badge));
  stateImage->SetSprite(badge);
}
