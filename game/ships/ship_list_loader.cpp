/*
 * Builds the list of ship classes from a text table and finds classes in it by id. GetShipParams
 * goes through the table's words: one word starts a blank record, another a copy of the previous
 * one, and a known key fills a field of the last record, so a record must be started before its
 * keys. OnFirstRun keeps the result in the shared instance, which Find and FindLast search.
 */
#include "game/ships/ship_list_loader.h"

#include <ranges>

#include "engine/base/math.h"
#include "engine/scene/fields.h"
#include "game/catalogue/start_order.h"
#include "game/catalogue/table_text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_list_file.h"

namespace {

using ShipListFile::Key;
using ShipListFile::Rule;

const ComponentClass<ShipListLoader> registered("ShipListLoader", StartOrder::ShipClasses);

template <class T>
T& FieldOf(ShipParams& ship, const Key& key) {
  return ship.*std::get<T ShipParams::*>(key.field);
}

void AddArtefact(ShipParams& ship, const Tovar* artefact) {
  // Takes the first empty slot, so the array stays filled from the front. With all four taken a
  // further artefact is dropped, and a null one leaves the slot empty.
  auto free = std::ranges::find(ship.ArtefactOnBoard, nullptr);
  if (free != ship.ArtefactOnBoard.end()) *free = artefact;
}

void ReadKey(ShipParams& ship, const Key& key, const WordStream& words, const List<Tovar>& tovars,
             const List<Loot>& lootList) {
  switch (key.rule) {
    case Rule::Text:
      FieldOf<std::string>(ship, key) = words.Value(1);
      break;
    case Rule::Whole:
      FieldOf<int>(ship, key) = words.Number(1);
      break;
    case Rule::HullNumber:
      // The table counts hulls from 1, the record from 0: 13 becomes 12.
      ship.CaseIndex = CappedSum(words.Number(1), -1);
      break;
    case Rule::Faction:
      ship.Fraction = B_Core::ParseFraction(words.Value(1));
      break;
    case Rule::Artefact:
      AddArtefact(ship, FindTovar(tovars, words.Value(1)));
      break;
    case Rule::BoardingDamage:
      ship.Base_Abord_min = words.Number(1);
      ship.Base_Abord_max = words.Number(2);
      break;
    case Rule::LootId:
      // An unknown id keeps what the record has, perhaps copied from the class before. An unknown
      // faction becomes -1 instead.
      if (const Loot* loot = FindLoot(lootList, words.Value(1))) ship.ShipLoot = loot;
      break;
    case Rule::Ammunition:
      if (const Tovar* goods = FindTovar(tovars, words.Value(1))) FieldOf<const Tovar*>(ship, key) = goods;
      break;
  }
}

void Append(List<ShipParams>& list, ShipParams ship) {
  // Taken before the push, so it is the complement of the new position: -1 for the first record,
  // -2 for the second.
  ship.MyArrayNumber = ~list.Count();
  // A copied class starts without artefacts, or AddArtefact would add to those of its model.
  ship.ArtefactOnBoard = {};
  list.push_back(std::move(ship));
}

// The pointer leads into the list itself, so it holds only while the list is neither changed nor
// replaced.
const ShipParams* FindIn(const auto& classes, std::string_view id) {
  auto found = std::ranges::find(classes, id, &ShipParams::ID);
  return found == classes.end() ? nullptr : &*found;
}

}  // namespace

int B_Core::ParseFraction(std::string_view fractionName) {
  auto* faction = FindByKey(ShipListFile::Factions, fractionName);
  return faction ? faction->value : -1;
}

List<ShipParams> ShipListLoader::GetShipParams(const List<Tovar>& tovars, const List<Loot>& lootList) {
  List<::ShipParams> list;
  for (WordStream words(ShipListFile::Name); words.Next();) {
    if (words.Word() == WordStream::Add)
      Append(list, {});
    else if (words.Word() == ShipListFile::CopyPrevious)
      Append(list, words.Last(list).Copy());
    else if (const Key* key = FindByKey(ShipListFile::Keys, words.Word()))
      ReadKey(words.Last(list), *key, words, tovars, lootList);
  }
  return list;
}

const ShipParams* ShipListLoader::Find(std::string_view id) {
  return SingletoneEnemy ? FindIn(SingletoneEnemy->ShipParams, id) : nullptr;
}

const ShipParams* ShipListLoader::FindLast(std::string_view id) {
  return SingletoneEnemy ? FindIn(SingletoneEnemy->ShipParams | std::views::reverse, id) : nullptr;
}

void ShipListLoader::Fields(FieldList& f) {
  f.Shared("SingletoneEnemy", &SingletoneEnemy);
  f.Content("TowarListLoad", &ShipListLoader::TowarListLoad);
  f.Content("TowarLootLoad", &ShipListLoader::TowarLootLoad);
}

void ShipListLoader::OnFirstRun() {
  ShipParams = GetShipParams(TowarListLoad->Tovars, TowarLootLoad->LootList);
  Owner().SetActive(false);
}
