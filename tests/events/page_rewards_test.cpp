/*
 * Checks what DrawPageRewards and DrawReward make of the codes in a script's payments. Each case
 * names a landing, a code and an amount, and draws many times, since one draw proves little about
 * bounds. A second test makes sure that an artefact in the hold is not drawn again.
 */
#include "game/events/page_rewards.h"

#include "game/catalogue/towar_list_load.h"
#include "game/events/new_event.h"
#include "game/onfoot/explore.h"
#include "tests/game_test.h"

// What a script leaves to chance lies within what the landing has to give.
TEST(PageRewards, AreDrawnWithinTheirBounds) {
  using enum ExploreLevelName;
  constexpr int Gold = -2;
  // The two lists run side by side: entry n of each gives the lowest and highest goods and count
  // of one kind. So code -200 with 300 and no landing must give gold from 975 to 1624.
  const struct {
    ExploreLevelName landing;
    int code, amount;
    List<PageReward> least, most;  // by kind of goods
  } cases[] = {
      {None, Gold, -40, {{Gold, -40}}, {{Gold, -40}}},
      {None, 25, 7, {{25, 7}}, {{25, 7}}},
      {None, -200, 300, {{Gold, 975}}, {{Gold, 1624}}},
      {TheSealOfDeath, -200, 300, {{Gold, 1050}}, {{Gold, 1749}}},
      {ThePirateCamp,
       -201,
       1,
       {{34, 1}, {41, 1}, {23, 50}, {197, 1}},
       {{36, 1}, {42, 1}, {32, 79}, {202, 1}}},
      {TheSecretFort, -201, 1, {{25, 150}, {30, 150}, {197, 1}}, {{25, 199}, {30, 199}, {197, 1}}},
      {SwordsAndPincers, -201, 1, {{57, 6}}, {{57, 6}}},
      {None, -202, 1, {{336, 1}}, {{348, 1}}},
      {None, -203, 1, {{44, 2}, {326, 2}}, {{44, 5}, {326, 5}}},
      {TheBesiegedTown, -203, 1, {{44, 10}, {326, 10}}, {{44, 12}, {326, 12}}},
  };
  for (const auto& [landing, code, amount, least, most] : cases) {
    SCOPED_TRACE(code);
    Explore::Level_Type = landing;
    CMD page{.type = CommandTypes::ShowWindow}, pay{.type = CommandTypes::ChangeItemAmount};
    pay.param_int = {code, amount};
    List<Flag> seen(least.size());
    for (int draw = 0; draw < 400; ++draw) {
      // Built anew for each draw, so that no earlier result can be kept in it.
      NewEvent script{.SCR = {page, pay, page, pay}};
      PageReward reward = DrawPageRewards(script, 0).drawn.at(0);
      int kind = 0;
      // Finds the kind whose range of goods holds the draw: at ThePirateCamp, goods 35 lie within
      // 34 to 36 and are kind 0.
      while (kind < least.Count() &&
             (reward.tovarIndex < least[kind].tovarIndex || reward.tovarIndex > most[kind].tovarIndex))
        ++kind;
      ASSERT_LT(kind, least.Count()) << reward.tovarIndex;
      EXPECT_TRUE(reward.count >= least[kind].count && reward.count <= most[kind].count) << reward.count;
      seen[kind] = true;
    }
    // Bounds alone would pass if one kind were never drawn.
    for (bool each : seen) EXPECT_TRUE(each);
  }
  // The landing is shared by the whole game, so it is put back for the tests that follow.
  Explore::Level_Type = None;
}

using PageRewardsOfCaptain = GameTest;

TEST_F(PageRewardsOfCaptain, BringNoArtefactThatHeHas) {
  Start();
  const int had = TowarListLoad::singletone->GetTypeByID("Artef_flame");
  Profile().AddTovarUNIVERSAL(had, 1, SaveDataProfile::Hold, false, false);
  const CMD found{.param_int = {-201, 1}};
  for (int draw = 0; draw < 100; ++draw)
    EXPECT_NE(DrawReward(found, ExploreLevelName::TheFieryPaths).tovarIndex, had);
}
