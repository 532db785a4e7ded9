#include "game/trade/provisions.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/save/save_data_profile.h"
#include "game/ships/crew_count.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/morale_rules.h"
#include "game/ships/readiness.h"

static constexpr const char* PlainShot = "AmmoB02";

int Provisions::Lacking(const Tovar& goods) {
  constexpr int broadsides = 40;  // of an ordinary fight
  if (goods._ID == PlainShot)
    return std::max(broadsides * FittedShip::__CanonsShootCount - Readiness::Shot(), 0);
  const Tovar* medicine = TowarListLoad::TeamRank(KOR_global::SlotType::Team_wunded, 1)->_Price_TOW[0];
  const SaveDataProfile& profile = FittedShip::Profile();
  int needed = 0;
  if (&goods == medicine)
    needed = profile.GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Team_wunded, SaveDataProfile::Hold);
  else if (&goods == TowarListLoad::Rum && profile.morale < MoraleRules::High)
    needed = MoraleRules::RumForParty(CrewCount::Recount());
  return std::max(needed - profile.GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold), 0);
}
