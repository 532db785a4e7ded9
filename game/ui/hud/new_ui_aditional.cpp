#include "game/ui/hud/new_ui_aditional.h"

#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"

// After all that the rules ask for, and before the markers over the ships, which keep clear of the panels.
static const ComponentClass<NEW_UI_aditional> registered("NEW_UI_aditional", 800);

using Hud = NEW_UI_aditional;

// What content leaves out until its screen exists.
static void AddLaterScreens(FieldList& f) {
  constexpr std::pair<const char*, Ref<Object> Hud::*> panels[] = {
      {"UI_fight_victory_speedUP", &Hud::UI_fight_victory_speedUP},
      {"UI_morale", &Hud::UI_morale},
      {"UI_fight_CanonsRotation", &Hud::UI_fight_CanonsRotation},
      {"buttonLandMoveStick", &Hud::buttonLandMoveStick},
      {"UI_base_MENU_HELP", &Hud::UI_base_MENU_HELP},
      {"PauseBt", &Hud::PauseBt},
      {"UI_base_down", &Hud::UI_base_down},
      {"UI_SwitchToWorld", &Hud::UI_SwitchToWorld},
      {"UI_fracBtnChange", &Hud::UI_fracBtnChange},
      {"UI_ContaierDailyRewardAndHelpButton", &Hud::UI_ContaierDailyRewardAndHelpButton},
      {"UI_DailyReward_Button", &Hud::UI_DailyReward_Button},
      {"UI_liveops_event_btn", &Hud::UI_liveops_event_btn},
      {"UI_chat_btn", &Hud::UI_chat_btn},
      {"UI_chat_list", &Hud::UI_chat_list},
      {"crossPromoButton", &Hud::crossPromoButton},
      {"UI_PiastrMobileButtonPlus", &Hud::UI_PiastrMobileButtonPlus},
      {"UI_PiastrMobileEffect", &Hud::UI_PiastrMobileEffect},
      {"UI_town", &Hud::UI_town},
      {"FightOffers", &Hud::FightOffers},
      {"townInfo", &Hud::townInfo},
      {"Map_title", &Hud::Map_title},
      {"UI_top_alert", &Hud::UI_top_alert},
      {"UI_RepairServ", &Hud::UI_RepairServ},
      {"UI_OdeeoAd", &Hud::UI_OdeeoAd},
      {"UI_conf_equip", &Hud::UI_conf_equip},
      {"UI_conf_artef", &Hud::UI_conf_artef},
      {"UI_conf_qwest", &Hud::UI_conf_qwest},
      {"UI_conf_skill", &Hud::UI_conf_skill},
      {"UI_conf_decor", &Hud::UI_conf_decor},
      {"UI_conf_decor_mobile", &Hud::UI_conf_decor_mobile},
      {"UI_conf_team", &Hud::UI_conf_team},
      {"UI_conf_team_mobile", &Hud::UI_conf_team_mobile},
      {"UI_Hold_Window", &Hud::UI_Hold_Window},
      {"UI_faction_change_mobile", &Hud::UI_faction_change_mobile},
      {"UI_slot_predlog", &Hud::UI_slot_predlog},
      {"UI_slot_details", &Hud::UI_slot_details},
      {"UI_slot_details_BG", &Hud::UI_slot_details_BG},
      {"UI_slot_Functions_FF_show_on_map", &Hud::UI_slot_Functions_FF_show_on_map},
      {"UI_slot_Functions_FF_show_on_map_mobile", &Hud::UI_slot_Functions_FF_show_on_map_mobile},
      {"FF_PANEL", &Hud::FF_PANEL},
      {"FF_BuySimple", &Hud::FF_BuySimple},
      {"FF_BuySimple_price_all", &Hud::FF_BuySimple_price_all},
      {"FF_BuySimple_price", &Hud::FF_BuySimple_price},
      {"FF_Sell", &Hud::FF_Sell},
      {"FF_Sell_price_all", &Hud::FF_Sell_price_all},
      {"FF_Sell_price", &Hud::FF_Sell_price},
      {"FF_Equip", &Hud::FF_Equip},
      {"FF_Unequip", &Hud::FF_Unequip},
      {"FF_ToShip", &Hud::FF_ToShip},
      {"FF_ToStorage", &Hud::FF_ToStorage},
      {"FF_ThrowAway", &Hud::FF_ThrowAway},
      {"FF_NoReconfig", &Hud::FF_NoReconfig},
      {"FF_Progressbar", &Hud::FF_Progressbar},
      {"UI_RateMeDialog", &Hud::UI_RateMeDialog},
      {"UI_email_window", &Hud::UI_email_window},
      {"UI_main_menu_grey", &Hud::UI_main_menu_grey},
      {"UI_user_main_ui_locker", &Hud::UI_user_main_ui_locker},
      {"taskWindow", &Hud::taskWindow},
      {"highlightInterface", &Hud::highlightInterface},
      {"skipTutBtn", &Hud::skipTutBtn},
  };
  for (auto [name, panel] : panels) f.Content(name, panel).Optional();

  f.Content("UI_liveops_event_timer", &Hud::UI_liveops_event_timer).Optional();
  f.Content("UI_PiastrMobileButton", &Hud::UI_PiastrMobileButton).Optional();
  f.Content("Map_title_text", &Hud::Map_title_text).Optional();
  f.Content("Map_title_bg", &Hud::Map_title_bg).Optional();
  f.Content("FF_BuySimple_tovar", &Hud::FF_BuySimple_tovar).Optional();
  f.Content("FF_BuySimple_tovar_text", &Hud::FF_BuySimple_tovar_text).Optional();
  f.Content("FF_BuySimple_tovar_icon", &Hud::FF_BuySimple_tovar_icon).Optional();
  f.Content("FF_ProgressbarSlider", &Hud::FF_ProgressbarSlider).Optional();
  f.Content("FF_ProgressbarText", &Hud::FF_ProgressbarText).Optional();
  f.Content("UI_email_field", &Hud::UI_email_field).Optional();
  f.Content("UI_email_confirm_btn", &Hud::UI_email_confirm_btn).Optional();
  f.Content("UI_email_cancle_btn", &Hud::UI_email_cancle_btn).Optional();
  f.Content("equipSlotDrag", &Hud::equipSlotDrag).Optional();
  f.Content("ghostShipsControllerTemplate", &Hud::ghostShipsControllerTemplate).Optional();
  f.Content("adTimerTemplate", &Hud::adTimerTemplate).Optional();
}

void NEW_UI_aditional::Fields(FieldList& f) {
  f.Content("UI_fight_controll", &Hud::UI_fight_controll);
  f.Content("UI_fight", &Hud::UI_fight);
  f.Content("ReloadTimeL", &Hud::ReloadTimeL);
  f.Content("ReloadTimeR", &Hud::ReloadTimeR);
  f.Content("ReloadTimeL_img", &Hud::ReloadTimeL_img);
  f.Content("ReloadTimeR_img", &Hud::ReloadTimeR_img);
  f.Content("UI_artefact_btns", &Hud::UI_artefact_btns);
  f.Content("UI_fight_pickup", &Hud::UI_fight_pickup);
  f.Content("UI_Zoom", &Hud::UI_Zoom);
  f.Content("UI_Compass", &Hud::UI_Compass);
  f.Content("ui_InfoBar_Mobile", &Hud::ui_InfoBar_Mobile);
  f.Content("UI_defeat", &Hud::UI_defeat);
  f.Content("BASE_PANEL_UP", &Hud::BASE_PANEL_UP);
  f.Content("ShopHudButton", &Hud::ShopHudButton);
  f.Content("BoosterMenu", &Hud::BoosterMenu);
  f.Content("GoldRushIcon", &Hud::GoldRushIcon);
  f.Content("UI_offers_layout", &Hud::UI_offers_layout);
  f.Content("UI_journBtn", &Hud::UI_journBtn);
  f.Content("UI_SwitchToMap", &Hud::UI_SwitchToMap);
  f.Content("UI_map", &Hud::UI_map);
  f.Content("Heading", &Hud::Heading);
  f.Content("UI_top_title_parent", &Hud::UI_top_title_parent);
  f.Content("UI_top_title", &Hud::UI_top_title);
  f.Content("UI_fraction_parent", &Hud::UI_fraction_parent);
  f.Content("UI_fraction", &Hud::UI_fraction);
  f.Content("UI_conf", &Hud::UI_conf);
  f.Content("WayToHold", &Hud::WayToHold);
  f.Content("Buffs", &Hud::Buffs);
  f.Content("OutfitTabs", &Hud::OutfitTabs);
  f.Content("UI_trum_storage_market", &Hud::UI_trum_storage_market);
  f.Content("UI_Journal", &Hud::UI_Journal);
  f.Content("UI_evnt_revard", &Hud::UI_evnt_revard);
  f.Content("hideFight", &Hud::hideFight);
  f.Content("hideFight_Controll", &Hud::hideFight_Controll);
  f.Content("hideInfoBar", &Hud::hideInfoBar);
  f.Content("hideConf", &Hud::hideConf);
  f.Content("hideFracChange", &Hud::hideFracChange);
  f.Content("hideJournal", &Hud::hideJournal);
  f.Content("hideSwitchToMap", &Hud::hideSwitchToMap);
  f.Content("hidePickUp", &Hud::hidePickUp);
  f.Content("hideShop", &Hud::hideShop);
  f.Content("hideGoldRush", &Hud::hideGoldRush);
  f.Content("hideOffers", &Hud::hideOffers);
  f.Game("isDisabledRightClickRotation", &Hud::isDisabledRightClickRotation);
  f.Content("PopupInfoViewMobileTemplate", &Hud::PopupInfoViewMobileTemplate);
  f.Game("SpeedUpAdTimer", &Hud::SpeedUpAdTimer);
  AddLaterScreens(f);
  f.Computed("ShownPanels", &Hud::ShownPanels);
  f.Operation("Call_Journal", &Hud::Call_Journal);
  f.Operation("Ship_Map_TimeGoStop_nodelegat", &Hud::Ship_Map_TimeGoStop_nodelegat);
  f.Operation("ToggleUiDisplay", &Hud::ToggleUiDisplay);
  f.Operation("OnGoldClicked", &Hud::OnGoldClicked);
  f.Operation("onHoldPointUP", &Hud::onHoldPointUP);
  f.Operation("OnClickCrossPromo", &Hud::OnClickCrossPromo);
}
