#pragma once

#include "engine/base/list.h"

struct TownState;
struct Tovar;

// Where goods are looked through, in the order of UI_Hold::WindowType.
enum class GoodsPlace { Hold, Market, Warehouse };

// Goods as a list shows them.
struct GoodsEntry {
  const Tovar* goods = nullptr;
  int count = 0;          // on a market: as many as are sold at once
  int index = -1;         // of the stack in the profile, or in the town's list
  bool isWanted = false;  // a gold rush pays more for them
  bool isBetter = false;  // than what the ship uses
  bool isAsked = false;   // on a market: by a task, and he has too few
};

// All there is to look through, in its order: not what the ship's slots hold, and none of the unique things
// that the captain has already.
List<GoodsEntry> GoodsAt(GoodsPlace place);
bool IsOnMarketHere(const Tovar& goods);

// What may be done with goods, in this town or at sea.
struct Deals {
  bool buy = false, sell = false, throwAway = false, toWarehouse = false, toShip = false;

  bool operator==(const Deals&) const = default;
};
Deals DealsFor(const Tovar& goods, GoodsPlace place, const TownState& town);
