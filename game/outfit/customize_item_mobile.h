#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"
#include "game/outfit/tovar_data.h"

class Image;
class Label;
class Toggle;
struct Showpiece;
struct Sprite;

// A tile with a ship, a look or a faction's flag: its picture, and whether the captain has it. One of its
// neighbours is chosen.
class CustomizeItemMobile : public UiPart {
 public:
  enum class States {
    CanEquip = 0,
    Equipped = 1,
    CanBuy = 2,
    CanSellOrEquip = 3,
    Locked = 4,  // cannot be had here; an empty tile is locked too
    CanRewarded = 6,
    NotAvailableAtPort = 8,  // sold in other towns
  };

  void Show(const Showpiece& piece);
  void SetState(States next);
  States State() const { return state; }
  // None on an empty tile.
  TovarData goods;

  Ref<Toggle> toggle;

  static void Fields(FieldList& f);

 private:
  States state = States::CanEquip;
  Ref<Image> iconImage, stateImage;
  Ref<Label> count;  // from two on
  Asset<Sprite> equippedSprite, canBuySprite, canSellSprite, lockedSprite, shipSprite;
};
