#include "game/events/events.h"

#include "engine/app/fresh_start.h"
#include "engine/scene/fields.h"
#include "game/catalogue/start_order.h"
#include "game/trade/prices.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/new_event.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/ui/hud/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud/new_ui_aditional.h"

static const ComponentClass<Events> registered("Events", StartOrder::Scripts);

static const FreshStart fresh([] {
  Events::FightBarEventCurrent = Events::ShowText_Event = nullptr;
  Events::townState = {};
});

void Events::Fields(FieldList& f) {
  f.Shared("isDisabledEvents", &isDisabledEvents);
  f.Shared("InTown", &InTown);
  f.Shared("InTown_serv_tabern", &InTown_serv_tabern);
  f.Shared("InTown_serv_market", &InTown_serv_market);
  f.Shared("InTown_serv_repair", &InTown_serv_repair);
  f.Shared("InTown_serv_reconfig", &InTown_serv_reconfig);
  f.Shared("InTown_serv_storage", &InTown_serv_storage);
  f.Shared("InTown_serv_OFFER", &InTown_serv_OFFER);
  f.Shared("InTown_SAVEINDEX", &InTown_SAVEINDEX);
  f.Shared("InTownFortFraction", &InTownFortFraction);
  f.Shared("EnemyAgressiveArea_SQR", &EnemyAgressiveArea_SQR);
  f.Shared("LockFightInOpenWorld", &LockFightInOpenWorld);
  f.Shared("RequestEscape", &RequestEscape);
  f.Shared("FightBAR_shadowAlpha", &FightBAR_shadowAlpha);
  f.Shared("FightBAR_cnt", &FightBAR_cnt);
  f.Shared("ShowText_EXE", &ShowText_EXE);
  f.Shared("init_count", &init_count);
  f.Content("NewTask_main_btn", &Events::NewTask_main_btn).Optional();
  f.Content("NewTask_journ_btn", &Events::NewTask_journ_btn).Optional();
}

void Events::OnFrame() {
  if (Now::Map() || !V_Core::Main_Gameplay) return;
  bool isBusy = Now::Zoom() || NewControlling::EnemyInAGR || Explore::ExploreMode || Explore::AbordageMode ||
                FightBarPickupHiderUI::pickupDisabled;
  NEW_UI_aditional::singletne->UI_fight_pickup->SetActive(NewControlling::AnyLootAround && !isBusy);
}

void Events::FightBarAct(int index) {
  if (Now::Back()) ConfigPanel::Singleton->Call_BACK();
  DisableAllFightBars();
  FightBAR_Delegate[index]();
}

bool Events::TakeFight() {
  for (int i = 0; i < FightBAR.Count(); ++i) {
    if (!FightBAR[i] || !FightBAR[i]->IsActive() || FightBAR_isWithFriends[i]) continue;
    FightBarAct(i);
    return true;
  }
  return false;
}

void Events::DisableAllFightBars() {
  FightBAR_cnt = 0;
  FightBarPickupHiderUI::fightBars.clear();
  for (const Ref<Object>& bar : FightBAR)
    if (bar) bar->SetActive(false);
}

// ---- the town

void Events::EnterTown(const std::shared_ptr<NewEvent>& town) {
  const CMD& step = town->SCR[0];
  townState = {.isIn = true,
               .event = town,
               .step = 0,
               .hasTavern = step.param_str.Contains("6"),
               .hasMarket = step.param_str.Contains("5"),
               .repairs = step.param_str.Contains("1"),
               .refits = step.param_str.Contains("2"),
               .hasWarehouse = step.param_str.Contains("4"),
               .offer = static_cast<float>(step.param_int_save->Get()) * 0.01f,
               .saveIndex = town->SaveIndex,
               .sales = step.param_tovar};
  InTownFortFraction = step.param_int[1];
  Singletone->NEW_DisablingEnablingEventsPoint();
}

void Events::LeaveTown() { townState = {}; }

float Events::GetSellOffer(const Tovar& goods) { return Prices::SellOffer(goods, InTown_serv_OFFER); }
