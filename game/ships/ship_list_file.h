/*
 * Ties each keyword of the table of ship classes to the part of ShipParams that it fills, as
 * constant data without any parsing. A reader finds a word in `Keys`, takes what follows it
 * according to the key's Rule, and stores it through the pointer to a member if there is one.
 * Rules without such a pointer leave the target to the code that applies them. `Factions`
 * translates the names that may follow a faction key into the numbers used by the ships. Each
 * entry has two spellings, one for the table and one for its source, which must be changed with
 * the data they match.
 */
#pragma once

#include <variant>

#include "game/catalogue/table_words.h"
#include "game/ships/ship_params.h"

// The keywords of the table of ship classes, which is a WordStream.
namespace ShipListFile {

constexpr const char* Name = "ShipsListEnemy";

// Starts a record that is like the one before, but for its artefacts.
constexpr std::string_view CopyPrevious = "<Копировать_предыдущий>";

// What stands behind a key. Loot and goods that the catalogues lack change nothing.
enum class Rule {
  // Text goes with a string field and Whole with an int field. The compiler does not check this
  // pairing, so a wrong one in `Keys` would still build.
  Text,
  Whole,
  HullNumber,      // from 1
  BoardingDamage,  // least and most
  Faction,         // one of `Factions`
  LootId,
  // The order in the table matters: TakeArtefactsOfClass fits the artefacts slot by slot, in the
  // order of their places.
  Artefact,  // an id; it takes the next free place
  // Goes with a pointer to goods. A pointer that stays null means that the class does not carry
  // this shot, and ChooseAmmunition leaves it out of the draw.
  Ammunition,
};

// Both names are views of string literals, so a Key owns no memory and the whole table can be
// constexpr.
struct Key {
  std::string_view key;   // in the table
  std::string_view name;  // in its source
  Rule rule;
  // Holds which member to fill, not where a certain ship keeps it, so it needs a ShipParams to be
  // applied to. An entry that leaves it out gets monostate, the first alternative.
  std::variant<std::monostate, int ShipParams::*, std::string ShipParams::*, const Tovar * ShipParams::*>
      field;
};

// A new number of a class needs one row here and an int field in ShipParams, as long as Whole is
// enough for it: "speed" followed by 42 stands for a Base_Speed of 42.
inline constexpr Key Keys[] = {
    {"ID", "id", Rule::Text, &ShipParams::ID},
    {"Название", "name", Rule::Text, &ShipParams::NameLang},
    {"Фракция", "faction", Rule::Faction},
    {"Опыт_и_известность", "fame", Rule::Whole, &ShipParams::XP_and_POP},
    {"Лут", "loot", Rule::LootId},
    {"Корпус", "model", Rule::HullNumber},
    {"Декор_корпуса", "decor", Rule::Whole, &ShipParams::CaseDecor},
    {"Раскраска", "paint", Rule::Whole, &ShipParams::CaseColor},
    {"Декор_нос", "figurehead", Rule::Whole, &ShipParams::dcr_nose},
    {"Декор_борт", "trim", Rule::Whole, &ShipParams::dcr_bort},
    {"Декор_вода", "water", Rule::Whole, &ShipParams::dcr_watr},
    {"Декор_аура", "aura", Rule::Whole, &ShipParams::dcr_aura},
    {"Декор_шлейф", "trail", Rule::Whole, &ShipParams::dcr_ptch},
    {"Герб", "arms", Rule::Whole, &ShipParams::Herb},
    {"Меткость_по_нам", "exposure", Rule::Whole, &ShipParams::_PrecissionOnUs},
    {"Скорость", "speed", Rule::Whole, &ShipParams::Base_Speed},
    {"Скорость_открытия_парусов", "sail-opening", Rule::Whole, &ShipParams::Base_Parus_Open},
    {"Маневренность", "manoeuvre", Rule::Whole, &ShipParams::Base_Maneur},
    {"Перезаряд", "reload", Rule::Whole, &ShipParams::Base_Reload},
    {"Меткость_ИИ", "precision", Rule::Whole, &ShipParams::Base_Precission},
    {"Ширина_зоны_атаки_ИИ", "width", Rule::Whole, &ShipParams::Base_Width},
    {"Количество_выстрелов", "shots", Rule::Whole, &ShipParams::Base_Shoot_count},
    {"Дальность", "range", Rule::Whole, &ShipParams::Base_Range},
    {"Абордаж_урон", "boarding", Rule::BoardingDamage},
    {"Абордаж_перезаряд", "boarding-reload", Rule::Whole, &ShipParams::Base_Abord_rel},
    {"Броня_корпус", "hull-armour", Rule::Whole, &ShipParams::Base_DefCase},
    {"Броня_команда", "crew-armour", Rule::Whole, &ShipParams::Base_DefTeam},
    {"Броня_парус", "sail-armour", Rule::Whole, &ShipParams::Base_DefParu},
    {"Корпус_HP", "hull", Rule::Whole, &ShipParams::Base_MaxHP_Case},
    {"Парус_HP", "sails", Rule::Whole, &ShipParams::Base_MaxHP_Paru},
    {"Команда_HP", "crew", Rule::Whole, &ShipParams::Base_MaxHP_Team},
    {"Артефакт", "artefact", Rule::Artefact},
    {"Ядра_корпус", "hull-shot", Rule::Ammunition, &ShipParams::Amunition_case},
    {"Ядра_парус", "sail-shot", Rule::Ammunition, &ShipParams::Amunition_paru},
    {"Ядра_команда", "crew-shot", Rule::Ammunition, &ShipParams::Amunition_team},
};

// Ship code adds hundreds to a faction to mark its stance and strips them with a remainder of 100,
// so these numbers must stay below 100. The 1 has to agree with ReturnedFaction, and SetFlag
// ignores a negative number such as -2.
inline constexpr TableWord<int> Factions[] = {
    {"Туториал", "tutorial", -2},
    {"Пираты", "pirates", 0},
    {"Вернувшиеся", "returned", 1},
    {"Искатели", "seekers", 2},
    {"Черное_пламя", "black-flame", 3},
    {"Торговцы", "traders", 4},
    {"Королевство", "kingdom", 5},
    {"Доминион", "dominion", 6},
    {"Орден", "order", 7},
    {"Протекторат", "protectorate", 8},
    {"USA", "colonies", 23},
};

}  // namespace ShipListFile
