// The content check's part for the ship classes.

#include "engine/assets/asset.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/catalogue/named_content.h"
#include "game/catalogue/table_mistakes.h"
#include "game/catalogue/towar_list_load.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/ships/ship_list_file.h"
#include "game/ships/ship_list_loader.h"

namespace {

using namespace TableMistakes;
using KOR_global::SlotType;

void CheckShipClass(const ShipParams& ship, const Keys& keys) {
  ExpectText(keys, ShipListFile::Name, ship.ID, ship.NameLang);
  // A class that fires nothing may lack ammunition; its name has been checked by then.
  if (ship.Base_Shoot_count == 0) return;
  for (const ShipListFile::Key& key : ShipListFile::Keys) {
    if (key.rule != ShipListFile::Rule::Ammunition) continue;
    // The field is a variant of member pointers, and std::get throws if it holds another type.
    // Each key with the Ammunition rule therefore has to point to a Tovar.
    const Tovar* shot = ship.*std::get<const Tovar * ShipParams::*>(key.field);
    if (!shot || shot->_Type != SlotType::Canonballs)
      Report(ShipListFile::Name, ship.ID,
             "it fires, and has no ammunition as \"" + std::string(key.name) + "\"");
  }
}

void CheckNamedClasses(const List<ShipParams>& ships) {
  auto find = [&](const char* id) { return std::ranges::find(ships, id, &ShipParams::ID); };
  for (const char* id : NamedContent::ShipClassIds)
    if (find(id) == ships.end()) Report(ShipListFile::Name, id, NamedButMissing);
  auto ordinaryEnd = find(NamedContent::EndOfOrdinaryClasses);
  // Compares places in the list. A missing first class of the new world is found at the end, which
  // is never before ordinaryEnd, so it is not also reported as misplaced.
  if (ordinaryEnd != ships.end() && find(NamedContent::FirstClassOfNewWorld) < ordinaryEnd)
    Report(ShipListFile::Name, NamedContent::FirstClassOfNewWorld,
           "it has to stand behind " + ordinaryEnd->ID);
}

const ContentCheck shipClasses([] {
  // Content that is only a scene or two has no catalogue.
  if (!Files::IsFolder(Assets::Root() + "source")) return;
  // The ships are built from these goods and hold pointers to Tovar, so the list has to stay in
  // scope for as long as the ships are read.
  List<Tovar> tovars = TowarListLoad::GetTovars();
  List<ShipParams> ships = ShipListLoader::GetShipParams(tovars, TowarLootLoad::GetLootList(tovars));
  CheckNamedClasses(ships);
  Keys keys = TextKeys();
  for (const ShipParams& ship : ships) CheckShipClass(ship, keys);
});

}  // namespace
