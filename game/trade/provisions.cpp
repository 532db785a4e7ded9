/*
 * Works out how much shot, medicine or rum is still to be bought: NeededNow counts against what is
 * aboard, and Lacking takes off what lies in the warehouse.
 */
#include "game/trade/provisions.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/save/save_data_profile.h"
#include "game/ships/crew_count.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/morale_rules.h"
#include "game/ships/readiness.h"

static constexpr const char* PlainShot = "AmmoB02";

static int NeededNow(const Tovar& goods) {
  constexpr int broadsides = 40;  // of an ordinary fight
  // With 10 shots to a broadside and Shot() at 350: 40 * 10 - 350 = 50.
  if (goods._ID == PlainShot) return broadsides * FittedShip::__CanonsShootCount - Readiness::Shot();
  const SaveDataProfile& profile = FittedShip::Profile();
  const int aboard = profile.GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold);
  if (&goods == TowarListLoad::TeamRank(KOR_global::SlotType::Team_wunded, 1)->_Price_TOW[0])
    return profile.GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Team_wunded, SaveDataProfile::Hold) -
           aboard;
  if (&goods == TowarListLoad::Rum && profile.morale < MoraleRules::High)
    return MoraleRules::RumForParty(CrewCount::Recount()) - aboard;
  return 0;
}

int Provisions::Lacking(const Tovar& goods) {
  // Next door it costs nothing.
  const int nextDoor = FittedShip::Profile().GetSpareTowarCount(goods._SysIndex, Events::InTown_SAVEINDEX);
  // A surplus aboard makes the need negative, and is told as 0. A need of 50 with 20 ashore leaves
  // 30.
  return std::max(NeededNow(goods) - nextDoor, 0);
}
