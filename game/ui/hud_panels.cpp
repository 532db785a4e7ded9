/*
 * Ties the panels and controls of the HUD to the names under which the engine fills them, and
 * gives other code a few helpers on top: whether a panel's button can be pressed, what the top
 * title says, and whether the HUD is seen at all. The title and the toggle follow their references
 * without a test, so they may be called only once the HUD has been set up.
 */
#include "game/ui/hud_panels.h"

#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/loc/v_localization.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/task_explanation_window.h"
#include "game/ui/task_window.h"
#include "game/ui/v_notify.h"

static const ComponentClass<HudPanels> registered("HudPanels");

void HudPanels::Fields(FieldList& f) {
  // The type of the table admits only members that are a Ref<Object>; anything else is listed by
  // hand further down. The compiler does not check that a name matches its member, so a slip in a
  // pair would put one panel in another's place.
  constexpr std::pair<const char*, Ref<Object> HudPanels::*> panels[] = {
      {"UI_fight_controll", &HudPanels::UI_fight_controll},
      {"UI_fight", &HudPanels::UI_fight},
      {"UI_artefact_btns", &HudPanels::UI_artefact_btns},
      {"UI_fight_pickup", &HudPanels::UI_fight_pickup},
      {"UI_Zoom", &HudPanels::UI_Zoom},
      {"UI_chat_btn", &HudPanels::UI_chat_btn},
      {"UI_Compass", &HudPanels::UI_Compass},
      {"ui_InfoBar_Mobile", &HudPanels::ui_InfoBar_Mobile},
      {"UI_defeat", &HudPanels::UI_defeat},
      {"BASE_PANEL_UP", &HudPanels::BASE_PANEL_UP},
      {"UI_base_MENU_HELP", &HudPanels::UI_base_MENU_HELP},
      {"PauseBt", &HudPanels::PauseBt},
      {"UI_journBtn", &HudPanels::UI_journBtn},
      {"UI_SwitchToMap", &HudPanels::UI_SwitchToMap},
      {"UI_fracBtnChange", &HudPanels::UI_fracBtnChange},
      {"UI_ContaierDailyRewardAndHelpButton", &HudPanels::UI_ContaierDailyRewardAndHelpButton},
      {"UI_offers_layout", &HudPanels::UI_offers_layout},
      {"ShopHudButton", &HudPanels::ShopHudButton},
      {"UI_PiastrMobileEffect", &HudPanels::UI_PiastrMobileEffect},
      {"BoosterMenu", &HudPanels::BoosterMenu},
      {"GoldRushIcon", &HudPanels::GoldRushIcon},
      {"UI_map", &HudPanels::UI_map},
      {"MAIN_button", &HudPanels::MAIN_button},
      {"Tournament_V", &HudPanels::Tournament_V},
      {"UI_town", &HudPanels::UI_town},
      {"FightOffers", &HudPanels::FightOffers},
      {"townInfo", &HudPanels::townInfo},
      {"Map_title", &HudPanels::Map_title},
      {"Heading", &HudPanels::Heading},
      {"UI_top_title_parent", &HudPanels::UI_top_title_parent},
      {"UI_fraction_parent", &HudPanels::UI_fraction_parent},
      {"UI_RepairServ", &HudPanels::UI_RepairServ},
      {"UI_conf", &HudPanels::UI_conf},
      {"WayToHold", &HudPanels::WayToHold},
      {"Buffs", &HudPanels::Buffs},
      {"OutfitTabs", &HudPanels::OutfitTabs},
      {"UI_conf_equip", &HudPanels::UI_conf_equip},
      {"UI_conf_qwest", &HudPanels::UI_conf_qwest},
      {"UI_conf_skill", &HudPanels::UI_conf_skill},
      {"UI_conf_decor_mobile", &HudPanels::UI_conf_decor_mobile},
      {"UI_conf_team_mobile", &HudPanels::UI_conf_team_mobile},
      {"UI_trum_storage_market", &HudPanels::UI_trum_storage_market},
      {"UI_Hold_Window", &HudPanels::UI_Hold_Window},
      {"UI_faction_change_mobile", &HudPanels::UI_faction_change_mobile},
      {"UI_Journal", &HudPanels::UI_Journal},
      {"UI_evnt_revard", &HudPanels::UI_evnt_revard},
  };
  // None of these is marked as optional. A panel that may be lacking therefore does not belong in
  // the table, but beside the others that are marked so.
  for (auto [name, panel] : panels) f.Content(name, panel);

  f.Content("ReloadTimeL", &HudPanels::ReloadTimeL);
  f.Content("ReloadTimeR", &HudPanels::ReloadTimeR);
  f.Content("ReloadTimeL_img", &HudPanels::ReloadTimeL_img);
  f.Content("ReloadTimeR_img", &HudPanels::ReloadTimeR_img);
  f.Content("Map_title_text", &HudPanels::Map_title_text);
  f.Content("Map_title_bg", &HudPanels::Map_title_bg);
  f.Content("UI_top_title", &HudPanels::UI_top_title);
  f.Content("UI_fraction", &HudPanels::UI_fraction);
  f.Content("highlightInterface", &HudPanels::highlightInterface);
  f.Content("taskWindow", &HudPanels::taskWindow);
  f.Content("taskExplanationWindow", &HudPanels::taskExplanationWindow);
  f.Content("skipTutBtn", &HudPanels::skipTutBtn);

  // Only these four may be lacking, so whoever uses one has to test it first. The template after
  // them is required again.
  f.Content("UI_DailyReward_Button", &HudPanels::UI_DailyReward_Button).Optional();
  f.Content("UI_liveops_event_btn", &HudPanels::UI_liveops_event_btn).Optional();
  f.Content("crossPromoButton", &HudPanels::crossPromoButton).Optional();
  f.Content("UI_slot_predlog", &HudPanels::UI_slot_predlog).Optional();
  f.Content("PopupInfoViewMobileTemplate", &HudPanels::PopupInfoViewMobileTemplate);

  // Listed by name like the fields, so it may be called from where a search for C++ calls finds
  // nothing.
  f.Operation("ToggleUiDisplay", &HudPanels::ToggleUiDisplay);
}

// False for a null panel, a hidden one, one without a button and one whose button is locked. The
// panel is tested before it is asked, so callers may pass an empty reference. Where a panel holds
// several buttons, only the one that GetBelow returns decides.
bool HudPanels::IsOffered(const Ref<Object>& panel) {
  Ref<Button> button = panel && panel->IsActive() ? panel->GetBelow<Button>(Among::All) : nullptr;
  return button && button->IsInteractable();
}

// Takes a key of the localization, not a finished text.
void HudPanels::SetTopTitleOnMobile(std::string_view key) const {
  V_Localization::ChangeLocaHolder(*UI_top_title, key);
}

void HudPanels::ToggleUiDisplay() {
  Object& hud = Instance->Owner();
  // Read before the HUD is switched, and from the HUD itself instead of a flag of its own. If
  // something else has hidden it meanwhile, the next call shows it.
  bool isShown = !hud.IsActive();
  hud.SetActive(isShown);
  // The toasts are set to the HUD's new state, not flipped one by one, so they cannot fall out of
  // step with it.
  for (const Ref<Image>& toast : V_Notify::singletone->Notify) toast->Owner().SetActive(isShown);
}
