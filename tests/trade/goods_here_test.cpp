/*
 * Checks which deals are open for goods, and which goods a place lists at all. The first test
 * feeds DealsFor with goods and towns made by hand, so it needs no running game. The second one
 * works on a real profile and town, and reads the counts that GoodsAt gives for the hold and the
 * market.
 */
#include "game/outfit/goods_here.h"

#include "game/catalogue/tovar.h"
#include "game/events/events.h"
#include "tests/outfit/outfit_test.h"

using KOR_global::SlotType;

TEST(WhatMayBeDoneWithGoods, FollowsFromTheGoodsThePlaceAndTheTown) {
  using enum GoodsPlace;
  const TownState sea, all{.isIn = true, .hasMarket = true, .hasWarehouse = true};
  const TownState noMarket{.isIn = true, .hasWarehouse = true}, onlyMarket{.isIn = true, .hasMarket = true};
  auto goods = [](SlotType kind, int price, int worth, bool isKept = false) {
    Tovar made;
    made._Type = kind;
    made._Price = price;
    made._Price_SELL = worth;
    made._CantThrowAway = isKept;
    return made;
  };
  const Tovar sugar = goods(SlotType::NONE, 12, 9), worthless = goods(SlotType::NONE, 0, 0);
  const Tovar keepsake = goods(SlotType::NONE, 0, 40, true), sailor = goods(SlotType::Team_Parus, 50, 20);
  const Tovar flag = goods(SlotType::Flag, 300, 100);
  // The gift is marked as kept, as the keepsake is, yet it may go overboard at sea. What sets it
  // apart is its kind and the ID given below.
  Tovar gift = goods(SlotType::Canonballs, 0, 0, true), forSilk = worthless;
  gift._ID = "AmmoB01_free";
  // Its price in gold stays zero, so this list alone makes the difference between what can be
  // bought and the worthless goods that cannot. It points at the local sugar, which has to outlive
  // it.
  forSilk._Price_TOW = {&sugar};

  const struct {
    const char* what;
    // Goods and towns are held by reference, so they must be named locals that live as long as the
    // table.
    const Tovar& goods;
    GoodsPlace place;
    const TownState& town;
    Deals may;
  } cases[] = {
      {"sugar aboard", sugar, Hold, all, {.sell = true, .toWarehouse = true}},
      {"sugar aboard, no market", sugar, Hold, noMarket, {.throwAway = true, .toWarehouse = true}},
      {"sugar aboard, no warehouse", sugar, Hold, onlyMarket, {.sell = true}},
      {"sugar at sea", sugar, Hold, sea, {.throwAway = true}},
      {"sugar ashore", sugar, Warehouse, all, {.sell = true, .toShip = true}},
      {"sugar ashore, no market", sugar, Warehouse, noMarket, {.toShip = true}},
      {"a warehouse that was left", sugar, Warehouse, sea, {}},
      {"sugar for sale", sugar, Market, all, {.buy = true}},
      {"a market that was left", sugar, Market, sea, {}},
      {"what is worth nothing", worthless, Hold, all, {.throwAway = true, .toWarehouse = true}},
      {"what costs nothing", worthless, Market, all, {}},
      {"what costs only goods", forSilk, Market, all, {.buy = true}},
      {"a keepsake that somebody buys", keepsake, Hold, all, {.sell = true}},
      {"a keepsake at sea", keepsake, Hold, sea, {}},
      {"shot that a faction has handed out", gift, Hold, sea, {.throwAway = true}},
      {"a sailor", sailor, Hold, all, {}},
      {"a flag", flag, Hold, all, {.sell = true}},
  };
  for (const auto& one : cases) EXPECT_EQ(DealsFor(one.goods, one.place, one.town), one.may) << one.what;
}

using GoodsHere = OutfitTest;

TEST_F(GoodsHere, LeavesOutWhatIsInUseAndWhatNobodyBuysTwice) {
  auto count = [](GoodsPlace place, std::string_view id) {
    List<GoodsEntry> all = GoodsAt(place);
    auto found = std::ranges::find(all, &Goods(id), &GoodsEntry::goods);
    // Goods that are not listed and goods listed with none left both count as 0.
    return found == all.end() ? 0 : found->count;
  };
  Stow("Cannons03", 3);
  Equip(36, "Cannons03");
  EXPECT_EQ(count(GoodsPlace::Hold, "Cannons03"), 2);
  // The same cannon now stands in three slots. Of three stowed, one in use left 2, and three in
  // use leave 0.
  Profile().allSlotsEqIndx[39] = Profile().allSlotsEqIndx[60] = Profile().allSlotsEqIndx[36].Get();
  EXPECT_EQ(count(GoodsPlace::Hold, "Cannons03"), 0);

  EnterTown();
  Events::InTown_serv_market = Events::InTown_serv_storage = true;
  Events::InTown_sale_list = {&Goods("Goods02"), &Goods("Flag_11"), &Goods("Flag_12")};
  // The store after Warehouse belongs to another town. Owning the flag there is enough to take it
  // off this market, while the flag he lacks is offered once and common goods by the hundred.
  Profile().AddTovarUNIVERSAL(Goods("Flag_11")._SysIndex, 1, Warehouse + 1, false, false);
  EXPECT_EQ(count(GoodsPlace::Market, "Goods02"), 100);
  EXPECT_EQ(count(GoodsPlace::Market, "Flag_11"), 0) << "it lies in another town";
  EXPECT_EQ(count(GoodsPlace::Market, "Flag_12"), 1);
}
