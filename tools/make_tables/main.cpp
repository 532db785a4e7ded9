#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/loot_table.h"
#include "game/ships/ship_list_file.h"
#include "tools/make_tables/tables.h"

static List<Table> AllTables() {
  List<Record> goods, loot = ReadRecords("loot.txt"), classes = ReadRecords("ships.txt");
  for (const std::string& file : SourceFiles("goods"))
    std::ranges::move(ReadRecords(file), std::back_inserter(goods));
  for (const List<Record>* records : {&goods, &loot, &classes}) ExpectUniqueIds(*records);

  List<Table> tables = Translations();
  tables.push_back({ItemsTable::Name, GoodsTable(goods)});
  tables.push_back({LootTable::Name, LootLists(loot, goods)});
  tables.push_back({ShipListFile::Name, ShipClasses(classes, loot, goods)});
  return tables;
}

static void Write(const Table& table) {
  std::string name = "tables/" + table.name + ".txt", file = Assets::Root() + name;
  if (!Files::Exists(file) || Files::Read(file) != table.text) WriteMade(name, table.text);
}

// Writes the tables that the game reads from the sources that people edit: content/source to content/tables,
// or the same in another content folder that is named. At a mistake it says where, and writes nothing.
int main(int count, char** arguments) {
  return RunMaker(count, arguments, [] {
    for (const Table& table : AllTables()) Write(table);
  });
}
