/*
 * Moves the clock by hours and days and checks when the daily gift opens, what it pays and what
 * keeps it closed. Each test begins with a network and an open chart, so the first gift is already
 * on show. Pass shifts the clock, GoToSea and OpenChart close and open the chart with time for
 * windows to appear, and Look asks for the window directly. The same turn that the gift takes is
 * shared with other unasked messages.
 */
#include "engine/data/network.h"
#include "game/core/utc_time.h"
#include "game/events/daily_reward_controller.h"
#include "game/ui/open_screens.h"
#include "game/ui/unasked.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"
#include "tools/drive/online.h"

namespace {

// The captain has opened his chart, and has a network.
class Gifts : public HelmTest {
 protected:
  Gifts() {
    Clock::Set(Date(2030, 4, 29, 12));  // for some days nothing else goes on at sea
    // Comes before the chart is opened, as the gift is not shown while the time cannot be
    // confirmed.
    GoOnline();
    Profile().tutorialFinished = true;
    OpenChart();
  }

  static void OpenChart() {
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    Frames(200);
  }
  static void GoToSea() {
    NewGlobalMap::singletone->ShowMap(false, {}, false);
    Frames(200);
  }
  static void Pass(TimeSpan time) { Clock::Set(Clock::UtcNow() + time); }
  static DailyRewardController& Controller() { return *DailyRewardController::Instance; }
  static bool IsOpen() { return DailyRewardController::IsWindowActive(); }
  static int Gold() { return Profile().piastresAmount; }
  static int Aboard(const char* id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); }
  static void Look() {
    Controller().OpenWindow();
    Frames(3);
  }
};

}  // namespace

TEST_F(Gifts, ComeOnceADayAndNoneIsMissed) {
  ASSERT_TRUE(IsOpen());
  int gold = Gold();
  Controller().ClaimReward();
  // A second claim at the same moment gives nothing: the gold grows by 500 once.
  Controller().ClaimReward();
  EXPECT_EQ(Gold(), gold + 500);
  EXPECT_FALSE(IsOpen());
  EXPECT_FALSE(V_Core::Pause);
  Pass(TimeSpan::FromHours(23));
  Look();
  Controller().ClaimReward();
  EXPECT_EQ(Profile().numberOfDailyRewardsReceived, 1) << "an hour too early";

  // It comes while he looks on.
  Pass(TimeSpan::FromHours(1));
  Frames(5);
  Controller().ClaimReward();
  EXPECT_EQ(Profile().numberOfDailyRewardsReceived, 2);
  // However long he stays away, he gets the next gift in the row and not a later one: the count
  // goes from 2 to 3.
  Pass(TimeSpan::FromDays(100));
  GoToSea();
  OpenChart();
  EXPECT_TRUE(IsOpen());
  Controller().ClaimReward();
  EXPECT_EQ(Profile().numberOfDailyRewardsReceived, 3);
}

TEST_F(Gifts, OpenByThemselvesOnceADayAndOverNothing) {
  OpenScreens::Call_BACK();
  GoToSea();
  OpenChart();
  EXPECT_FALSE(IsOpen()) << "he has seen it today";
  Pass(TimeSpan::FromDays(1));
  GoToSea();
  V_Message::ShowMessage("news", "ok");
  OpenChart();
  EXPECT_FALSE(IsOpen());
  // The gift is waiting behind the message and already holds the turn, so another topic cannot
  // slip in before it.
  EXPECT_FALSE(Unasked::TakeTurn("hunt", "May", Topic::SeaEvents));
  V_Message::singletone->LockerMobileOnClick();
  Frames(3);
  EXPECT_TRUE(IsOpen());
  OpenScreens::Call_BACK();
  Frames(3);
  EXPECT_FALSE(Unasked::TakeTurn("hunt", "May", Topic::SeaEvents)) << "one each time that he opens the chart";
  GoToSea();
  OpenChart();
  EXPECT_TRUE(Unasked::TakeTurn("hunt", "May", Topic::SeaEvents));
}

TEST_F(Gifts, CallNobodyBackWhoHasSetSail) {
  Controller().ClaimReward();
  Pass(TimeSpan::FromDays(1));
  GoToSea();
  // Not through OpenChart, whose 200 frames would let the window open before he can set sail.
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!Now::Map()) Frames(1);
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  NewGlobalMap::singletone->ShipGotoCoords(ship.x + 0.1f, ship.z);
  while (Now::Underway()) Frames(1);
  Frames(200);
  EXPECT_FALSE(IsOpen());
}

TEST_F(Gifts, AClockThatWasSetGivesNothingAndTakesNothing) {
  Controller().ClaimReward();
  Network::Reset();
  Pass(TimeSpan::FromDays(2));
  Look();
  EXPECT_FALSE(IsOpen()) << "nobody knows the time";
  EXPECT_TRUE(V_Message::singletone->IsOpened());
  V_Message::singletone->LockerMobileOnClick();

  GoOnline();
  // A date 300 days off can only come from a clock that was set wrong. The wait is cut to about a
  // day, so after 24.1 hours the gift is there.
  Profile().nextDailyRewardTime = Clock::UtcNow() + TimeSpan::FromDays(300);
  Look();
  EXPECT_TRUE(IsOpen());
  Pass(TimeSpan::FromHours(24.1));
  Frames(5);
  EXPECT_TRUE(Controller().IsRewardAvailable());
}

TEST_F(Gifts, AShipThatHeHasIsPaidAndUnknownGoodsAreLeftOut) {
  // The list is changed after the window has opened, and the claim still pays by the new one. The
  // ship he owns turns into her selling price, and the unknown goods do not stop the Rum behind
  // them.
  Controller().rewardList.oneDayRewards[0].rewardList = {
      {.itemID = "ShipJunk"}, {.itemID = "no such goods"}, {.itemID = "Rum", .count = 3}};
  Stow("ShipJunk", 1);
  Stow("Rum", 0);
  int gold = Gold();
  Controller().ClaimReward();
  EXPECT_EQ(Gold(), gold + FindTovar(TowarListLoad::singletone->Tovars, "ShipJunk")->_Price_SELL.Get());
  EXPECT_EQ(Aboard("ShipJunk"), 1);
  EXPECT_EQ(Aboard("Rum"), 3);
}

TEST_F(Gifts, TheWholeListIsKnown) {
  const FullRewardList& list = Controller().rewardList;
  ASSERT_EQ(list.GetDaysCount(), 28);
  for (int day = 0; day < list.GetDaysCount(); ++day) {
    // Days are counted from 0, so the ships come on the 14th and the 28th.
    EXPECT_EQ(list.IsNextRewardHasShip(day), day == 13 || day == 27);
    for (const Reward& reward : list.oneDayRewards[day].rewardList)
      EXPECT_TRUE(reward.IsKnown()) << reward.itemID;
  }
}
