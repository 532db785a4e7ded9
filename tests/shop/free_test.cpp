/*
 * Checks how long the free gold and scrolls keep the captain waiting, that a toast is paid for
 * exactly once through repeated kills, and which offer stands over the chart. The fixtures share a
 * game that is started in the constructor, and waits are made by moving the clock. The toast tests
 * save, cut the game off and start it again, while the chart tests open the map and read the names
 * of the active offers.
 */
#include "engine/interface/control.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/utc_time.h"
#include "game/events/m_event_result_win.h"
#include "game/session/save_load_utils.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/shop/free/free_work_wall.h"
#include "game/shop/free/tapjoy_holder.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/ads/handbills.h"
#include "game/store/purchaser.h"
#include "game/ui/hud_panels.h"
#include "tests/crash-saves/failing_disk.h"
#include "tests/game_test.h"
#include "tests/store/paid_store.h"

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
  // Adds to now and sets the clock there, so calls add up. Later(0) only brings the clock to now,
  // and times reckoned from now then agree with the game's.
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
    // A row sets the saved count and the moment of the next gift. A count of 9 is cut to 3, and 0
    // with the pause over is filled to 3. A pause of 1e8 seconds, more than three years, is not
    // believed: the wait becomes 0 and the count 3.
    captain.freeGoldAds_Count = count;
    captain.freeGoldAds_FireTime = now + TimeSpan::FromSeconds(next);
    // This call also brings the saved count up to date, so it has to come before the count is
    // read.
    EXPECT_NEAR((Of(Place::FreeGoldAds).GetFireTime() - now).TotalSeconds(), wait, 1);
    EXPECT_EQ(captain.freeGoldAds_Count, left);
  }
}

TEST_F(FreeGifts, ScrollsComeThreeTimesADaySomeMinutesApart) {
  FreeAdsLogic& scrolls = Of(Place::FreeScrollAds);
  // The first two gifts cost six minutes each and the third a whole day. Later goes one second
  // past the wait, so the next round starts with the gift allowed again.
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
  // A planned fault outlives the test that planned it, so it is lifted here even when a test ends
  // early.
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
    // The order matters: the fault must be in place before the reset, so that nothing written
    // while the engine goes down can help, and lifted before the next start. What the failing disk
    // prints is caught and dropped.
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
  // Each round kills the game 20 frames later after the button than the one before: at 0, 20, 40
  // and so on. Saving just before the kill makes that half-done moment the one that is loaded. As
  // long as the gold has not come, the page must be offered again.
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

TEST_F(FreeWork, IsThereAnewForTheNextCaptain) {
  int offered = TapjoyHolder::singleton->Offers();
  FreeWorkWall::DrinkTo("Vollkorn");
  EXPECT_EQ(TapjoyHolder::singleton->Offers(), offered - FreeWorkWall::GoldForToast);
  // What has been drunk belongs to the captain and not to the run of the game, so a new captain
  // finds the full offer without a restart.
  V_Core::STRICT_LOAD_INSTANT(false, true, false, false);
  EXPECT_EQ(TapjoyHolder::singleton->Offers(), offered);
}

// ---- over the chart

class ChartOffers : public FreeGifts {
 protected:
  ChartOffers() {
    Profile().tutorialFinished = true;
    Profile().analitics.mainGameplayTime = 1000;
    Profile().numberOfDailyRewardsReceived = 99;
  }
  // What the captain is offered when he opens it.
  static std::string OpenChart() {
    // Closed first, so that ShowMap counts as opening the chart anew, even when it was open
    // already.
    CloseChart();
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    Frames(300);
    return Shown();
  }
  static std::string Shown() {
    // The names are joined without a gap, so equality with one name also proves that no second
    // offer stands beside it.
    std::string names;
    for (const Object* offer : HudPanels::Instance->UI_offers_layout->Children())
      if (offer->IsActive()) names += offer->Name();
    return names;
  }
};

TEST_F(ChartOffers, ComeOneAtATimeAndOnceForEachHandbill) {
  Handbills::BringOne();
  // Opening the chart before the tutorial is finished shows nothing and must not use up the
  // handbill: the gold offer still comes at the next opening.
  Profile().tutorialFinished = false;
  EXPECT_EQ(OpenChart(), "");
  Profile().tutorialFinished = true;
  EXPECT_EQ(OpenChart(), "freeGoldAdsOfferButton");
  Frames(3600);
  EXPECT_EQ(Shown(), "");
  EXPECT_EQ(OpenChart(), "tapjoyOfferButton");
  EXPECT_EQ(OpenChart(), "");
  EXPECT_TRUE(Of(Place::FreeGoldAds).CanWatchNow()) << "the shop still has it";
}

// Else one tap too many gives away all that he has been saving for.
TEST_F(ChartOffers, LeadPastNothingElseThatIsGivenAway) {
  EXPECT_EQ(OpenChart(), "tapjoyOfferButton");
  World::Find("tapjoyOfferButton")->Get<Button>()->Click();
  Frames(2);
  EXPECT_TRUE(World::Find("Tab_3"));
  // The same shop has Tab_2 when it is opened by Activate, as below, but not when an offer led
  // there.
  EXPECT_FALSE(World::Find("Tab_2"));
  World::First<ShopDialogNew>()->Close();
  Frames(60);
  ShopDialogNew::Activate(ECategory::FreeGold);
  Frames(2);
  EXPECT_TRUE(World::Find("Tab_2")) << "he has come by himself";
}

TEST_F(ChartOffers, AreForAPackOnlyWhereTheStoreCharges) {
  // Without this the offerwall would take the place over the chart, as in the tests above.
  NimbusRemoteSettings::useTapjoyOfferwall = false;
  Profile().tutorialAsked = true;
  Profile().analitics.mainGameplayTime = 1000;
  EXPECT_EQ(OpenChart(), "");
  List<Store::Order> orders;
  Purchaser::Instance->GoTo(std::make_unique<PaidStore>(orders));
  EXPECT_EQ(OpenChart(), "StarterPackOfferButton");
  EXPECT_TRUE(ShopDialogNew::IsShopActive()) << "it opens once by itself";
  World::First<ShopDialogNew>()->Close();
  EXPECT_EQ(OpenChart(), "") << "so does the offer, in a run of the game";
}

TEST_F(ChartOffers, GoWithWhatTheyOffer) {
  NimbusRemoteSettings::useTapjoyOfferwall = false;
  Profile().tutorialAsked = true;
  List<Store::Order> orders;
  Purchaser::Instance->GoTo(std::make_unique<PaidStore>(orders));
  EXPECT_EQ(OpenChart(), "StarterPackOfferButton");
  World::First<ShopDialogNew>()->Close();
  Purchaser::Instance->BuyProduct(*Pack::Find("bundle_starter_pack"));
  Frames(60);
  // Asks Shown and not OpenChart, because the offer must go while the chart stays open.
  EXPECT_EQ(Shown(), "");
}

}  // namespace
