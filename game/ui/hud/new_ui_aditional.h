#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Button;
class Image;
class InputField;
class Label;
class Slider;
class Template;

// The root of all that is shown over the sea, the map and the towns: everybody reaches its panels here. Those
// whose screens are still to come are empty. Which of them are seen is one table, in
// new_ui_aditional_panels.cpp.
class NEW_UI_aditional : public Component {
 public:
  static inline Ref<NEW_UI_aditional> singletne;

  // ---- at sea, and in a fight

  Ref<Object> UI_fight_controll;  // the helm
  Ref<Object> UI_fight;           // the guns
  // Beside and around its fire button: how far each broadside is. The helm writes them.
  Ref<Label> ReloadTimeL, ReloadTimeR;
  Ref<Image> ReloadTimeL_img, ReloadTimeR_img;
  Ref<Object> UI_artefact_btns;
  Ref<Object> UI_fight_pickup;  // gathers the loot
  Ref<Object> UI_Zoom;          // the view through the spyglass
  Ref<Object> UI_Compass;
  Ref<Object> ui_InfoBar_Mobile;  // the state of the player's ship
  Ref<Object> UI_defeat;          // tells how it was lost
  Ref<Object> UI_fight_victory_speedUP, UI_morale, UI_fight_CanonsRotation;
  Ref<Object> buttonLandMoveStick;  // on foot

  // ---- the ways to other screens

  Ref<Object> BASE_PANEL_UP;               // gold, help and the way back: above every screen
  Ref<Object> UI_base_MENU_HELP, PauseBt;  // the menu's and the help's buttons
  Ref<Object> UI_base_down;                // the bar at the bottom
  Ref<Object> UI_journBtn, UI_SwitchToMap, UI_SwitchToWorld;
  Ref<Object> UI_fracBtnChange;
  Ref<Object> UI_ContaierDailyRewardAndHelpButton, UI_DailyReward_Button;
  Ref<Object> UI_liveops_event_btn;
  Ref<Label> UI_liveops_event_timer;
  Ref<Object> UI_offers_layout;  // a row of the store's offers
  Ref<Object> ShopHudButton, BoosterMenu, GoldRushIcon;
  Ref<Object> UI_chat_btn, UI_chat_list, crossPromoButton;
  Ref<Button> UI_PiastrMobileButton;  // the gold
  Ref<Object> UI_PiastrMobileButtonPlus, UI_PiastrMobileEffect;

  // ---- over the map, and in a town

  Ref<Object> UI_map, UI_town;
  Ref<Object> FightOffers;  // of the map
  Ref<Object> townInfo;     // describes a town on the map
  Ref<Object> Map_title;
  Ref<Label> Map_title_text;
  Ref<Image> Map_title_bg;
  Ref<Object> Heading;                                  // over a town or a screen: what it is called,
  Ref<Object> UI_top_title_parent, UI_fraction_parent;  // and whose town it is
  Ref<Label> UI_top_title, UI_fraction;
  Ref<Object> UI_top_alert, UI_RepairServ, UI_OdeeoAd;

  // ---- the screens of ship, hold and crew

  Ref<Object> UI_conf;     // what belongs to the ship while none of them is open
  Ref<Object> WayToHold;   // at sea
  Ref<Object> Buffs;       // in a town and over the map: what a totem has given the captain
  Ref<Object> OutfitTabs;  // the ways to them in a town, and from one to the next
  Ref<Object> UI_conf_equip, UI_conf_artef, UI_conf_qwest, UI_conf_skill;
  Ref<Object> UI_conf_decor, UI_conf_decor_mobile, UI_conf_team, UI_conf_team_mobile;
  Ref<Object> UI_trum_storage_market, UI_Hold_Window, UI_faction_change_mobile;
  Ref<Object> UI_slot_predlog;  // goods that fit a slot
  Ref<Object> UI_slot_details, UI_slot_details_BG;
  Ref<Object> UI_slot_Functions_FF_show_on_map, UI_slot_Functions_FF_show_on_map_mobile;
  Ref<Object> FF_PANEL;  // what can be done with the goods
  Ref<Object> FF_BuySimple, FF_BuySimple_price_all, FF_BuySimple_price;
  List<Ref<Object>> FF_BuySimple_tovar;
  List<Ref<Label>> FF_BuySimple_tovar_text;
  List<Ref<Image>> FF_BuySimple_tovar_icon;
  Ref<Object> FF_Sell, FF_Sell_price_all, FF_Sell_price;
  Ref<Object> FF_Equip, FF_Unequip, FF_ToShip, FF_ToStorage, FF_ThrowAway, FF_NoReconfig;
  Ref<Object> FF_Progressbar;
  Ref<Slider> FF_ProgressbarSlider;
  Ref<Label> FF_ProgressbarText;

  // ---- windows

  Ref<Object> UI_Journal;
  Ref<Object> UI_evnt_revard;  // an event's rewards
  Ref<Object> UI_RateMeDialog;
  Ref<Object> UI_email_window;  // asks where receipts shall go
  Ref<InputField> UI_email_field;
  Ref<Button> UI_email_confirm_btn, UI_email_cancle_btn;
  Ref<Object> UI_main_menu_grey, UI_user_main_ui_locker;  // keep fingers off all that is behind them

  // ---- lessons

  Ref<Object> taskWindow, highlightInterface, skipTutBtn;
  // What a lesson hides, whatever the rules say.
  bool hideFight = false, hideFight_Controll = false, hideInfoBar = false, hideConf = false;
  bool hideFracChange = false, hideJournal = false, hideSwitchToMap = false, hidePickUp = false;
  bool isDisabledRightClickRotation = false;
  // What content hides until there is something to open.
  bool hideShop = false, hideGoldRush = false, hideOffers = false;

  // ---- templates

  Asset<Template> PopupInfoViewMobileTemplate;  // explains a control that is held
  Asset<Template> equipSlotDrag, ghostShipsControllerTemplate, adTimerTemplate;
  Ref<Object> SpeedUpAdTimer;  // made of the last one

  // ---- orders (new_ui_aditional_orders.cpp)

  void Call_Journal();
  // From the map back to the sea, and then on.
  void Ship_Map_TimeGoStop(V_delegate addIt);
  // The map's key: enters the place where the ship stands, else takes a fight on offer, else does the same.
  void Ship_Map_TimeGoStop_nodelegat();
  // Hides the whole HUD, with the toasts and the zones on the water, or shows them again.
  static void ToggleUiDisplay();
  // Which screen this is; empty for the sea.
  void SetTopTitleOnMobile(std::string_view key);
  // Opens the shop.
  void OnGoldClicked();
  // For the reports: where the player runs out of gold, or else of scrolls; empty where he pays with neither.
  std::string GetResourceShopSource(bool isCoin) const;
  std::string GetCurrentScreenName() const;
  // Opens the window of goods: 0 the ship's, 1 the market's, 2 the warehouse's.
  void onHoldPointUP(int window);
  // Shows the maker's other games.
  static void OnClickCrossPromo();

  // ---- its life

  // The names of those that are seen.
  std::string ShownPanels() const;

  static void Fields(FieldList& f);
  void OnCreated() override { singletne = this; }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;
};
