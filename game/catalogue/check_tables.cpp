// The content check's part for the tables, as the game reads them.

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/loot_table.h"
#include "game/catalogue/named_content.h"
#include "game/catalogue/table_mistakes.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_load_text.h"

namespace {

using namespace TableMistakes;
using KOR_global::SlotType;

// A number in braces is only a place for one.
bool IsInInk(std::string_view text) {
  // Each search starts behind the brace found last. "{0}" is passed over, "{r" is found, and a
  // brace at the very end of the text does not count.
  for (size_t at = 0; (at = text.find('{', at)) != std::string_view::npos; ++at)
    if (at + 1 < text.size() && !(text[at + 1] >= '0' && text[at + 1] <= '9')) return true;
  return false;
}

// Whoever shows a text of the interface or the goods need not know of ink.
void CheckInk(const char* table, const List<std::string>& fields) {
  // This compares addresses, not letters. It works because CheckTexts passes on the very pointers
  // that stand in TextTables::Names.
  if (table != TextTables::Names[0] && table != TextTables::Names[1]) return;
  auto isIt = [&](const char* key) { return ToLower(key) == ToLower(fields[0]); };
  if (std::ranges::any_of(fields, IsInInk) && std::ranges::none_of(NamedContent::TextsInInk, isIt))
    Report(table, fields[0], "nobody colours what stands in braces here");
}

void CheckTexts(const Keys& keys) {
  for (const char* table : TextTables::Names)
    for (const std::string& line : V_LoadText::LoadTextToArray(table, false)) {
      // The key comes first, then one field for each language in the order of
      // TextTables::Languages.
      List<std::string> fields = Split(line, '\t');
      if (fields[0].empty()) continue;
      // A line that ends early gets empty fields, which are then reported as missing texts;
      // without this the loop would read beyond the list.
      fields.resize(1 + LanguageCount);
      for (int language = 0; language < LanguageCount; ++language)
        if (fields[1 + language].empty())
          Report(table, fields[0],
                 "there is no text in \"" + std::string(TextTables::Languages[language].name) + "\"");
      CheckInk(table, fields);
    }
  for (const char* key : NamedContent::TextKeys)
    if (!keys.contains(ToLower(key))) Report(TextTables::Names[0], key, NamedButMissing);
}

std::string KindName(SlotType kind) { return std::string(ItemsTable::KindOf(kind).name); }

// `named` is the id or the position by which code asks for them.
void ExpectGoods(const Tovar* goods, SlotType kind, const std::string& named) {
  // A row that is only held in reserve counts as missing. The null test has to stay first, as the
  // later branches read the goods.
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
  // Both ends of the range belong to it. A position beyond the table becomes null and is reported
  // as missing instead of being read.
  for (const auto& [kind, first, last] : NamedContent::GoodsPositions)
    for (int at = first; at <= last; ++at)
      ExpectGoods(at < tovars.Count() ? &tovars[at] : nullptr, kind, "position " + ToText(at));

  // Artefacts are numbered from 1, and each number needs at least one piece of goods; several with
  // the same number pass.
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
  // The index counts from 0 and the pictures from 1, so index 0 needs "Herbs/Herb1".
  if (goods._Type == SlotType::Herb) expectPicture("Herbs/Herb" + ToText(goods._UnvrsalSysIndex + 1));
  // The id of the goods is itself the key of a text, which must exist; a description is looked for
  // only where one is named.
  ExpectText(keys, ItemsTable::Name, goods._ID, goods._ID);
  if (!goods._Desc.empty()) ExpectText(keys, ItemsTable::Name, goods._ID, goods._Desc);
  if (goods._Type == SlotType::Team_wunded && goods._Price_TOW.empty())
    Report(ItemsTable::Name, goods._ID, "no price in goods says what heals the wounded");
}

void CheckLoot(const List<Loot>& lootList) {
  for (const char* id : NamedContent::LootIds)
    if (!FindLoot(lootList, id)) Report(LootTable::Name, id, NamedButMissing);
  // The lower bound is included and the upper is not: 3 and 4 allow just 3, while 3 and 3 allow
  // nothing and are reported. Entries are counted from 1 in the report.
  for (const Loot& loot : lootList)
    for (int i = 0; i < loot.TowarIndex.Count(); ++i)
      if (loot.TowarMin[i] >= loot.TowarMax[i])
        Report(LootTable::Name, loot.ID,
               "entry " + ToText(i + 1) + ": no count is at least " + ToText(loot.TowarMin[i]) +
                   " and below " + ToText(loot.TowarMax[i]));
}

// The checks run from this function, which is handed over when the static object is constructed.
const ContentCheck tables([] {
  // Content that is only a scene or two has no catalogue.
  if (!Files::IsFolder(Assets::Root() + "source")) return;
  Keys keys = TextKeys();
  CheckTexts(keys);
  // The table is read once and shared by the checks below; the loot list is built on it, so it has
  // to be loaded first.
  List<Tovar> tovars = TowarListLoad::GetTovars();
  CheckNamedGoods(tovars);
  for (const Tovar& goods : tovars) CheckGoods(goods, keys);
  CheckLoot(TowarLootLoad::GetLootList(tovars));
});

}  // namespace
