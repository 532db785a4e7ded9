#pragma once

#include <string>

#include "tools/make_tables/source_file.h"

// The text of each table that the game reads, from its sources. A FormatError names the place of a mistake.

std::string GoodsTable(const List<Record>& goods);
std::string LootLists(const List<Record>& loot, const List<Record>& goods);
std::string ShipClasses(const List<Record>& classes, const List<Record>& loot, const List<Record>& goods);
// A class is a record for each faction that sails it. All but the first have the faction's name behind the
// id.
List<Record> ForEachFaction(Record shipClass);

struct Table {
  std::string name, text;
};
// One for each folder of content/source/texts that the game reads, even when there is no such folder.
List<Table> Translations();
// The folder from which this table is made.
std::string TextFolder(std::string_view table);
