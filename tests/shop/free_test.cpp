#include "game/core/utc_time.h"
#include "game/events/m_event_result_win.h"
#include "game/session/save_load_utils.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/shop/free/free_work_wall.h"
#include "game/store/ads/handbills.h"
#include "tests/crash-saves/failing_disk.h"
#include "tests/game_test.h"

// What the shop gives for nothing, and how often.

namespace {

using Place = Advertising::RewardType;

class FreeGifts : public GameTest {
 protected:
  FreeGifts() {
    Start();
    Play();
    Frames(1);
    UTCTime::timeFromNetwork = true;
  }
  static FreeAdsLogic& Of(Place place) { return *FreeAdsLogic::Of(place); }
  void Later(double seconds) { Clock::Set(now += TimeSpan::FromSeconds(seconds)); }
};

TEST_F(FreeGifts, GoldComesAFewTimesAndThenAfterAPause) {
  Later(0);
  SaveDataProfile& captain = Profile();
  const struct {
    const char* name;
    int count, left;    // before, and after
    double next, wait;  // seconds from now
  } cases[] = {
      {"some are left", 2, 2, -10, -10},
      {"the server gives fewer now", 9, 3, -10, -10},
      {"none is left", 0, 0, 900, 900},
      {"the pause is over", 0, 3, -1, -1},
      {"the clock was once years ahead", 0, 3, 1e8, 0},
  };
  for (auto& [name, count, left, next, wait] : cases) {
    SCOPED_TRACE(name);
    captain.freeGoldAds_Count = count;
    captain.freeGoldAds_FireTime = now + TimeSpan::FromSeconds(next);
    EXPECT_NEAR((Of(Place::FreeGoldAds).GetFireTime() - now).TotalSeconds(), wait, 1);
    EXPECT_EQ(captain.freeGoldAds_Count, left);
  }
}

TEST_F(FreeGifts, ScrollsComeThreeTimesADaySomeMinutesApart) {
  FreeAdsLogic& scrolls = Of(Place::FreeScrollAds);
  for (double wait : {360, 360, 86400}) {
    Handbills::BringOne();
    EXPECT_TRUE(scrolls.CanWatchNow());
    scrolls.Pay();
    EXPECT_FALSE(scrolls.CanWatchNow());
    EXPECT_NEAR((scrolls.GetFireTime() - UTCTime::GetTime()).TotalSeconds(), wait, 1);
    Later(wait + 1);
  }
  EXPECT_TRUE(scrolls.CanWatchNow());
}

// ---- a toast to those whose free work is in the game

class FreeWork : public FreeGifts {
 protected:
  ~FreeWork() override { FailingDisk::Repair(); }

  static int Gold() { return Profile().piastresAmount; }
  static bool IsPageOpen() { return Now::Result(); }
  // Opens the chart, and waits for the page that brings the gold.
  static void LookAtChart() {
    Profile().tutorialFinished = true;
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    Frames(240);
  }
  // From this moment on nothing reaches the disk.
  void Kill() {
    testing::internal::CaptureStderr();
    FailingDisk::Plan(FailingDisk::Fault::NoRights, 0);
    Engine::Reset();
    FailingDisk::Repair();
    testing::internal::GetCapturedStderr();
  }
  void Begin() {
    Start();
    Play();
  }
};

TEST_F(FreeWork, IsPaidForOnceWheneverTheGameIsKilled) {
  int gold = Gold();
  FreeWorkWall::DrinkTo("Vollkorn");
  SaveLoadUtils::SaveAndWait();
  bool hasCome = false;
  for (int frames = 0; !hasCome && frames < 300; frames += 20) {
    SCOPED_TRACE(frames);
    LookAtChart();
    ASSERT_TRUE(IsPageOpen());
    M_Event_ResultWin::singletone->AcceptBtnAct();
    Frames(frames);
    SaveLoadUtils::SaveAndWait();
    Kill();
    Begin();
    hasCome = Gold() > gold;
  }
  EXPECT_EQ(Gold(), gold + FreeWorkWall::GoldForToast);
  LookAtChart();
  EXPECT_FALSE(IsPageOpen());
}

}  // namespace
