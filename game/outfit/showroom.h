#pragma once

#include <span>
#include <string>

#include "engine/base/list.h"
#include "game/catalogue/slot_type.h"
#include "game/outfit/customize_item_mobile.h"
#include "game/outfit/tovar_data.h"

struct Tovar;
struct TownState;

// Something that the captain could sail, or that his ship could wear: what he has, what this town sells, and
// what can be had elsewhere.
struct Showpiece {
  TovarData goods;  // without a stack he has none of them
  CustomizeItemMobile::States state = CustomizeItemMobile::States::CanEquip;
  int count = 1;  // of those that he has, without the one in use
};

namespace Showroom {

// What can be used comes first, and then what can be bought; looks also go by their kinds, in the given
// order. No ornament at all is nothing to show.
List<Showpiece> Of(std::span<const KOR_global::SlotType> kinds, const TownState& town);
// In words: the harbours that sell it, of those that the captain has seen; of a ship also for how much.
std::string WhereSold(const Tovar& goods);
// The least that one of them asks; nothing when none sells it.
int PriceElsewhere(const Tovar& goods);

}  // namespace Showroom
