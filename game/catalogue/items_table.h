#pragma once

#include <algorithm>
#include <string_view>
#include <variant>

#include "game/catalogue/table_words.h"
#include "game/catalogue/tovar.h"

// The format of the goods table: a line for each property, a column for each goods item, tabs between. The
// first cell of a line is its key; lines with other keys are passed over. The line of ids makes the goods,
// and comes first.
namespace ItemsTable {

using KOR_global::SlotType;

constexpr const char* Name = "ItemsList";
// The id of the goods that fill every position which no others take.
constexpr std::string_view Reserve = "Reserve";

// What a cell holds. An empty one leaves its field alone.
enum class Rule {
  Id,
  Text,
  Whole,
  Tenths,      // a fraction, kept times 10
  Hundredths,  // times 100
  One,         // a whole number; 1 means yes
  Presence,    // anything means yes
  Kind,        // one of `Kinds`
  DamageKind,  // one of `DamageKinds`
  Period,      // 01.12-31.01
  Icon,        // a number, or a file of pictures/Items
  Barter,      // an id, a blank and a count; a further line adds further goods to the price
};

struct Row {
  std::string_view key;   // in the table
  std::string_view name;  // in its source
  Rule rule;
  std::variant<std::monostate, int Tovar::*, int_z Tovar::*, bool Tovar::*, std::string Tovar::*> field;
};

inline constexpr Row Rows[] = {
    {"ID", "id", Rule::Id},
    {"Тип", "kind", Rule::Kind},
    {"SYS_index", "number", Rule::Whole, &Tovar::_UnvrsalSysIndex},
    {"Иконка", "icon", Rule::Icon},
    {"Описание", "description", Rule::Text, &Tovar::_Desc},
    {"Вес", "mass", Rule::Hundredths, &Tovar::_Mass},
    {"Цена_купить", "buy", Rule::Whole, &Tovar::_Price},
    {"Цена_продать", "sell", Rule::Whole, &Tovar::_Price_SELL},
    {"Цена_товар", "barter", Rule::Barter},
    {"Нельзя_выбросить", "kept", Rule::Presence, &Tovar::_CantThrowAway},
    {"Теряется_если_проиграли", "plundered", Rule::Presence, &Tovar::_LostOnDefeat},
    {"Теряется_если_проиграли_прем", "plundered-from-all", Rule::Presence, &Tovar::_LostOnDefeatPrem},
    {"Всегда_в_продаже", "always-sold", Rule::One, &Tovar::_AlwaysInStock},
    {"Продажа_в_период_(дд.мм-дд.мм)", "season", Rule::Period},
    {"can_be_rewarded", "reward", Rule::One, &Tovar::_CanBeRewarded},
    {"Перк_слот", "upgrade", Rule::Whole, &Tovar::_PerkSlotCategory},
    {"Вероятность_лута", "loot-luck", Rule::Whole, &Tovar::_LootSearching},
    {"Макс_команда_чел", "berths", Rule::Whole, &Tovar::_TeamMAX},
    {"Опытность", "experience", Rule::Whole, &Tovar::_TeamXP},
    {"Слоты_парусов", "sail-slots", Rule::Whole, &Tovar::_SlotParus},
    {"Слоты_обшивки", "plating-slots", Rule::Whole, &Tovar::_SlotCase},
    {"Слоты_орудий", "cannon-slots", Rule::Whole, &Tovar::_SlotCanon},
    {"Меткость_по_нам", "exposure", Rule::Whole, &Tovar::_PrecissionOnUs},
    {"Расширяет_трюм", "hold", Rule::Whole, &Tovar::_TrumExtension},
    {"Скорость", "speed", Rule::Whole, &Tovar::_Speed},
    {"Маневренность", "manoeuvre", Rule::Whole, &Tovar::_Maneur},
    {"Открытие_паруса", "sail-opening", Rule::Whole, &Tovar::_ParusOpening},
    {"Затрата_магии", "energy-cost", Rule::Whole, &Tovar::_ArtefEnergyCost},
    {"Магия_запас", "energy", Rule::Whole, &Tovar::_ArtefMagicMax},
    {"Сила_артефакта_множитель", "power", Rule::Whole, &Tovar::_ArtefMagicPow},
    {"Перезаряд_артефакта", "recharge", Rule::Tenths, &Tovar::_ArtefCulldown},
    {"Корпус_HP", "hull", Rule::Whole, &Tovar::_CaseHP},
    {"Парус_HP", "sails", Rule::Whole, &Tovar::_ParuHP},
    {"Команда_HP", "crew", Rule::Whole, &Tovar::_TeamHP},
    {"Требуемая_эффективность_парус", "needs-sailors", Rule::Whole, &Tovar::_ReqEffect_pars},
    {"Требуемая_эффективность_корпус", "needs-gunners", Rule::Whole, &Tovar::_ReqEffect_case},
    {"Броня_парус", "sail-armour", Rule::Whole, &Tovar::_Def_pars},
    {"Броня_команда", "crew-armour", Rule::Whole, &Tovar::_Def_team},
    {"Броня_корпус", "hull-armour", Rule::Whole, &Tovar::_Def_case},
    {"Ремонт_корпс_час", "hull-repair", Rule::Whole, &Tovar::_RepairCase},
    {"Ремонт_парус_час", "sail-repair", Rule::Whole, &Tovar::_RepairPars},
    {"Абордаж_урон_выстрел", "boarding-shot", Rule::Whole, &Tovar::_AbordDmg_shoot},
    {"Абордаж_урон_мин", "boarding-min", Rule::Whole, &Tovar::_AbordDamage_min},
    {"Абордаж_урон_макс", "boarding-max", Rule::Whole, &Tovar::_AbordDamage_max},
    {"Дальность", "range", Rule::Whole, &Tovar::_distance},
    {"Урон_тип", "effect", Rule::DamageKind},
    {"Урон_корпус", "hull-damage", Rule::Whole, &Tovar::_damage_case},
    {"Урон_парус", "sail-damage", Rule::Whole, &Tovar::_damage_parus},
    {"Урон_команд", "crew-damage", Rule::Whole, &Tovar::_damage_team},
    {"Количество_выстрелов", "shots", Rule::Whole, &Tovar::_CanonsShootCount},
    {"Ширина_стрельбы", "width", Rule::Tenths, &Tovar::_ShootZone_Wide},
    {"Меткость", "precision", Rule::Whole, &Tovar::_Precision},
    {"Время_прицеливания", "aim-time", Rule::Tenths, &Tovar::_ShootZone_PrecisTime},
    {"Скорость_перезаряд", "reload", Rule::Whole, &Tovar::_ReloadSpeed},
    {"Поворот_макс", "traverse", Rule::Whole, &Tovar::_Rotate_limit},
    {"Поворот_скорость", "traverse-speed", Rule::Tenths, &Tovar::_Rotate_speed},
    {"Увеличение", "zoom", Rule::Whole, &Tovar::_Zoom},
    {"Скорость_сканировния", "scan-speed", Rule::Tenths, &Tovar::_ScanSpeed},
    {"Степень_сканирования", "scan", Rule::Text, &Tovar::_ScanPARAMS},
};

// A kind of goods, and how the ship and the screens treat it.
struct GoodsKind {
  std::string_view key;   // in the table
  std::string_view name;  // in its source, and of its slots
  SlotType value;
  int shelf = 0;         // the page of the hold on which it lies; 0 where it lies elsewhere
  bool isApart = false;  // the goods' numbers are not added to those of the ship
  // Of equipment, whose slots have small ones for upgrades beside them: these goods bear it. An empty slot
  // shows the picture slots/NAME.
  const char* upgradeIcon = nullptr;
};

// Each page of the hold lists them in this order.
inline constexpr GoodsKind Kinds[] = {
    {"пушки", "cannons", SlotType::Canon, 2, false, "icons/cannon"},
    {"ядра", "ammunition", SlotType::Canonballs, 2, true},
    {"корпус", "plating", SlotType::Case, 3, false, "icons/hull"},
    {"паруса", "sails", SlotType::Parus, 3, false, "icons/sails-full"},
    {"артефакт", "artefact", SlotType::Artefact, 4, true, "icons/star"},
    {"пистолеты", "pistol", SlotType::Guns, 5, false, "icons/pistol"},
    {"подзорная", "spyglass", SlotType::Zoom, 5, true, "icons/spyglass"},
    {"обычный", "plain", SlotType::NONE, 6},
    {"флаг", "flag", SlotType::Flag},
    {"герб", "arms", SlotType::Herb},
    {"команда_орудий", "gunner", SlotType::Team_Canon},
    {"команда_парус", "sailor", SlotType::Team_Parus},
    {"команда_абордаж", "boarder", SlotType::Team_Abordage},
    {"команда_ранен", "wounded", SlotType::Team_wunded},
    {"раскраска_корпуса", "paint", SlotType::Case_color},
    {"ДЕКОР_АУРА", "aura", SlotType::decor_aura},
    {"ДЕКОР_ВОДА", "water", SlotType::decor_water},
    {"ДЕКОР_ШЛЕЙФ", "trail", SlotType::decor_patch},
    {"ДЕКОР_НОС", "figurehead", SlotType::decor_nose},
    {"ДЕКОР_БОРТ", "trim", SlotType::decor_bort},
    {"Корабль", "ship", SlotType::SHIP, 0, true},
    {"офицер_орудий", "gun-officer", SlotType::Officer_Canon},
    {"офицер_парус", "sail-officer", SlotType::Officer_Parus},
    {"офицер_абордаж", "boarding-officer", SlotType::Officer_Abordage},
    {"Очки_опыта", "experience", SlotType::XP_poin},
    {"фракция", "faction", SlotType::Fraction},
};
inline const GoodsKind& KindOf(SlotType type) { return *std::ranges::find(Kinds, type, &GoodsKind::value); }

inline constexpr TableWord<int> DamageKinds[] = {
    {"яд", "poison", 1},    {"ослепление", "blindness", 2}, {"огонь", "fire", 3},
    {"магия", "energy", 4}, {"лечение", "drain", 5},
};

// A FormatError names the line and the column of what is malformed. A bad period is only logged.
List<Tovar> Read(const List<std::string>& lines);

}  // namespace ItemsTable
