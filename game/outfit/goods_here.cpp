/*
 * Lists the goods in the hold, on the market or in the warehouse, and tells what may be done with
 * a good there. GoodsAt builds the market from the town's sale list, and the other two from the
 * profile's stacks by where they lie; a market or warehouse that the town lacks gives an empty
 * list. DealsFor judges a good by its type and prices and by the town, without asking whether it
 * is in such a list.
 */
#include "game/outfit/goods_here.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/gold_rush_event.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"

namespace {

using KOR_global::SlotType;

bool IsUnique(const Tovar& goods) {
  return goods.IsDecor() || goods._Type == SlotType::SHIP || goods._Type == SlotType::Fraction;
}

// Rests on the order of the enumerators: a type put between these two would count as crew.
bool IsCrew(const Tovar& goods) {
  return goods._Type >= SlotType::Team_Canon && goods._Type <= SlotType::Team_wunded;
}

int MostAtOnce(const Tovar& goods) {
  return goods._Type == SlotType::NONE ? 100 : goods._Type == SlotType::Canonballs ? 1000 : 1;
}

// What the ship's slots use does not help the task: if 10 are asked and 7 are spare, they are
// still lacked; with 10 spare they are not.
bool IsLackedByTask(const SaveDataProfile& profile, const Tovar& goods) {
  const Asked asked = AskedByTask(goods._SysIndex, profile.map.currentMapNumber);
  return asked.task && profile.GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold) < asked.count;
}

// The tavern has the men.
bool IsForHim(const SaveDataProfile& profile, const Tovar& goods) {
  return !IsCrew(goods) && !(IsUnique(goods) && profile.Owns(goods._SysIndex));
}

List<GoodsEntry> GoodsForSale(const SaveDataProfile& profile) {
  List<GoodsEntry> found;
  // The index kept is the place in the town's list, not in the result, since goods that are
  // skipped would shift the latter.
  for (int i = 0; i < Events::InTown_sale_list.Count(); ++i) {
    const Tovar& goods = *Events::InTown_sale_list[i];
    if (!IsForHim(profile, goods)) continue;
    found.push_back(
        {.goods = &goods, .count = MostAtOnce(goods), .index = i, .isAsked = IsLackedByTask(profile, goods)});
  }
  return found;
}

List<GoodsEntry> GoodsStowed(const SaveDataProfile& profile, int where) {
  int stacks = profile.StackCount();
  // Equipped goods stay in their stack, so slots are counted for each stack: one of 3 that two
  // slots use has 1 to spare. Slots without goods hold -1 and are passed over.
  List<int> equipped(static_cast<size_t>(stacks));
  for (int stack : profile.allSlotsEqIndx)
    if (stack >= 0 && stack < stacks) ++equipped[stack];
  List<GoodsEntry> found;
  for (int stack = 0; stack < stacks; ++stack) {
    int goods = profile.itemProduct[stack], spare = profile.itemCount[stack] - equipped[stack];
    if (goods < 0 || spare <= 0 || profile.itemWhere[stack] != where) continue;
    const Tovar& stowed = TowarListLoad::singletone->Tovars[goods];
    found.push_back(
        {.goods = &stowed, .count = spare, .index = stack, .isWanted = GoldRushEvent::IsDeficitHere(stowed)});
  }
  return found;
}

}  // namespace

List<GoodsEntry> GoodsAt(GoodsPlace place) {
  const SaveDataProfile& profile = ConfigPanel::Singleton->Profile();
  const TownState& town = Events::townState;
  switch (place) {
    case GoodsPlace::Hold:
      return GoodsStowed(profile, SaveDataProfile::Hold);
    case GoodsPlace::Market:
      return town.isIn && town.hasMarket ? GoodsForSale(profile) : List<GoodsEntry>();
    case GoodsPlace::Warehouse:
      return town.isIn && town.hasWarehouse ? GoodsStowed(profile, town.saveIndex) : List<GoodsEntry>();
  }
  return {};
}

bool IsOnMarketHere(const Tovar& goods) {
  const TownState& town = Events::townState;
  // Found by address, so the goods must be the very entry to which the sale list points.
  return town.isIn && town.hasMarket && IsForHim(ConfigPanel::Singleton->Profile(), goods) &&
         std::ranges::find(Events::InTown_sale_list, &goods) != Events::InTown_sale_list.end();
}

Deals DealsFor(const Tovar& goods, GoodsPlace place, const TownState& town) {
  bool hasMarket = town.isIn && town.hasMarket, hasWarehouse = town.isIn && town.hasWarehouse;
  if (place == GoodsPlace::Market)
    return {.buy = hasMarket && (goods._Price > 0 || !goods._Price_TOW.empty())};
  if (IsCrew(goods)) return {};
  // Selling needs a market here and a price above zero; at sea nothing is sold.
  bool isAboard = place == GoodsPlace::Hold, isSold = hasMarket && goods._Price_SELL > 0;
  bool mayGo = isAboard && !goods._CantThrowAway;
  // A keepsake goes only to whoever pays for it. What factions hand out nobody wants.
  bool isHandedOut = goods._Price_SELL == 0 && goods.CanGetRidOf();
  // Throwing away is offered only where selling is not: goods with a selling price that may be
  // thrown away get that at sea, but are sold in a town with a market. The warehouse test relies
  // on the order of SlotType, where all up to Canonballs may be stored.
  return {.sell = isSold,
          .throwAway = isAboard && !isSold && (mayGo || isHandedOut),
          .toWarehouse = mayGo && hasWarehouse && goods._Type <= SlotType::Canonballs,
          .toShip = !isAboard && hasWarehouse};
}
