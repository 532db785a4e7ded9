/*
 * Tests how goods are bought, sold, moved and thrown away. The main tool is the Estate, which adds
 * up money and goods over all places, so that two counts reveal whatever a deal has lost or made.
 * A long run of random deals is checked against an expected estate, and refused deals must leave
 * the estate as it was. The rest looks at prices, at the message for missing goods and at what a
 * deal changes aboard.
 */
#include "engine/base/random.h"
#include "engine/interface/graphic.h"
#include "game/control/new_controlling.h"
#include "game/events/prices.h"
#include "game/loc/v_localization.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

namespace {

// Shot is an index in the catalogue, not in the stacks.
constexpr int Hold = SaveDataProfile::Hold, Shot = 23;

// In a town with a market and a warehouse.
class Trade : public OutfitTest {
 protected:
  // All that the captain has, wherever it lies.
  struct Estate {
    long long gold = 0;
    List<long long> goods;

    bool operator==(const Estate&) const = default;
  };

  Trade() {
    EnterTown();
    Events::InTown_serv_market = Events::InTown_serv_storage = true;
  }

  static ConfigPanel& Panel() { return *ConfigPanel::Singleton; }
  static int Held(std::string_view id, int where = Hold) {
    return Profile().GetTowarCountUNIVERSAL(id, where);
  }
  static Estate Count() {
    Estate estate{Profile().piastresAmount};
    // One entry for each product, even at 0, so that two counts compare product by product.
    estate.goods.resize(TowarListLoad::singletone->Tovars.size());
    // Where a stack lies is ignored, so a move from hold to warehouse does not change the estate.
    for (int stack = 0; stack < Profile().StackCount(); ++stack)
      if (int goods = Profile().itemProduct[stack]; goods >= 0)
        estate.goods[goods] += Profile().itemCount[stack];
    return estate;
  }
  // Each shot goes to a place of its own and cannot join an earlier stack, so the loop uses up all
  // free stacks and ends at the first refusal. It starts at 100, away from the warehouse with
  // number 3.
  static void FillAllStacks() {
    for (int town = 100; Profile().AddTovarUNIVERSAL(Shot, 1, town, false, false); ++town) {
    }
  }
};

TEST(Prices, FollowTheTown) {
  Tovar plain{._Price = 7, ._Price_SELL = 5}, silk{._ID = "Goods07", ._Price_SELL = 200};
  Tovar jade{._SysIndex = 353, ._Price_SELL = 52};
  // The whole sum is rounded once, with halves to the even side: 10 * 7 * 1.25 = 87.5 gives 88,
  // and 50 * 7 * 0.75 = 262.5 gives 262. Rounding each piece first would make 90 of the former.
  for (auto [count, offer, price] :
       {std::tuple{1, 0.5f, 4}, {10, 1.25f, 88}, {50, 0.75f, 262}, {3, 1.5f, 32}})
    EXPECT_EQ(Prices::ToBuy(plain, count, offer), price);

  struct Case {
    const Tovar& goods;
    float offer;
    int sea, price;
  };
  // Silk goes against the offer, with 2 minus the offer as its factor: 1.3 gives 200 * 0.7 = 140,
  // 0.75 gives 250, and 2.5 ends at 0 rather than below. Jade at 120 is neither 52 * 0.75 nor 52 *
  // 1.25: there the sea counts too.
  for (const Case& c : {Case{plain, 0.5f, 0, 2},
                        {plain, 1.35f, 0, 7},
                        {silk, 1.3f, 0, 140},
                        {silk, 0.75f, 0, 250},
                        {silk, 2.5f, 0, 0},
                        {jade, 0.75f, 1, 120},
                        {jade, 1.25f, 3, 65}})
    EXPECT_EQ(Prices::ToSell(c.goods, Prices::SellOffer(c.goods, c.offer), c.sea), c.price);
}

TEST_F(Trade, LosesAndMakesNoGoodAndNoCoin) {
  constexpr int rounds = 10'000;
  constexpr const char* ids[] = {"Rum",     "Goods01", "Goods05", "Goods07", "AmmoB02",   "AmmoF01",
                                 "Sails02", "Sails04", "Zoom02",  "Flag_11", "ShipCutter"};
  constexpr int amounts[] = {1, 10, 50};
  Profile().piastresAmount = 100'000'000;
  Random chance("deals");
  Estate expected = Count();
  int done = 0;
  for (int round = 0; round < rounds; ++round) {
    // From half way on, deals also meet a lack of free stacks. The added shots come from outside
    // the deals, hence the new count.
    if (round == rounds / 2) FillAllStacks(), expected = Count();
    Events::InTown_serv_OFFER = static_cast<float>(chance.Range(75, 141)) * 0.01f;
    const Tovar& goods = Goods(ids[chance.Range(0, std::size(ids))]);
    int value = amounts[chance.Range(0, std::size(amounts))], where = chance.Range(0, 2) ? Hold : Warehouse;
    // Taken after the recount above, which replaces the list.
    long long& count = expected.goods[goods._SysIndex];
    // Buying prices the whole amount, since its sum is rounded as one; selling multiplies the
    // price of a single piece.
    int cost = ConfigPanel::PriceToBuy(goods, value), yield = value * ConfigPanel::PriceToSell(goods);
    bool isDone = true;
    // Of 32 equally likely deals 12 buy, 8 sell, 4 go to the warehouse and 4 to the hold. Of the
    // remaining four, 7 and 15 move everything, while 23 and 31 throw goods away.
    switch (int deal = chance.Range(0, 32); deal % 8) {
      case 0:
      case 1:
      case 2:
        if (!(isDone = Panel().BUY_TOVAR_MOBILE(goods, value, {}))) break;
        expected.gold -= cost;
        count += value;
        // Some goods cost other goods besides money: Sails04 asks for ten silk apiece, so ten of
        // them take a hundred.
        for (int i = 0; i < goods._Price_TOW.Count(); ++i)
          expected.goods[goods._Price_TOW[i]->_SysIndex] -= value * goods._Price_TOW_cnt[i];
        break;
      case 3:
      case 4:
        if (!(isDone = Panel().SELL_Selected_Mobile(goods, value, where))) break;
        expected.gold += yield;
        count -= value;
        break;
      case 5:
        // Moves leave the expected estate alone.
        isDone = Panel().Click_To_STORAGE(goods, value);
        break;
      case 6:
        isDone = Panel().Click_To_TRUM(goods, value);
        break;
      default:
        if (deal == 7) Panel().DropAllToStorage();
        if (deal == 15) Panel().DropAllToTrum();
        if (deal > 15 && (isDone = Panel().Click_Throw_Away(goods, value))) count -= value;
    }
    done += isDone;
    ASSERT_EQ(Count(), expected) << goods._ID << " in round " << round;
  }
  // Keeps the test from passing on refusals alone: more than 3333 deals must have gone through.
  EXPECT_GT(done, rounds / 3);
}

TEST_F(Trade, IsDoneAsAWholeOrNotAtAll) {
  struct Case {
    const char* what;
    void (*prepare)();
    bool (*deal)();
  };
  // The order matters, as the cases share one game: the stacks filled for the sixth are still full
  // in the seventh, and the town is left last, because without it the others would have a second
  // reason to fail.
  for (const Case& c : {
           Case{"the purse is short", [] { Profile().piastresAmount = 5; },
                [] { return Panel().BUY_TOVAR_MOBILE(Goods("Goods01")); }},
           {"seven silk, where ten are asked", [] { Stow("Goods07", 7); },
            [] { return Panel().BUY_TOVAR_MOBILE(Goods("Sails04")); }},
           {"less than nothing", [] {}, [] { return Panel().BUY_TOVAR_MOBILE(Goods("Rum"), -5); }},
           {"the cannons are in use", [] {},
            [] { return Panel().SELL_Selected_Mobile(Goods("Cannons01"), 1, Hold); }},
           {"a thing of a quest", [] { Stow("Artefact_violin", 1); },
            [] { return Panel().Click_Throw_Away(Goods("Artefact_violin"), 1); }},
           {"all places are taken", FillAllStacks, [] { return Panel().Click_To_STORAGE(Goods("Rum"), 1); }},
           {"and the hold's too", [] {}, [] { return Panel().BUY_TOVAR_MOBILE(Goods("Goods02")); }},
           {"the ship has left", Events::LeaveTown,
            [] { return Panel().SELL_Selected_Mobile(Goods("Rum"), 1, Hold); }},
       }) {
    Profile().piastresAmount = 100'000;
    c.prepare();
    // Counted after the preparation, which may add goods or take money itself.
    Estate before = Count();
    EXPECT_FALSE(c.deal()) << c.what;
    EXPECT_EQ(Count(), before) << c.what;
  }
}

// On his sea nobody sells them.
TEST_F(Trade, WhoeverLacksGoodsForADealReadsWhichAndWhereTheyAreSold) {
  Profile().piastresAmount = 100'000;
  Stow("Goods07", 7);
  EXPECT_FALSE(Panel().BUY_TOVAR_MOBILE(Goods("Sails04")));
  std::string told = V_Message::singletone->MessageText->Text();
  // Ten are needed and seven are there, so the message names the missing three.
  EXPECT_TRUE(told.ends_with("\nSilk: 3\nSold in Reedmouth (Eastern Waters).")) << told;
}

TEST_F(Trade, NewSailsAreSetAtOnce) {
  // Empties the slot, so that the speed noted below is the one without sails.
  Profile().allSlotsEqIndx[Sails] = -1;
  Compute();
  int speed = ConfigPanel::__Speed;
  Profile().piastresAmount = 5000;
  // No Compute follows: the purchase itself must fill the empty slot and bring the speed up to
  // date.
  EXPECT_TRUE(Panel().BUY_TOVAR_MOBILE(Goods("Sails02")));
  EXPECT_EQ(ConfigPanel::__Speed, speed + Goods("Sails02")._Speed);
}

// The journal asks for the mark of the visit.
TEST_F(Trade, AllGoesAshoreAndBackButWhatIsInUseAndTheMarkOfTheVisit) {
  Profile().AddTovarUNIVERSAL(TowarListLoad::I_was_Here->_SysIndex, 1, Warehouse, false, false);
  Panel().DropAllToStorage();
  EXPECT_EQ(std::pair(Held("Rum"), Held("AmmoB02")), std::pair(0, 0));
  EXPECT_FALSE(NewControlling::singletone->HasAmunition());
  // The cannon and the crew are in use and stay aboard.
  EXPECT_EQ(std::pair(Held("Cannons01"), Held("TC_1")), std::pair(1, 1));
  Panel().DropAllToTrum();
  // The whole stock of a new captain has come back.
  EXPECT_EQ(std::pair(Held("Rum"), Held("AmmoB02")), std::pair(5, 500));
  EXPECT_TRUE(NewControlling::singletone->HasAmunition()) << "he sails out with loaded guns";
  EXPECT_EQ(Held("iwasHere", Warehouse), 1);
}

}  // namespace
