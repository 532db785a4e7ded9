/*
 * Moves a test clock through shop visits and checks which packs are offered, in stock or on sale
 * at each moment. The state under test lies in the profile's purchases, the remote settings and
 * the clock, and ComeBackAfter() leads from one visit to the next. The last two tests need no
 * running game: they check that purchase marks survive JSON, and how prices are shortened.
 */
#include "engine/data/json.h"
#include "engine/scene/fields.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/utc_time.h"
#include "game/store/price_text.h"
#include "game/store/purchaser.h"
#include "tests/game_test.h"

// What the shop has on offer, and when.

namespace {

class ShopOffers : public GameTest {
 protected:
  ShopOffers() {
    Start();
    Profile().tutorialAsked = true;
  }
  static bool IsThere(const char* id) { return Purchaser::IsOffered(*Pack::Find(id)); }
  // Closes the shop, and comes back so much later.
  void ComeBackAfter(double hours) {
    Purchaser::EndVisit();
    // The visit is closed before the clock moves. The hours add up in now: 1000, then 23.5, then 1
    // make 1024.5 since the start.
    Clock::Set(now += TimeSpan::FromHours(hours));
    Purchaser::BeginVisit();
  }
  static SaveDataPurchases& Record() { return Profile().purchases; }
};

TEST_F(ShopOffers, TheNewcomersPackIsThereForADayAndTheVeteransAfterIt) {
  Profile().tutorialAsked = false;
  Purchaser::BeginVisit();
  EXPECT_FALSE(IsThere("bundle_starter_pack_2"));
  Profile().tutorialAsked = true;
  // The day begins with the first visit after the tutorial was asked about, so these 1000 hours
  // use up none of it.
  ComeBackAfter(1000);
  EXPECT_TRUE(IsThere("bundle_starter_pack_2") && !IsThere("bundle_old_salt"));
  ComeBackAfter(23.5);
  // 24 - 23.5 hours leave 0.5, which is 1800 seconds.
  EXPECT_NEAR(*Purchaser::SecondsLeft(*Pack::Find("bundle_starter_pack_2")), 1800, 1);
  ComeBackAfter(1);
  EXPECT_TRUE(!IsThere("bundle_starter_pack_2") && IsThere("bundle_old_salt"));
}

TEST_F(ShopOffers, TheFirstPackHasOneLastChanceInALaterRun) {
  Purchaser::BeginVisit();
  EXPECT_TRUE(IsThere("bundle_starter_pack"));
  ComeBackAfter(49);
  EXPECT_FALSE(IsThere("bundle_starter_pack"));
  Restart();
  Purchaser::BeginVisit();
  EXPECT_TRUE(IsThere("bundle_starter_pack"));
  EXPECT_TRUE(Purchaser::IsLastChance(*Pack::Find("bundle_starter_pack")));
  // Closing the shop and coming back at once is enough to use up the last chance.
  ComeBackAfter(0);
  EXPECT_FALSE(IsThere("bundle_starter_pack"));
}

TEST_F(ShopOffers, TheWeekBeginsOnMondayWhateverTheClockHasSaid) {
  const Pack& weekly = *Pack::Find("bundle_old_salt_2");
  Record().oldSaltWeeklyCount = 1;
  const struct {
    Date bought, now;
    bool isInStock;
  } cases[] = {
      {{2030, 4, 29}, {2030, 5, 5, 23, 59}, false},  // both are of the week that begins on Monday, 29 April
      {{2030, 4, 29}, {2030, 5, 6}, true},
      {{2035, 4, 30}, {2030, 5, 1}, true},
  };
  // In the third row the purchase lies five years ahead of the clock, and must not keep the pack
  // out of stock until then.
  for (auto& [bought, now, isInStock] : cases) {
    SCOPED_TRACE(now.Print());
    Record().oldSaltWeeklyResetTicks = bought.Ticks();
    Clock::Set(now);
    EXPECT_EQ(Purchaser::IsInStock(weekly), isInStock);
  }
  Record().oldSaltWeeklyResetTicks = Date(2030, 5, 6).Ticks();
  // Bought at Monday's midnight, it has the whole week before it: 7 * 24 * 3600 = 604800.
  Clock::Set({2030, 5, 6});
  EXPECT_EQ(Purchaser::SecondsLeft(weekly), 604800);
}

TEST_F(ShopOffers, ASaleHoldsForThoseWhomItIsMeantFor) {
  using Settings = NimbusRemoteSettings;
  UTCTime::timeFromNetwork = true;
  // The search has to get past an entry without colons and one with an unknown pack to reach the
  // third.
  Settings::useSalesInShop = "broken;cash_bundle_1m:unknown:20%;cash_bundle_1m:cash_bundle_1m_sale30:30%";
  const Pack& pack = *Pack::Find("cash_bundle_1m");
  auto sale = Purchaser::FindSale(pack);
  ASSERT_TRUE(sale);
  EXPECT_EQ(sale->pack->id + (" " + sale->percent), "cash_bundle_1m_sale30 30%");
  EXPECT_FALSE(Purchaser::FindSale(*Pack::Find("cash_bundle_500k")));

  Settings::useSaleInShop_DaysAfterInstall_From = 3;
  EXPECT_FALSE(Purchaser::FindSale(pack));
  Clock::Set(now + TimeSpan::FromDays(4));
  EXPECT_TRUE(Purchaser::FindSale(pack));
  for (const char* versions : {"0.0.1-0.0.2", "nonsense"}) {
    Settings::UseSalesInShopForVersion = versions;
    EXPECT_FALSE(Purchaser::FindSale(pack)) << versions;
  }
}

TEST(ShopPacks, WhatIsSoldOnceIsKnownInALaterGame) {
  for (const Pack& pack : Pack::All()) {
    if (!pack.bought) continue;
    // The second record starts out unmarked, so its 1 can only come through the JSON.
    SaveDataPurchases record, later;
    record.*pack.bought = 1;
    FromJson(later, Json::Parse(ToJson(record)));
    EXPECT_EQ(later.*pack.bought, 1) << pack.id << ": its mark is missing in game/save/save_data_fields.cpp";
  }
}

TEST(ShopPrices, LargeOnesAreRounded) {
  // A comma or a point before two digits begins a fraction, but the comma in ¥1,200 parts
  // thousands.
  const std::pair<const char*, const char*> prices[] = {
      {"1 234,56 RUB", "1 235 RUB"}, {"9 999.50 RUB", "10 000 RUB"}, {"$0.99", "$0.99"},
      {"149 RUB", "149 RUB"},        {"¥1,200", "¥1,200"},           {"Test", "Test"},
  };
  for (auto [price, shown] : prices) EXPECT_EQ(RoundPriceIfLarge(price), shown);
}

}  // namespace
