/*
 * Tests how achievements are counted and unlocked, how the arena's leaderboard keeps visits, and
 * how won achievements travel between devices. The first fixture starts a game and changes the
 * profile directly, so unlocking has to come from the frames that run afterwards. The second one
 * closes, starts and signs in again over a cloud folder, with a second writer to that folder
 * acting as another device.
 */
#include "engine/interface/graphic.h"
#include "game/captain/achievement_progress.h"
#include "game/catalogue/towar_list_load.h"
#include "game/save/v_achieves.h"
#include "game/save/v_leaderboards.h"
#include "game/services/folder_saved_games.h"
#include "game/ui/v_notify.h"
#include "tests/save/cloud_test.h"

namespace {

using enum Achievement;

class Achievements : public GameTest {
 protected:
  Achievements() {
    // Set before Start. Two legends are what makes the goal of Legends 2 in the table below.
    scripts = {{.ID = "First", .IS_LEGEND = true, .SCR = List<CMD>(3)},
               {.ID = "Second", .IS_LEGEND = true, .SCR = List<CMD>(3)}};
    Start();
    Play();
  }
  static const Tovar& GoodsCalled(std::string_view id) {
    const auto& goods = TowarListLoad::singletone->Tovars;
    return *std::ranges::find(goods, id, &Tovar::_ID);
  }
  static void Stow(std::string_view id, int count) {
    Profile().AddTovarUNIVERSAL(GoodsCalled(id)._SysIndex, count, SaveDataProfile::Hold, false, false);
  }
  static void Wear(std::string_view id, int slot) {
    Stow(id, 1);
    // A slot holds the number of a stack in the hold, not that of the goods, so the piece has to
    // be stowed first.
    Profile().allSlotsEqIndx[slot] = Profile().FindStack(GoodsCalled(id)._SysIndex, SaveDataProfile::Hold);
  }
  static std::string HowFar(Achievement achievement) {
    auto [done, needed] = AchievementProgress::Of(achievement);
    return std::to_string(done) + "/" + std::to_string(needed);
  }
  // Until he has been looked at once more.
  static void LookAgain() { Frames(6 * 60); }
};

TEST_F(Achievements, WhatNobodyCountsIsWonWhenItIsSeen) {
  // Each case stands one step short of its goal, and `last` makes that step. The crew is 14 of one
  // id and then 2 of another: 16 in all, shown as 15/15, so different ids count together and the
  // count stops at the goal.
  const struct {
    Achievement achievement;
    const char *before, *after;
    void (*last)();
  } cases[] = {
      {Legends, "1/2", "2/2", [] { Profile().statistics.legendsDone = 2; }},
      {Oscars, "2/3", "3/3", [] { Stow("Oscar", 1); }},
      {TeamRecover, "14/15", "15/15", [] { Stow("Off_C_1", 2); }},  // 16 are enough, too
      {Tornados, "1/2", "2/2", [] { Profile().achievements.achievementValues[25] = 1; }},
      {Wukong, "1/2", "2/2", [] { Wear("Abord_perk_13", 61); }},
  };
  Profile().statistics.legendsDone = 1;
  Stow("Oscar", 2);
  Stow("Off_A_1", 14);
  Profile().achievements.achievementValues[24] = 1;
  Wear("Abord_perk_12", 60);
  // A look while everything is one short shows that partial progress unlocks nothing.
  LookAgain();
  for (const auto& one : cases) {
    SCOPED_TRACE(NameOf(one.achievement));
    EXPECT_EQ(HowFar(one.achievement), one.before);
    EXPECT_FALSE(V_Achieves::IsAchUnlocked(one.achievement));
    one.last();
  }
  LookAgain();
  for (const auto& one : cases) {
    SCOPED_TRACE(NameOf(one.achievement));
    EXPECT_EQ(HowFar(one.achievement), one.after);
    EXPECT_TRUE(V_Achieves::IsAchUnlocked(one.achievement));
  }
  // Neither is lost again, nor grows with the game.
  Profile().statistics.legendsDone = 0;
  // The counter is back at 0, so the full count now comes from the achievement being won.
  EXPECT_EQ(HowFar(Legends), "2/2");
}

TEST_F(Achievements, TheArenaKeepsHisBestVisitsAmongThoseOfTenCaptains) {
  for (int score : {200, 0, 600, 600, 4300, 200, 200}) V_Leaderboards::AddScoreToArenaLeaderboard(score);
  // The second number names the score that this one replaces. Had 4300 stayed, it would stand
  // between 5600 and the 4200 of another captain, and the second place would be his own.
  V_Leaderboards::AddScoreToArenaLeaderboard(5600, 4300);  // the same visit, a wave later
  List<V_Leaderboards::Visit> visits = V_Leaderboards::Visits();
  // Of all the scores added above, the list grows by three places only.
  EXPECT_EQ(visits.Count(), V_Leaderboards::Captains + 3);
  EXPECT_EQ(visits[0].captain, V_Leaderboards::Own);
  EXPECT_EQ(visits[0].Waves(), 7);
  EXPECT_NE(visits[1].captain, V_Leaderboards::Own);
  EXPECT_EQ(visits[1].score, 4200);
  EXPECT_EQ(visits.back().Waves(), 1);
}

// ---- the account

class SharedAchievements : public CloudTest {
 protected:
  static std::string Banner() { return V_Notify::singletone->TextOf(0).Text(); }
  static bool Has(Achievement achievement) { return V_Achieves::IsAchUnlocked(achievement); }
};

TEST_F(SharedAchievements, WhatEitherDeviceHasWonBothHave) {
  // Without an account at first.
  Files::Delete(data.Path() + GamesService::AccountFile);
  // Saint is won with no account, so it has to wait on this device until the sign-in further down.
  Start();
  V_Achieves::UnlockAchieve(Saint, true, false);
  EXPECT_NE(Banner(), "");
  Close();

  // The account file holds the path of the cloud folder.
  Files::Write(data.Path() + GamesService::AccountFile, cloud.Path());
  FolderSavedGames other(cloud.Path());
  // The other device brings Forts and a name this game does not know, which must not keep the
  // known one from being joined.
  other.JoinNotes("achievement", {{"forts", ""}, {"from-a-later-version", ""}}, [](auto, auto&) {});
  Start();
  SignIn();
  other.Finish();
  EXPECT_TRUE(Has(Saint));
  V_Achieves::UnlockAchieve(Doctor, true, false);
  Frames(3);
  Close();

  UseNewDevice();
  Start();
  // A new device has nothing of its own, so what it shows after signing in came from the cloud.
  EXPECT_FALSE(Has(Saint));
  SignIn();
  Frames(3);
  for (Achievement won : {Saint, Forts, Doctor}) EXPECT_TRUE(Has(won)) << NameOf(won);
  EXPECT_FALSE(Has(Maestro));
  // What arrives from the account is joined silently, while Saint raised a banner when it was won.
  EXPECT_EQ(Banner(), "");
}

}  // namespace
