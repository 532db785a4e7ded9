/*
 * Prices the damage of the player's ship and mends it in a town. Damage is the sum of the points
 * that hull and sails lack, and a percentage of it gives both the price and the points that come
 * back. Repair asks first for the offer, then for the money and then whether any point would be
 * won, and touches ship and purse after all three.
 */
#include "game/outfit/ship_repair.h"

#include <algorithm>

#include "game/catalogue/adv_cnfg.h"
#include "game/core/analytics.h"
#include "game/events/events.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_state.h"

static int Missing(int points, int most) { return std::max(most - points, 0); }

int ShipRepair::DamageOf(const ShipState& ship) {
  return Missing(ship.case_HP, ship.Max_HP_case) + Missing(ship.parus_HP, ship.Max_HP_parus);
}

int ShipRepair::Share(int points, int most, float percent) {
  // Of 30 missing points, 50 percent are 15. Hull and sails are rounded each for itself.
  return RoundEven(static_cast<float>(Missing(points, most)) * 0.01f * percent);
}

bool ShipRepair::IsOffered() {
  return Events::InTown && Events::InTown_serv_repair && MyShip() && DamageOf(*MyShip()) > 0;
}

float ShipRepair::GetDifficulty() {
  float difficulty = SavesManager::Instance->Settings().difficulty;
  // A zero would bring every price down to the least one, so it counts as one half.
  return difficulty == 0 ? 0.5f : difficulty;
}

int ShipRepair::PriceOf(int missingPoints, float difficulty, float percent) {
  float price =
      static_cast<float>(missingPoints) * (AdvCnfg::MulPriceRepair * difficulty) * (percent * 0.01f);
  return std::max(RoundEven(price), 1);
}

void ShipRepair::Mend(int hull, int sails) {
  ShipState& ship = *MyShip();
  ship.case_HP = ship.case_HP + hull;
  ship.parus_HP = ship.parus_HP + sails;
  ship.OnMended();
  FittedShip::CalculateShipParametrs(true, true);
  MyShip()->RefreshShipDamageView();
}

void ShipRepair::MakeAsNew() {
  ShipState& ship = *MyShip();
  ship.case_HP = ship.Max_HP_case.Get();
  ship.parus_HP = ship.Max_HP_parus.Get();
  B_Core::HEAL_SHIP(true);
}

int ShipRepair::PriceNow(float percent) { return PriceOf(DamageOf(*MyShip()), GetDifficulty(), percent); }

void ShipRepair::Repair(float percent) {
  if (!IsOffered()) return;
  const ShipState& ship = *MyShip();
  SaveDataProfile& profile = *SavesManager::Profile();
  // Taken before Mend, which removes the damage that the price is reckoned from.
  int price = PriceNow(percent);
  if (!profile.IsEnoughPiastres(price, true)) return;
  int hull = Share(ship.case_HP, ship.Max_HP_case, percent);
  int sails = Share(ship.parus_HP, ship.Max_HP_parus, percent);
  // One missing point at 10 percent is 0.1 and rounds to nothing, yet its price would still be at
  // least 1.
  if (hull + sails == 0) return;

  Mend(hull, sails);
  profile.ChangePiastres(-price, true, false);
  Analytics::EventPiastrOut("OnRepairShip", price);
}
