#pragma once

#include "game/catalogue/towar_list_load.h"

// What code expects of the tables. Whoever names goods, loot or a ship class in code, by id or by position,
// adds it here: the content check then sees to it that it stays what it is.
namespace NamedContent {

using enum KOR_global::SlotType;

struct Goods {
  const char* id;
  KOR_global::SlotType kind;
  const Tovar** published = nullptr;  // the static of the catalogue that points at it
};

inline constexpr Goods GoodsById[] = {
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

}  // namespace NamedContent
