// What keys and buttons order of the HUD.

#include "engine/data/preferences.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/events/events.h"
#include "game/events/journal.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/ships/telegraph.h"
#include "game/ui/hud/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "game/world/weather_controller.h"

// ---- the journal

static void ReportFirstReading() {
  constexpr const char* key = "FirstCallJournal";
  if (Preferences::GetInt(key) != 0) return;
  Analytics::EventJournalFirstTap();
  Preferences::SetInt(key, 1);
  Preferences::Save();
}

void NEW_UI_aditional::Call_Journal() {
  V_Menu::MM_ResumeOrPause(true);
  ConfigPanel& outfit = *ConfigPanel::Singleton;
  outfit.EnterSubWindow();
  Journal& journal = *Journal::singletone;
  ConfigPanel::PushBackActionMobile(*UI_Journal, {journal, [&journal] { journal.Close_Journal(); }});
  outfit.SetBackBtnInteractableMobile(false);
  SetTopTitleOnMobile("");
  if (UI_liveops_event_btn) UI_liveops_event_btn->SetActive(false);
  UI_Journal->SetActive(true);
  journal.Recalc_Reputation();
  ReportFirstReading();
  FightBarPickupHiderUI::Hide();
}

// ---- the map

static void ComeToSea() {
  WeatherController::SetWeather(false);
  Events::LeaveTown();
}

void NEW_UI_aditional::Ship_Map_TimeGoStop(V_delegate addIt) {
  Ref<NewGlobalMap> map = NewGlobalMap::singletone;
  if (!map) return Log::OutError("Ship_Map_TimeGoStop(...):: gmap == null");
  if (!map->ShipPoint) return Log::OutError("Ship_Map_TimeGoStop(...):: ShipPoint == null");
  NewGlobalMap::ClearMapTrack();
  V_delegate atSea = ComeToSea;
  map->ShowMap(false, atSea += std::move(addIt), false);
}

void NEW_UI_aditional::Ship_Map_TimeGoStop_nodelegat() {
  Events::Singletone->DisableAllFightBars();
  Ship_Map_TimeGoStop({});
}

// ---- what is seen

void NEW_UI_aditional::ToggleUiDisplay() {
  Object& hud = singletne->Owner();
  bool isShown = !hud.IsActive();
  hud.SetActive(isShown);
  for (const Ref<Image>& toast : V_Notify::singletone->Notify) toast->Owner().SetActive(isShown);
  if (Explore::ExploreMode || Explore::AbordageMode) return;
  for (Object& zone : World::Tagged("Telegraph")) zone.Get<Telegraph>()->AllowShow(isShown);
}

void NEW_UI_aditional::SetTopTitleOnMobile(std::string_view text) {
  if (UI_top_title) UI_top_title->SetText(text);
}
