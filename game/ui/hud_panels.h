#pragma once

#include <string_view>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class Button;
class HighlightInterface;
class Image;
class Label;
class TaskExplanationWindow;
class TaskWindow;
class Template;

// All that is shown over the sea, the map and the towns, for whoever fills or moves a piece of it. When a
// panel is seen is one table, in hud/new_ui_aditional_panels.cpp. A new window needs no link here: see
// InFront.
class HudPanels : public Component {
 public:
  static inline Ref<HudPanels> Instance;

  // ---- at sea, and in a fight

  Ref<Object> UI_fight_controll;  // the helm
  Ref<Object> UI_fight;           // the guns
  // Beside and around its fire button: how far each broadside is. The helm writes them.
  Ref<Label> ReloadTimeL, ReloadTimeR;
  Ref<Image> ReloadTimeL_img, ReloadTimeR_img;
  Ref<Object> UI_artefact_btns;
  Ref<Object> UI_fight_pickup;  // gathers the loot
  Ref<Object> UI_Zoom;          // the view through the spyglass
  Ref<Object> UI_chat_btn;      // leads to what the captains of a room may say
  Ref<Object> UI_Compass;
  Ref<Object> ui_InfoBar_Mobile;  // the state of the player's ship
  Ref<Object> UI_defeat;          // tells how it was lost
  // Guns, loot and the ways of peace share their keys. In real seconds, since these had other work.
  static constexpr float HandoverTime = 0.9f;
  float sinceHandover = 60, sinceFight = 60;
  bool AreKeysNew() const { return sinceHandover <= HandoverTime; }

  // ---- the ways to other screens

  Ref<Object> BASE_PANEL_UP;               // gold, help and the way back: above every screen
  Ref<Object> UI_base_MENU_HELP, PauseBt;  // the menu's and the help's buttons
  Ref<Object> UI_journBtn, UI_SwitchToMap;
  Ref<Object> UI_fracBtnChange;
  Ref<Object> UI_ContaierDailyRewardAndHelpButton;
  Ref<Object> UI_offers_layout;  // a row of the store's offers
  Ref<Object> ShopHudButton, BoosterMenu, GoldRushIcon;
  Ref<Object> UI_PiastrMobileEffect;  // glints on the gold

  // ---- over the map, and in a town

  Ref<Object> UI_map, UI_town;
  Ref<Object> FightOffers;   // of the map
  Ref<Object> townInfo;      // describes a town on the map
  Ref<Object> MAIN_button;   // leads to the other captains,
  Ref<Object> Tournament_V;  // and home from their tournament
  Ref<Object> Map_title;
  Ref<Label> Map_title_text;
  Ref<Image> Map_title_bg;
  Ref<Object> Heading;                                  // over a town or a screen: what it is called,
  Ref<Object> UI_top_title_parent, UI_fraction_parent;  // and whose town it is
  Ref<Label> UI_top_title, UI_fraction;
  Ref<Object> UI_RepairServ;

  // ---- the screens of ship, hold and crew

  Ref<Object> UI_conf;     // what belongs to the ship while none of them is open
  Ref<Object> WayToHold;   // at sea
  Ref<Object> Buffs;       // in a town and over the map: what a totem has given the captain
  Ref<Object> OutfitTabs;  // the ways to them in a town, and from one to the next
  Ref<Object> UI_conf_equip, UI_conf_qwest, UI_conf_skill, UI_conf_decor_mobile, UI_conf_team_mobile;
  Ref<Object> UI_trum_storage_market, UI_Hold_Window, UI_faction_change_mobile;

  // ---- what guides through lessons, before all windows

  Ref<HighlightInterface> highlightInterface;
  Ref<TaskWindow> taskWindow;
  Ref<TaskExplanationWindow> taskExplanationWindow;
  Ref<Object> skipTutBtn;  // the way out

  // ---- windows

  Ref<Object> UI_Journal;
  Ref<Object> UI_evnt_revard;  // an event's rewards

  // ---- empty until there is something to show

  Ref<Object> UI_DailyReward_Button, UI_liveops_event_btn, crossPromoButton;
  Ref<Object> UI_slot_predlog;  // goods that fit a slot

  Asset<Template> PopupInfoViewMobileTemplate;  // explains a control that is held

  // Whether a finger could press what this panel is there for, its first button. Keys and pad ask that too:
  // what a lesson has locked is locked for all hands.
  static bool IsOffered(const Ref<Object>& panel);
  // Which screen this is; empty for the sea.
  void SetTopTitleOnMobile(std::string_view key) const;
  // Hides the whole HUD, with the toasts and the zones on the water, or shows them again.
  static void ToggleUiDisplay();

  static void Fields(FieldList& f);
  void OnCreated() override { Instance = this; }
};
