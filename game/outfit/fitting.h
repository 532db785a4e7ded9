#pragma once

#include "engine/scene/ref.h"

class EquipSlot_new;
struct Tovar;

// Where a piece of equipment belongs on the player's ship, and whether it would better her.
namespace Fitting {

// The slot is there, takes such goods, and does not hold the same already.
bool Fits(const Tovar& goods, const EquipSlot_new& slot);
// The first free one that it fits, else the one that holds the cheapest; of two upgrades the older one gives
// way. None when it fits nowhere. Of free ones, and of those that are in use, the wanted one comes first.
Ref<EquipSlot_new> PlaceFor(const Tovar& goods, Ref<const EquipSlot_new> wanted = {});
// The same, but only a main slot and its small ones are asked.
Ref<EquipSlot_new> PlaceWithin(const EquipSlot_new& main, const Tovar& goods);
// That place, if it holds nothing, or what a comparison finds weaker.
Ref<EquipSlot_new> PlaceToBetter(const Tovar& goods);

}  // namespace Fitting
