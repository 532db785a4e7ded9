/*
 * Times loading goods, loot and ship classes in one go, and prints that time with the three
 * counts.
 */
#include <cstdio>

#include "bench/best.h"
#include "engine/assets/asset.h"
#include "game/catalogue/towar_list_load.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/ships/ship_list_loader.h"

// What the game's start spends on the three catalogues, from their files on.
int main() {
  int goods = 0, loot = 0, classes = 0;
  double time = Best(20, [&] {
    Assets::Release();
    // The order is fixed: loot is built from the goods, and ship classes from both.
    List<Tovar> tovars = TowarListLoad::GetTovars();
    List<Loot> lootList = TowarLootLoad::GetLootList(tovars);
    classes = ShipListLoader::GetShipParams(tovars, lootList).Count();
    goods = tovars.Count(), loot = lootList.Count();
  });
  std::printf("tables: %.2f ms (%d goods, %d loot tables, %d ship classes)\n", time, goods, loot, classes);
}
