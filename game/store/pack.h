#pragma once

#include <string_view>

#include "engine/base/list.h"
#include "game/core/int_z.h"

struct SaveDataPurchases;

// A number that stands in the table, or that our server may change at any time.
class PackNumber {
 public:
  constexpr PackNumber(int fixed) : fixed(fixed) {}
  constexpr PackNumber(const int* live) : live(live) {}
  operator int() const { return live ? *live : fixed; }

 private:
  int fixed = 0;
  const int* live = nullptr;
};

// The tabs of the shop.
enum class ECategory { SpecialOffers = 1, Bundle = 2, Cash = 4, FreeGold = 5 };

// Something that the shop sells, for real money: a card of its window. What is on it, what the captain gets
// for it, and when it is there, all follow from its row in the table.
struct Pack {
  enum class Limit {
    None,
    Once,
    FirstGold,  // until any gold was bought
  };
  struct Item {
    std::string_view id;  // of goods, or Tovar::PiastresId
    PackNumber count = 1;
    bool isUnique = false;  // nobody gets a second one
  };

  const char* id;      // by which stores know it
  const char* itemId;  // and payment servers
  ECategory category;
  const char* source;  // of its gold, for reports
  List<Item> items;    // in the order of the card
  Limit limit = Limit::None;
  bool isForever = false;  // stores go on telling that the player has it
  bool isWeekly = false;   // there are only so many in a week
  int discount = 0;        // percent, on its badge; none for 0
  // Of its scrolls, for reports.
  const char* scrollSource = "Purchase";
  // 1 once it was bought.
  int_z SaveDataPurchases::*bought = nullptr;
  // It is only there for some hours from the captain's first visit on: until then, in seconds since year 1.
  double SaveDataPurchases::*until = nullptr;
  PackNumber hours = 0;
  bool hasLastChance = false;     // it is there for one more visit, some day later
  const char* follows = nullptr;  // it takes the place of this one, once that was bought
  bool isForSales = false;        // it only ever takes the place of another one, for less

  // In the order of the shop.
  static const List<Pack>& All();
  // None for one that this version doesn't know.
  static const Pack* Find(std::string_view id);
  static const Pack* FindItem(std::string_view itemId);
};
