// Goods that the catalogue lacks: a later game had them, or somebody's own table. They wait in the profile
// for a catalogue that has them.

#include "engine/base/math.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/towar_list_load.h"
#include "game/save/save_data_profile.h"

namespace {

constexpr int None = -1;
constexpr int ShipSlot = 59, NewcomersShip = 2;

// A negative product marks an empty stack and counts as known, so SortOutGoods leaves it alone. A
// place in the catalogue that is only a reserve counts as unknown.
bool IsKnown(int product) {
  const List<Tovar>& catalogue = TowarListLoad::singletone->Tovars;
  return product < catalogue.Count() && (product < 0 || catalogue[product]._ID != ItemsTable::Reserve);
}

}  // namespace

void SaveDataProfile::SortOutGoods() {
  for (int stack = 0, stacks = StackCount(); stack < stacks; ++stack)
    if (!IsKnown(itemProduct[stack])) SetAside(stack);
  // Goods leave the waiting list only when TakeBack found a stack for them; otherwise they wait
  // for the next call.
  std::erase_if(unknownGoods,
                [&](const UnknownGoods& goods) { return IsKnown(goods.product) && TakeBack(goods); });
  // Nobody sails without a ship.
  int missing = FindStack(NewcomersShip, Hold) == None ? 1 : 0;
  // If the hold already has such a ship, `missing` is 0: none is added, and she is only put into
  // the slot.
  if (allSlotsEqIndx[ShipSlot] == None) TakeBack({NewcomersShip, missing, Hold, {ShipSlot}});
}

void SaveDataProfile::SetAside(int stack) {
  UnknownGoods goods{itemProduct[stack], itemCount[stack], itemWhere[stack]};
  for (int slot = 0; slot < allSlotsEqIndx.Count(); ++slot) {
    // The slots are noted before they are emptied, so that TakeBack can equip the same goods there
    // again.
    if (allSlotsEqIndx[slot] != stack) continue;
    goods.slots.push_back(slot);
    allSlotsEqIndx[slot] = None;
  }
  if (goods.count > 0) unknownGoods.push_back(std::move(goods));
  itemProduct[stack] = None;
  itemCount[stack] = 0;
}

bool SaveDataProfile::TakeBack(const UnknownGoods& goods) {
  int stack = TakeStack(goods.product, goods.where);
  if (stack == None) return false;
  itemCount[stack] = CappedSum(itemCount[stack], goods.count);
  for (int slot : goods.slots) {
    if (slot < 0 || slot >= allSlotsEqIndx.Count()) continue;
    int_z& equipped = allSlotsEqIndx[slot];
    // The newcomer's ship may have filled the slot while the captain's own was set aside, so she
    // gives way. Whatever else was equipped meanwhile stays.
    bool isStandIn = slot == ShipSlot && equipped != None && itemProduct[equipped] == NewcomersShip;
    if (equipped == None || isStandIn) equipped = stack;
  }
  return true;
}
