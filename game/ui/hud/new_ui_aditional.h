#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "game/core/v_delegate.h"
#include "game/ui/hud_panels.h"

class Template;

// The root of all that is shown over the sea, the map and the towns: what keys and buttons order there, and,
// in new_ui_aditional_panels.cpp, which panel is seen when.
class NEW_UI_aditional : public HudPanels {
 public:
  static inline Ref<NEW_UI_aditional> singletne;

  // What a lesson hides, whatever the rules say.
  bool hideFight = false, hideFight_Controll = false, hideInfoBar = false, hideConf = false;
  bool hideFracChange = false, hideJournal = false, hideSwitchToMap = false, hidePickUp = false;
  bool isDisabledRightClickRotation = false;

  // ---- orders (new_ui_aditional_orders.cpp)

  void Call_Journal();
  // From the map back to the sea, and then on.
  void Ship_Map_TimeGoStop(V_delegate addIt);
  // The map's key: enters the place where the ship stands, else takes a fight on offer, else does the same.
  void Ship_Map_TimeGoStop_nodelegat();
  // Opens the shop where it has gold for nothing.
  void OnGoldClicked();
  // For the reports: where the player runs out of gold, or else of scrolls; empty where he pays with neither.
  std::string GetResourceShopSource(bool isCoin) const;
  std::string GetCurrentScreenName() const;
  // Opens the window of goods: 0 the ship's, 1 the market's, 2 the warehouse's.
  void onHoldPointUP(int window);
  // Shows our other games in the browser. The button is only there when the player has named their page.
  static void OnClickCrossPromo();

  bool hasCatalogue = false;

  // ---- its life

  // The names of those that are seen.
  std::string ShownPanels() const;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;

 private:
  void HandOverKeys();

  Ref<Object> keyHolder;  // the guns, the loot, or what there is to do in peace
  float sinceChart = 60;  // in real seconds, since that was left
};
