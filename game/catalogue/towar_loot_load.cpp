/*
 * Builds the loot tables from their text: one keyword opens a new table, and those after it fill
 * the last one opened. Goods are stored by their position in the catalogue, so that has to be read
 * before this component's first run.
 */
#include "game/catalogue/towar_loot_load.h"

#include "engine/base/log.h"
#include "engine/scene/fields.h"
#include "game/catalogue/loot_table.h"
#include "game/catalogue/start_order.h"
#include "game/catalogue/table_text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_core.h"

static const ComponentClass<TowarLootLoad> registered("TowarLootLoad", StartOrder::Loot);

// The three numbers begin with the keyword's value `first`.
static void AddEntry(Loot& loot, int index, const WordStream& words, int first) {
  // The four lists run in parallel: position i in each belongs to the same entry, so they must
  // grow together.
  loot.TowarIndex.push_back(index);
  loot.TowarMin.push_back(words.Number(first));
  loot.TowarMax.push_back(words.Number(first + 1));
  loot.TowarChance.push_back(words.Number(first + 2));
}

static void AddGoods(Loot& loot, const List<Tovar>& tovars, const WordStream& words) {
  // Goods with an unknown id are left out and the reading goes on; only developers are told.
  if (const Tovar* goods = FindTovar(tovars, words.Value(1)))
    AddEntry(loot, goods->_SysIndex, words, 2);
  else if (V_Core::DEV_MODE)
    EngineLog::Message("LootList\nID of towar not found\n" + std::string(words.Value(1)));
}

const Loot* FindLoot(const List<Loot>& lootList, std::string_view id) {
  auto found = std::ranges::find(lootList, id, &Loot::ID);
  return found == lootList.end() ? nullptr : &*found;
}

List<Loot> TowarLootLoad::GetLootList(const List<Tovar>& tovars) {
  List<Loot> list;
  // A goods line has its id at 1 and its numbers at 2 to 4. A chest's keyword itself gives the
  // index, so its numbers stand at 1 to 3.
  for (WordStream words(LootTable::Name); words.Next();) {
    if (words.Word() == WordStream::Add)
      list.emplace_back();
    else if (words.Word() == LootTable::Id)
      words.Last(list).ID = words.Value(1);
    else if (words.Word() == LootTable::Goods)
      AddGoods(words.Last(list), tovars, words);
    else if (auto* chest = FindByKey(LootTable::Chests, words.Word()))
      AddEntry(words.Last(list), chest->value, words, 1);
  }
  return list;
}

void TowarLootLoad::Fields(FieldList& f) { f.Content("TowarListLoad", &TowarLootLoad::TowarListLoad); }

void TowarLootLoad::OnFirstRun() {
  LootList = GetLootList(TowarListLoad->Tovars);
  Owner().SetActive(false);
}
