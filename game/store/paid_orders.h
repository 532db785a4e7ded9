#pragma once

#include "game/store/store.h"

// What was paid with money and has been handed over. A store forgets it then, while the game may yet give way
// to one that has no mark for it: to its backup, or to that of another device. So this list lies beside the
// saved games, and the player's other devices get it too. It tells of its orders for ever, as a store does.
class PaidOrders {
 public:
  static constexpr const char* File = "paid-orders.txt";

  static List<Store::Order> All();
  static bool Has(const Store::Order& order);
  // False when the disk refuses.
  static bool Add(const List<Store::Order>& orders);
  // With those of his other devices, as soon as he is signed in.
  static void Join();
};
