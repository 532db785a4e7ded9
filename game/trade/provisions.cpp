#include "game/trade/provisions.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/save/save_data_profile.h"
#include "game/ships/fitted_ship.h"

using enum KOR_global::SlotType;

static constexpr const char* PlainShot = "AmmoB02";

static int Aboard(KOR_global::SlotType type) {
  return FittedShip::Profile().GetTowarCountTypeUNIVERSAL(type, SaveDataProfile::Hold);
}

int Provisions::Lacking(const Tovar& goods) {
  constexpr int broadsides = 40;  // of an ordinary fight
  if (goods._ID == PlainShot)
    return std::max(broadsides * FittedShip::__CanonsShootCount - Aboard(Canonballs), 0);
  const Tovar* medicine = TowarListLoad::TeamRank(Team_wunded, 1)->_Price_TOW[0];
  if (&goods != medicine) return 0;
  int stowed = FittedShip::Profile().GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold);
  return std::max(Aboard(Team_wunded) - stowed, 0);
}
