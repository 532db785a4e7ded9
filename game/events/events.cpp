#include "game/events/events.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/catalogue/start_order.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/fight_counters.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/gold_rush_event.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/ships/tactics.h"
#include "game/ui/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud_panels.h"

static const ComponentClass<Events> registered("Events", StartOrder::Scripts);

// Seconds since an enemy was near.
static constexpr float LongCalm = 60;
static float calmFor = LongCalm;

static const FreshStart fresh([] {
  calmFor = LongCalm;
  Events::FightBarEventCurrent = Events::ShowText_Event = nullptr;
  Events::townState = {};
});

void Events::Fields(FieldList& f) {
  f.Shared("isDisabledEvents", &isDisabledEvents);
  f.Shared("sendsSquadrons", &EventShipSpawner::sendsSquadrons);
  f.Shared("InTown", &InTown);
  f.Shared("InTown_serv_tabern", &InTown_serv_tabern);
  f.Shared("InTown_serv_market", &InTown_serv_market);
  f.Shared("InTown_serv_repair", &InTown_serv_repair);
  f.Shared("InTown_serv_reconfig", &InTown_serv_reconfig);
  f.Shared("InTown_serv_storage", &InTown_serv_storage);
  f.Shared("InTown_serv_OFFER", &InTown_serv_OFFER);
  f.Shared("InTown_SAVEINDEX", &InTown_SAVEINDEX);
  f.Shared("InTownFortFraction", &InTownFortFraction);
  f.Shared("EnemyAgressiveArea_SQR", &Tactics::EnemyAgressiveArea_SQR);
  f.Shared("LockFightInOpenWorld", &LockFightInOpenWorld);
  f.Shared("RequestEscape", &RequestEscape);
  f.Shared("currentMonster", &currentMonster);
  f.Shared("FightBAR_shadowAlpha", &FightBAR_shadowAlpha);
  f.Shared("ShowText_EXE", &ShowText_EXE);
  f.Content("NewTask_main_btn", &Events::NewTask_main_btn).Optional();
  f.Content("NewTask_journ_btn", &Events::NewTask_journ_btn).Optional();
  f.Content("NewLegend_journ_btn", &Events::NewLegend_journ_btn).Optional();
}

void Events::OnFrame() {
  // Scripts wait until he is back at the helm.
  if (Whereabouts::OnFoot()) return HudPanels::Instance->UI_fight_pickup->SetActive(false);
  FollowBattle();
  const HudPanels& hud = *HudPanels::Instance;
  if (Now::Map()) {
    // Whoever has done what was wanted may leave the others behind. Else the fight will be offered again.
    if (RequestEscape == 2 && FightBarEventCurrent && FightCounters::IsWon(*FightBarEventCurrent)) EndFight();
    FightBarEventCurrent = nullptr;
    RequestEscape = 0;
    // The loot lies at sea, and the key that takes it leads there from the chart.
    return hud.UI_fight_pickup->SetActive(false);
  }
  // Whoever was on offer comes by himself now.
  DisableAllFightBars();
  if (!hud.UI_fight->IsActive() && !Now::BoardingResult())
    LockFightInOpenWorld = std::max(LockFightInOpenWorld - Time::Frame(), 0.0f);
  // The helm keeps no watch on a ship that goes down.
  if (Now::Defeated()) WatchFight();
  if (!V_Core::Main_Gameplay) return;
  // The hand that was still firing does not take a part of the loot.
  constexpr float handsOffGuns = 1.5f;
  calmFor = NewControlling::EnemyInAGR ? 0 : calmFor + Time::Frame();
  bool isBusy = Now::Zoom() || calmFor < handsOffGuns || FightBarPickupHiderUI::pickupDisabled;
  hud.UI_fight_pickup->SetActive(NewControlling::AnyLootAround && !isBusy);
}

// ---- the town

void Events::LeaveTown() { townState = {}; }

float Events::GetSellOffer(const Tovar& goods) {
  float offer = Prices::SellOffer(goods, InTown_serv_OFFER);
  return GoldRushEvent::IsDeficitHere(goods) ? offer * GoldRushEvent::DeficitSellMultiplier : offer;
}
