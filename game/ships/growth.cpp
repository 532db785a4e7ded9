#include "game/ships/growth.h"

#include <algorithm>

#include "game/core/whereabouts.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"

// The share of his hull with which it holds out for about as long as an enemy's ship.
static float FairShare(const std::string& classId) {
  constexpr float ofTower = 0.25f;   // it seldom stands without another one
  constexpr float ofKraken = 0.42f;  // it dives
  constexpr float ofBeast = 0.7f;
  if (!SeaMonsters::IsMonster(classId)) return ofTower;
  return classId.starts_with("SYS_kraken") ? ofKraken : ofBeast;
}

float GrowthOf(const ShipParams& towerOrBeast) {
  // In a room others fight it too, each in a ship of another size.
  if (!MyShip() || Whereabouts::InRoom()) return 1;
  float fair = FairShare(towerOrBeast.ID) * static_cast<float>(MyShip()->Max_HP_case);
  return std::max(fair / static_cast<float>(towerOrBeast.Base_MaxHP_Case), 1.0f);
}
