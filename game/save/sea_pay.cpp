/*
 * Ranks the captain's ship by comparing her catalogue price with the cheapest ship of each farther
 * sea, then scales gold by the lesser of that rank and the sea in question.
 */
#include "game/save/sea_pay.h"

#include "game/catalogue/towar_list_load.h"
#include "game/save/saves_manager.h"

// The cheapest ship that belongs to each of them.
static constexpr const char* LeastShips[] = {"ShipS3", "ShipCorvette", "ShipM2"};

int SeaPay::SeaOfShip() {
  const auto& profile = SavesManager::Profile();
  int sea = 0;
  // A gallery shows places to nobody.
  if (!profile || profile->allSlotsEqIndx.Count() <= ShipSlot) return sea;
  int stack = profile->allSlotsEqIndx[ShipSlot];
  if (stack < 0 || profile->itemProduct[stack] < 0) return sea;
  const List<Tovar>& catalogue = TowarListLoad::singletone->Tovars;
  // Stops at the first ship dearer than hers: one that reaches the first two prices but not the
  // third gives 2. The result stays within 0 to 3, the indexes of Percent.
  for (const char* least : LeastShips) {
    const Tovar* ship = FindTovar(catalogue, least);
    if (!ship || catalogue[profile->itemProduct[stack]]._Price < ship->_Price) break;
    ++sea;
  }
  return sea;
}

int SeaPay::Here(int gold) {
  constexpr int first = 0;
  int sea = SavesManager::Profile() ? SavesManager::Profile()->map.currentMapNumber : first;
  return Of(gold, std::min(sea, SeaOfShip()));
}

int SeaPay::OfSum(int sum, int sea) {
  auto percent = [](int of) { return Percent[static_cast<size_t>(of)]; };
  // A sum of 400 on sea 2, with a ship of sea 1, becomes 400 * 200 / 400 = 200.
  return CappedInt(1LL * sum * percent(std::min(sea, SeaOfShip())) / percent(sea));
}
