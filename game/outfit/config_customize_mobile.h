#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/core/singleton.h"

class CustomizeItemMobile;
class DealButton;
class EquipSlot_new;
class HelpContentData;
class InfoShipParamsMobile;
class Label;
class ShipStage;
class ShowpieceRow;
struct Tovar;

// The shipyard, with the ship on the water behind it. Here the captain looks at other ships, buys and sells
// them, and changes into them (config_customize_ships.cpp). From here he also comes to the looks of the one
// that he sails, which have a view of their own.
class ConfigCustomizeMobile : public SingletonBehaviour<ConfigCustomizeMobile> {
 public:
  static inline bool isShipsView = false;

  void SetShipsView();
  void SetCustomizeView();

  // Another ship is chosen: she is seen at once.
  void ShowChosen();
  // By keys and pad: buys her at once. With his own he has a choice, and is led to it.
  void PressChosen();
  void BuySellButtonOnClick();
  void ChooseButtonClick();
  void RepairButtonOnClick();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override { SetShipsView(); }
  void OnDisabled() override { isShipsView = false; }

 private:
  // After a change: the same ship stays chosen.
  void Refresh();
  void Buy(const Tovar& ship);
  void Sell(const Tovar& ship);
  void ShowDeals(const CustomizeItemMobile& tile) const;
  // Whether she is his, what she costs besides gold, or where she can be had.
  std::string RemarkOn(const CustomizeItemMobile& tile) const;

  // config_customize_ships.cpp
  void Compare(const Tovar& ship, const Tovar& own) const;
  void AskToChange(const Tovar& ship, int stack);
  void ChangeShip(int stack);
  // Without them she does less than the numbers say. Empty when he has enough.
  static std::string MenWantedBy(const Tovar& ship);
  static void TellNeeds(const Tovar& ship);

  Ref<Object> ShipsView, CustomizeView;
  Ref<HelpContentData> HelpData;
  Ref<EquipSlot_new> Hull;  // that of the ship which he sails
  Ref<ShowpieceRow> Ships;
  Ref<ShipStage> Stage;
  Ref<InfoShipParamsMobile> Numbers;
  List<Ref<Label>> SlotCounts;  // sails, plating, cannons and artefacts
  Color same, better, worse;    // than on his own ship
  Ref<Label> shipTitleText, actionText;
  Ref<DealButton> BuyButton, SellButton, RepairButton;
  Ref<Object> ChooseButton;
  const Tovar* newShip = nullptr;     // he has bought her, and not taken a helm since
  const Tovar* formerShip = nullptr;  // with which a new one is compared when he has just left her
};
