#pragma once

#include <string>

#include "tools/make_tables/source_file.h"

// The text of each table that the game reads, from its sources. A FormatError names the place of a mistake.

std::string GoodsTable(const List<Record>& goods);
std::string LootLists(const List<Record>& loot, const List<Record>& goods);
std::string ShipClasses(const List<Record>& classes, const List<Record>& loot, const List<Record>& goods);

struct Table {
  std::string name, text;
};
// One for each folder of content/source/texts that the game reads, even when there is no such folder.
List<Table> Translations();
