/*
 * Holds only data: the goods, loot, ship classes and texts that code refers to, in lists that a
 * check can walk through and compare with the loaded tables. Goods stand here in three ways, by
 * the static that points to them, by id and by position, each time with the kind they must have.
 * The two constants for the edges of the ship classes are also entries of ShipClassIds, so one
 * change serves both uses. TextsInInk singles out texts with braces, and a key may stand in both
 * lists of texts, as EventDeepSea_fit does.
 */
#pragma once

#include <initializer_list>

#include "game/catalogue/towar_list_load.h"

// What code expects of the tables. Whoever names goods, loot, a ship class or a text in code, by id or by
// position, adds it here: the content check then sees to it that it stays what it is.
namespace NamedContent {

using KOR_global::SlotType;
using enum SlotType;

// ---- goods

struct PublishedGoods {
  // Where TowarListLoad has a constant for the id, the entry uses it, so a change there arrives
  // here by itself. The other ids, such as "Rum", are spelt out, and have to be changed here by
  // hand when the table changes.
  const char* id;
  // Tells more than the id does: an id that still exists but has been given to goods of another
  // kind can be noticed only by comparing this.
  SlotType kind;
  // The address of the static, not its value. That is why Published can be constexpr although the
  // statics change at run time, and why a reader of the list can both look at a static and set it.
  // The goods themselves are const and cannot be altered through it.
  const Tovar** pointer;
};
// Those that the catalogue has a static for.
inline constexpr PublishedGoods Published[] = {
    {TowarListLoad::ID_Xp_point, XP_poin, &TowarListLoad::XP_pointTowar},
    {"iwasHere", XP_poin, &TowarListLoad::I_was_Here},
    {TowarListLoad::ID_skill_point, NONE, &TowarListLoad::Skill_pointTowar},
    {"Rum", NONE, &TowarListLoad::Rum},
    {"AmmoB01_free", Canonballs, &TowarListLoad::Free_ammo_pirates},
    {"AmmoK02", Canonballs, &TowarListLoad::FreeAmmoKnippel},
    {"AmmoX01_free", Canonballs, &TowarListLoad::Free_ammo_dominion},
    {"leviatans_claw", NONE, &TowarListLoad::LeviatansClaw},
    {"Oscar", NONE, &TowarListLoad::Oscar},
};

// One kind and the ids that must all be of it. The kind is no key: Goods has three entries for
// NONE, which only group the ids, so a reader has to go through all entries and not stop at the
// first that fits.
struct Ids {
  // Holds for the whole list beside it; an id of another kind needs an entry of its own.
  SlotType kind;
  // An initializer_list does not own its elements, and a copy of it refers to the same array. The
  // arrays behind Goods last as long as the program because Goods itself is a variable of the
  // namespace; an Ids made inside a function must not outlive it.
  std::initializer_list<const char*> ids;
};
// A new id goes into an entry of its kind, or into a new entry. The order of entries and of ids
// carries no meaning here, unlike the numbers in GoodsPositions.
inline const Ids Goods[] = {
    {NONE,
     {"Gold", "t_unique_goods", "Artefact_violin", "Krakens_eye", "Snake_skin", "Snake_skin_gold_event"}},
    {NONE, {"Goods01", "Goods02", "Goods03", "Goods04", "Goods05", "Goods06", TowarListLoad::ID_Silk}},
    {NONE, {"Booster_Compass", "Booster_BlackMark", "Booster_RepairKit", "Booster_SpeedUp"}},
    {Parus, {"Sails02", "Sails04"}},
    {Case, {"Hull03", "Hull04"}},
    {Guns, {"Guns02", "Abord_perk_12", "Abord_perk_13"}},
    {Zoom, {"Zoom03"}},
    {Artefact, {"Artef_weak_5"}},
    {Canon, {TowarListLoad::ID_Canon, TowarListLoad::ID_Canon_prk, TowarListLoad::ID_ExperimentalCannon}},
    {Canonballs, {"AmmoB02", "AmmoS02", "AmmoK01", "CannonballExperimental"}},
    {SHIP,
     {"ShipS1", "ShipS3", "ShipM1", "ShipCorvette", "ShipM2", "ShipL1", "ShipL2", "ShipLs1", "ShipGaleoDLC"}},
    {Team_Abordage, {"TA_1", "TA_2", "TA_3", "TA_4", "TA_5"}},
    {Team_Parus, {"TP_1", "TP_2", "TP_3", "TP_4", "TP_5"}},
    {Team_Canon, {"TC_1", "TC_2", "TC_3", "TC_4", "TC_5"}},
    {Team_wunded, {"TW_1", "TW_2", "TW_3", "TW_4", "TW_5"}},
    {Officer_Abordage, {"Off_A_1", "Off_A_2", "Off_A_3", "Off_A_4", "Off_A_5"}},
    {Officer_Parus, {TowarListLoad::ID_OFFICER_SAIL, "Off_P_2", "Off_P_3", "Off_P_4", "Off_P_5"}},
    {Officer_Canon, {"Off_C_1", "Off_C_2", "Off_C_3", "Off_C_4", "Off_C_5"}},
    // No look at all.
    {Herb, {"Herb_1"}},
    {decor_aura, {"Aura_0"}},
    {decor_water, {"Water_0"}},
    {decor_patch, {"Patch_0"}},
    {decor_nose, {"Nose_0"}},
    {decor_bort, {"Bort_0"}},
};

// A run of positions whose goods must all be of one kind, both ends included: {Guns, 34, 36}
// stands for 34, 35 and 36, and {Team_Abordage, 60, 64} for five goods, after which {Team_Parus,
// 65, 69} goes on without a gap.
struct Positions {
  // The only thing here that a position can be compared with. Goods that trade places within one
  // kind still fit their entry, so code that means one particular goods item is better served by
  // its id.
  SlotType kind;
  // The order of the two matters, as `last` takes its default from `first`, which must be
  // initialised before it. With one number the run is a single position: {SHIP, 2} reaches from 2
  // to 2.
  int first, last = first;
};
// clang-format off
inline constexpr Positions GoodsPositions[] = {
    // What a new captain owns.
    {SHIP, 2}, {Parus, 9}, {Case, 13}, {Canon, 17}, {NONE, 44}, {NONE, 59},
    {Team_Abordage, 60, 64}, {Team_Parus, 65, 69}, {Team_Canon, 70, 74}, {Fraction, 95}, {Fraction, 99},
    {Flag, 105}, {Herb, 127}, {Case_color, 149},
    {decor_aura, 157}, {decor_water, 163}, {decor_patch, 169}, {decor_nose, 176}, {decor_bort, 183},
    // Rewards of landings, chests and quests.
    {Canonballs, 23, 32}, {Guns, 34, 36}, {Zoom, 41, 42}, {Parus, 197, 198}, {Case, 199, 200}, {Canon, 201, 202},
    {Artefact, 220}, {Artefact, 262, 263}, {Artefact, 276, 279}, {Artefact, 285, 291},
    {NONE, 51}, {NONE, 57}, {NONE, 305, 306}, {NONE, 313, 314}, {NONE, 319}, {NONE, 326}, {NONE, 336, 348},
    // The wares with a fixed price on foreign seas, and the second captain.
    {NONE, 53}, {NONE, 353}, {NONE, 356},
};
// clang-format on

// There are goods for each number from 1 to this one.
constexpr int ArtefactKinds = 16;

// ---- loot and ship classes

inline constexpr const char* LootIds[] = {"GhostShip",        "Мелкий_Торговец",   "Средний_Торговец",
                                          "Большой_Торговец", "Огромный_Торговец", "Легендарный_Торговец"};

// Squadrons are made of the classes before the first, and in the New World of those from the second on.
constexpr const char *EndOfOrdinaryClasses = "Titanic", *FirstClassOfNewWorld = "Junk1";

// clang-format off
inline constexpr const char* ShipClassIds[] = {
    EndOfOrdinaryClasses, FirstClassOfNewWorld, "SYS_network", "SYS_fort_tow", "Пират_2", "Пират_3", "Пират_туториал",
    "SYS_kraken", "SYS_kraken_small", "SYS_kraken_child", "SYS_kraken_qween",
    "SYS_kraken_low", "SYS_kraken_medium", "SYS_kraken_high",
    "SYS_dragon", "SYS_dragon_low", "SYS_dragon_medium", "SYS_dragon_high", "SYS_crab", "SYS_crab_small",
    "SYS_unicorn", "SYS_unicorn_low", "SYS_unicorn_medium", "SYS_unicorn_high",
};

// ---- texts

inline constexpr const char* TextKeys[] = {
    "ok", "read", "accept", "Loading", "disk_full", "save_failed", "disk_full_obb",
    "terms_of_use_title", "terms_of_use_text",
    "no_gold", "Not_enought_mtrl", "trum_no_place", "sklad_no_place", "reward_waits",
    "cant_enter_town", "pay_to_enter", "Morale_esc", "Morale_wait", "Morale_nomoney", "pay", "ignore", "cancel",
    "month1", "month2", "month3", "month4", "month5", "month6", "month7", "month8", "month9", "month10", "month11",
    "month12", "calendar_date", "sec", "Nor", "Sou", "Wes", "Eas", "crew_morale", "unlimitedMorale",
    "yes", "no", "rum_party", "HintMorale2", "HP_desc",
    "notf_toofar", "notf_notarg", "notf_rain", "notf_reload", "notf_freez", "notf_slow", "notf_empty", "notf_next_shot", "lesson_again", "notf_escape",
    "notf_only_ships", "notf_no_crew", "notf_friend_lost",
    "notf_overload", "notf_overload_chart", "EventDeepSea", "EventDeepSea_desc3", "EventDeepSea_note1",
    "EventDeepSea_button", "EventDeepSea_no_ship", "EventDeepSea_Kraken", "EventDeepSea_Serpent", "EventDeepSea_Dragon", "EventDeepSea_fit",
    "EventDeepSea_desc2", "EventDeepSea_kill_number", "EventDeepSea_find_monster", "EventDeepSea_here", "EventSeaRobbery",
    "EventSeaRobbery_note", "d.",
    "sail_behind", "sail_ho", "sail_left", "sail_right", "mate_in_vain",
    "mate_lacks_shot", "mate_lacks_men", "mate_holed", "mate_can_learn", "mate_lacks_spyglass", "mate_journal",
    "mate_task", "full_team", "take_aboard", "hire_man",
    "team", "heal", "promote", "nobody_wounded", "medicine_lacks", "free_berths", "without_berth", "no_officer", "dismiss_beginner",
    "hire_men", "to_tavern", "dismiss",
    "booster_use", "booster_active", "booster_nonactive", "slow_down_mobile", "speed_up_mobile",
    "booster_already_active", "booster_already_active_short", "booster_none_aboard", "booster_none_aboard_short",
    "booster_not_in_battle", "booster_not_in_battle_short", "booster_only_on_map", "booster_only_on_map_short",
    "booster_repair_not_needed", "booster_repair_not_needed_short", "pBuyPremX2",
    "Buf_0", "Buf_1", "Buf_2", "Buf_3", "Buf_4", "Buf_5", "Buf_6", "Buf_7", "Buf_8", "Buf_9", "Buf_10", "Buf_11", "Buf_12",
    "Buf_13", "Buf_14", "Buf_15", "Buf_16", "Buf_17", "Buf_18", "Buf_19",
    "credits", "rateme_tnx",
    "story_accept", "story_decline", "t_title",
    "conf_skill", "skill_locks", "skill_locked", "skill_mastered", "skill_short", "skills_forget", "skills_forget_ask",
    "WriteNotEnought",
    "buy", "store_no_answer", "store_silent", "store_test", "store_test_page", "store_test_take", "store_test_leave", "store_failed",
    "store_closed_lesson", "store_closed_tournament", "purchases_waiting_port",
    "you_gain", "you_lost", "you_trade", "choose_reward", "will_you_gain", "will_you_lost",
    "lhs0", "lhs1", "lhs2", "lhs3", "lhs4", "lhs5", "lhs6", "lhs7", "lhs8", "lhs9", "lhs10", "lhs11", "lhs12", "lhs13",
    "lhs14", "lhs15", "lhs16", "lhs17", "lhs18", "lhs19", "lhs20", "lhs21", "lhs22", "lhs23", "lhs24", "lhs25", "lhs26",
    "lhs27", "lhs28", "lhs29",
};
// In which something stands in braces: whoever shows them colours it, as all do who tell stories.
inline constexpr const char* TextsInInk[] = {
    "need_gold", "home_ships", "journal_how_to_board", "EventDeepSea_note1", "EventDeepSea_no_ship", "EventDeepSea_fit",
    "Rep_0", "Rep_1", "Rep_2", "Rep_3", "Rep_4",
    "ach_desc_16", "ach_desc_17", "ach_desc_18", "ach_desc_19", "ach_desc_20", "ach_desc_21", "ach_desc_22",
};
// clang-format on

}  // namespace NamedContent
