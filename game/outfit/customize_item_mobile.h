#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"
#include "game/outfit/tovar_data.h"

class Image;
class Label;
class ShowpieceRow;
struct Showpiece;
struct Sprite;

// A tile with a ship, a look or a faction's flag: its picture, and whether the captain has it, could have it
// here, and for how much. It stands in a ShowpieceRow, of which one tile is chosen.
class CustomizeItemMobile : public UiPart, public PressTarget {
 public:
  enum class States {
    CanEquip = 0,
    Equipped = 1,
    CanBuy = 2,
    CanSellOrEquip = 3,
    Locked = 4,              // cannot be had here; an empty tile is locked too
    CanRewarded = 6,         // for sale, and also had for reading a handbill
    NotAvailableAtPort = 8,  // sold in other towns
  };

  TovarData goods;  // none: an empty place, which cannot be pressed

  void Show(const Showpiece& piece);
  void Mark(bool isChosen) const;
  States State() const { return state; }
  bool IsOwned() const { return goods.TovarIndex >= 0; }

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnPointerDown(const Pointer&) override;
  void ChooseMe();
  void ClickOnMe();

 private:
  void ShowBadge() const;
  void ShowPrice() const;
  ShowpieceRow& Row() const;

  States state = States::Locked;
  Ref<Object> Chosen, Price;
  Ref<Image> iconImage, stateImage, stateSubImage;
  Ref<Label> count, priceText;  // a count is shown from two on
  Asset<Sprite> greenStateSprite, plainStateSprite, ownedSprite, lockedSprite, readSprite;
  Color enough, lacking;  // of the price, and of one beyond his means
};
