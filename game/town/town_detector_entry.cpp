// What changes at sea when the ship comes into a harbour, and what is known of the town from then on.

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/log.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/store/ads/advertising.h"
#include "game/store/purchaser.h"
#include "game/town/favour_reading.h"
#include "game/town/town_detector.h"

namespace {

// ---- the ships around

void LieStill(ShipState& ship) {
  NewControlling::singletone->SetParusSpeed(0);
  ship.lockOnTarget = false;
  ship.Ship_CurrentSpeed = ship.Ship_TargetSpeed = 0;
  V_camera::CurCamera->Rot_As_Fallow_Active = false;
  NewControlling::LinkIt = -1;
}

// Until the player leaves the town.
void HoldTruce(ShipState& ship) {
  constexpr int nobodys = 10, everybodysEnemy = 200;
  if (ship.IsTower || !ship.IsEnemy()) return;
  bool isForGood = ship.FracIndex >= everybodysEnemy;
  ship.FracIndex = isForGood ? nobodys : ship.FracIndex - 100;
  ship.SetAllayOrEnemyView();
  if (isForGood) return;
  ship.DetectEnemyExitFromTown = !ship.is_PlayerAI;
  if (!ship.is_PlayerAI) return;
  constexpr int deadly = 10'000;
  ship.IsQwest = false;
  ship.DamageShip(deadly, deadly, deadly, ShipDamageType::Plain, true, false);
}

// ---- the town

TownState StateOf(const std::shared_ptr<NewEvent>& town, int step) {
  const CMD& described = town->SCR[step];
  auto offers = [&](const char* code) { return described.param_str.Contains(code); };
  return {.isIn = true,
          .event = town,
          .step = step,
          .faction = described.param_int[1],
          .hasTavern = offers("6"),
          .hasMarket = offers("5"),
          .repairs = offers("1"),
          .refits = offers("2"),
          .hasWarehouse = offers("4"),
          .offer = HarbourTerms::OfferOf(described),
          .saveIndex = town->SaveIndex,
          .sales = HarbourTerms::SalesOf(described)};
}

// The journal knows by it which towns he has seen.
void LeaveMarkOfVisit(int warehouse) {
  SaveDataProfile& profile = *SavesManager::Profile();
  int mark = TowarListLoad::I_was_Here->_SysIndex;
  if (profile.GetTowarCountUNIVERSAL(mark, warehouse) > 0) return;
  bool isLeft = profile.AddTovarUNIVERSAL(mark, 1, warehouse, false, false);
  Log::Out(isLeft ? "ADDED VISIT TOWN!" : "FAILED TO ADD VISIT TOWN!");
}

}  // namespace

void TownDetector::SysEnterTown(const std::shared_ptr<NewEvent>& link, int exer) {
  // One that is lost leaves the list.
  for (const Ref<ShipState>& ship : AllShips())
    if (ship) ship == MyShip() ? LieStill(*ship) : HoldTruce(*ship);
  Events::townState = StateOf(link, exer);
  LeaveMarkOfVisit(link->SaveIndex);
  FavourReading::BeginStay();
  if (Events::townState.hasWarehouse) Purchaser::FlushPendingGoods(true);
  constexpr int academy = -2;
  if (Events::townState.faction != academy) Advertising::singleton->ShowInterstitialVideo("visit_city");
}
