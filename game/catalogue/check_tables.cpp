// The content check's part for the tables, as the game reads them.

#include <set>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/data/files.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/loot_table.h"
#include "game/catalogue/named_content.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_load_text.h"
#include "game/ships/ship_list_file.h"
#include "game/ships/ship_list_loader.h"

namespace {

using KOR_global::SlotType;
using Keys = std::set<std::string>;  // in lower case

constexpr const char* NamedButMissing = "the game names this, and it is not there";

void Report(const char* table, std::string_view object, const std::string& what) {
  // One report for each object, where Mistakes would tell only the first.
  Mistakes::Report(TableFile(table) + ": " + std::string(object), "", what);
}

Keys CheckTexts() {
  Keys keys;
  for (const char* table : TextTables::Names)
    for (const std::string& line : V_LoadText::LoadTextToArray(table, false)) {
      List<std::string> fields = Split(line, '\t');
      if (fields[0].empty()) continue;
      keys.insert(ToLower(fields[0]));
      fields.resize(1 + LanguageCount);
      for (int language = 0; language < LanguageCount; ++language)
        if (fields[1 + language].empty())
          Report(table, fields[0],
                 "there is no text in \"" + std::string(TextTables::Languages[language].name) + "\"");
    }
  for (const char* key : NamedContent::TextKeys)
    if (!keys.contains(ToLower(key))) Report(TextTables::Names[0], key, NamedButMissing);
  return keys;
}

void ExpectText(const Keys& keys, const char* table, const std::string& id, const std::string& key) {
  if (!keys.contains(ToLower(key))) Report(table, id, "there is no text \"" + key + "\"");
}

std::string KindName(SlotType kind) {
  return std::string(std::ranges::find(ItemsTable::Kinds, kind, &TableWord<SlotType>::value)->name);
}

// `named` is the id or the position by which code asks for them.
void ExpectGoods(const Tovar* goods, SlotType kind, const std::string& named) {
  if (!goods || goods->_ID == ItemsTable::Reserve)
    Report(ItemsTable::Name, named, NamedButMissing);
  else if (goods->_Type != kind)
    Report(ItemsTable::Name, named,
           "the game expects the kind \"" + KindName(kind) + "\", and " + goods->_ID + " is \"" +
               KindName(goods->_Type) + "\"");
}

void CheckNamedGoods(const List<Tovar>& tovars) {
  for (const auto& goods : NamedContent::Published)
    ExpectGoods(FindTovar(tovars, goods.id), goods.kind, goods.id);
  for (const auto& [kind, ids] : NamedContent::Goods)
    for (const char* id : ids) ExpectGoods(FindTovar(tovars, id), kind, id);
  for (const auto& [kind, first, last] : NamedContent::GoodsPositions)
    for (int at = first; at <= last; ++at)
      ExpectGoods(at < tovars.Count() ? &tovars[at] : nullptr, kind, "position " + ToText(at));

  for (int number = 1; number <= NamedContent::ArtefactKinds; ++number) {
    auto isIt = [&](const Tovar& goods) {
      return goods._Type == SlotType::Artefact && goods._UnvrsalSysIndex == number;
    };
    if (std::ranges::none_of(tovars, isIt))
      Report(ItemsTable::Name, "artefact " + ToText(number), NamedButMissing);
  }
}

void CheckGoods(const Tovar& goods, const Keys& keys) {
  auto expectPicture = [&](const std::string& path) {
    if (!Assets::Find<Texture>(path))
      Report(ItemsTable::Name, goods._ID, "there is no picture \"" + path + "\"");
  };
  expectPicture("Items/" + goods._IconID_filename);
  if (goods._Type == SlotType::Herb) expectPicture("Herbs/Herb" + ToText(goods._UnvrsalSysIndex + 1));
  ExpectText(keys, ItemsTable::Name, goods._ID, goods._ID);
  if (!goods._Desc.empty()) ExpectText(keys, ItemsTable::Name, goods._ID, goods._Desc);
  if (goods._Type == SlotType::Team_wunded && goods._Price_TOW.empty())
    Report(ItemsTable::Name, goods._ID, "no price in goods says what heals the wounded");
}

void CheckLoot(const List<Loot>& lootList) {
  for (const char* id : NamedContent::LootIds)
    if (!FindLoot(lootList, id)) Report(LootTable::Name, id, NamedButMissing);
  for (const Loot& loot : lootList)
    for (int i = 0; i < loot.TowarIndex.Count(); ++i)
      if (loot.TowarMin[i] >= loot.TowarMax[i])
        Report(LootTable::Name, loot.ID,
               "entry " + ToText(i + 1) + ": no count is at least " + ToText(loot.TowarMin[i]) +
                   " and below " + ToText(loot.TowarMax[i]));
}

void CheckShipClass(const ShipParams& ship, const Keys& keys) {
  ExpectText(keys, ShipListFile::Name, ship.ID, ship.NameLang);
  if (ship.Base_Shoot_count == 0) return;
  for (const ShipListFile::Key& key : ShipListFile::Keys) {
    if (key.rule != ShipListFile::Rule::Ammunition) continue;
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
  if (ordinaryEnd != ships.end() && find(NamedContent::FirstClassOfNewWorld) < ordinaryEnd)
    Report(ShipListFile::Name, NamedContent::FirstClassOfNewWorld,
           "it has to stand behind " + ordinaryEnd->ID);
}

const ContentCheck tables([] {
  // Content that is only a scene or two has no catalogue.
  if (!Files::IsFolder(Assets::Root() + "source")) return;
  Keys keys = CheckTexts();
  List<Tovar> tovars = TowarListLoad::GetTovars();
  CheckNamedGoods(tovars);
  for (const Tovar& goods : tovars) CheckGoods(goods, keys);
  List<Loot> lootList = TowarLootLoad::GetLootList(tovars);
  CheckLoot(lootList);
  List<ShipParams> ships = ShipListLoader::GetShipParams(tovars, lootList);
  CheckNamedClasses(ships);
  for (const ShipParams& ship : ships) CheckShipClass(ship, keys);
});

}  // namespace
