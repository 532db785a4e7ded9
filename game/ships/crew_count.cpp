/*
 * Adds up the men in the hold, and derives from them the free berths and those still standing.
 * Recount writes the shared cnt_summ, and FreeBerths and Refresh go through it first, while
 * Wounded asks the profile directly.
 */
#include "game/ships/crew_count.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "game/catalogue/tovar.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_rules.h"
#include "game/ships/ship_state.h"

static const FreshStart fresh([] { CrewCount::cnt_summ = 0; });

int CrewCount::Recount() {
  using enum Tovar::SlotType;
  const SaveDataProfile& profile = FittedShip::Profile();
  cnt_summ = 0;
  for (Tovar::SlotType men : {Team_Parus, Team_Canon, Team_Abordage, Team_wunded})
    cnt_summ = CappedSum(cnt_summ, profile.GetTowarCountTypeUNIVERSAL(men, SaveDataProfile::Hold));
  return cnt_summ;
}

void CrewCount::Refresh() {
  Recount();
  FittedShip::CalculateShipParametrs(true, true);
}

// With 12 men for 10 berths the difference of -2 becomes 0.
int CrewCount::FreeBerths() { return std::max(FittedShip::__TeamMAX - Recount(), 0); }

int CrewCount::Standing(int able) {
  // There has to be a player's ship: the pointer is followed without a test.
  const ShipState& ship = *MyShip();
  return std::max(ShipRules::SameShare(ship.team_HP, ship.Max_HP_team, able), 0);
}

int CrewCount::Wounded() {
  return FittedShip::Profile().GetTowarCountTypeUNIVERSAL(Tovar::SlotType::Team_wunded,
                                                          SaveDataProfile::Hold);
}
