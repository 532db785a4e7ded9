#pragma once

#include "game/catalogue/loot.h"
#include "game/catalogue/table_words.h"

// The keywords of the loot tables, which are a WordStream.
namespace LootTable {

constexpr const char* Name = "LootLists";

constexpr std::string_view Id = "ID";
// An entry: the goods' id, minimum, maximum, chance.
constexpr std::string_view Goods = "byID";
// An entry: minimum, maximum, chance.
inline constexpr TableWord<int> Chests[] = {
    {"Сундук_Пиастры", "piastre-chest", Loot::PiastresChest},
    {"Сундук_Золото", "gold-chest", Loot::GoldChest},
};

}  // namespace LootTable
