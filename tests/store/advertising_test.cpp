/*
 * Follows advertisements from the request to the outcome: paid, unpaid, refused or not to be had.
 * Requests go through Advertising, and are met either by the game's own handbill window or by a
 * test advertiser handed to MaxSdkHolder, whose news the test tells itself. The callbacks write
 * into one string, so an outcome that came twice would show as a longer text. Play time and the
 * clock are pushed forward to make the next handbill due.
 */
#include "game/store/ads/advertising.h"

#include "engine/interface/control.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/ads/handbill_window.h"
#include "game/store/ads/handbills.h"
#include "game/store/ads/max_sdk_holder.h"
#include "game/store/ads/odeeo_logo_button.h"
#include "game/store/purchaser.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/v_message.h"
#include "tests/game_test.h"
#include "tests/store/paid_store.h"

namespace {

using enum Advertising::RewardType;
using News = Advertiser::News;

// Shows nothing, and tells what the test wants.
class ToldAdvertiser final : public Advertiser {
 public:
  bool isReady = true;
  int loads = 0;
  Listener listener;

  bool IsOutside() const override { return true; }
  void Load(Kind kind, LoadAnswer answer) override {
    // The comma keeps both steps under the condition, so only rewarded loads are counted and have
    // their answer kept for Poll.
    if (kind == Kind::Rewarded) ++loads, answerLoad = answer;
  }
  bool IsReady(Kind kind) const override { return kind == Kind::Rewarded && isReady; }
  double SecondsToNext() const override { return 0; }
  void Show(Kind, const std::string&, Listener told) override { listener = told; }
  void Poll() override {
    // The answer is taken out before it is called. Each load is thus refused only once, and a new
    // Load made from within the answer keeps its own.
    if (!isReady && answerLoad) std::exchange(answerLoad, nullptr)(false);
  }

 private:
  LoadAnswer answerLoad;
};

class Handbill : public GameTest {
 protected:
  Handbill() { Begin(); }

  // Kept apart from the constructor because a test calls it again after Restart. It also brings a
  // handbill, so a captain who has begun can ask for one at once.
  void Begin() {
    Start();
    Play();
    Handbills::BringOne();
    Frames(2);
  }
  static float& PlayTime() { return Profile().analitics.mainGameplayTime; }
  static HandbillWindow& Window() { return *HandbillWindow::singleton; }
  ToldAdvertiser& TellByHand(bool isReady = true) {
    auto told = std::make_unique<ToldAdvertiser>();
    // Moving the unique_ptr does not move the advertiser, so this reference stays good while the
    // holder keeps it.
    ToldAdvertiser& who = *told;
    who.isReady = isReady;
    MaxSdkHolder::singleton->GoTo(std::move(told));
    return who;
  }
  void Ask(Advertising::RewardType place = FreeGoldAds) {
    Advertising::singleton->ShowRewardedAdWithCallback(
        place, {Advertising::singleton, [this] { outcomes += "paid "; }},
        {Advertising::singleton, [this] { outcomes += "unpaid "; }});
    Frames(2);
  }
  void Read() {
    Ask();
    // A little over six seconds, which is long enough to be paid. Closing after 300 frames, as
    // another test does, pays nothing.
    Frames(370);
    Window().Close();
    Frames(2);
  }

  std::string outcomes;
};

}  // namespace

TEST_F(Handbill, EndsOnceHoweverTheAdvertiserTellsIt) {
  const struct {
    const char* why;
    std::vector<std::pair<float, News>> news;  // seconds after the one before
    // Closing does not settle the matter at once: a reward told 1 second later still counts, and
    // one told 2 seconds later does not.
    const char* outcome;
  } cases[] = {{"paid, then closed", {{1, News::Rewarded}, {1, News::Closed}}, "paid "},
               {"closed just before it paid", {{1, News::Closed}, {1, News::Rewarded}}, "paid "},
               {"paid much too late", {{1, News::Closed}, {2, News::Rewarded}}, "unpaid "},
               {"closed early", {{1, News::Closed}}, "unpaid "},
               {"not shown at all", {{0, News::Failed}}, "unpaid "}};
  ToldAdvertiser& who = TellByHand();
  for (const auto& [why, news, outcome] : cases) {
    outcomes.clear();
    Ask();
    Frames(15);
    for (auto [seconds, next] : news) {
      // While news is still to come the outcome may be open or already right, but never wrong.
      EXPECT_TRUE(outcomes.empty() || outcome == outcomes) << why;
      Frames(static_cast<int>(seconds * 60));
      who.listener(next);
    }
    Frames(120);
    EXPECT_EQ(outcomes, outcome) << why;
    EXPECT_TRUE(Advertising::CanAskFor(FreeGoldAds) && !Advertising::isADPlaying) << why;
  }
}

TEST_F(Handbill, IsNotPaidByWhatIsToldOfTheOneBefore) {
  ToldAdvertiser& who = TellByHand();
  Ask();
  Frames(15);
  // A copy of the first showing's listener, used again while the second is on. Its late reward
  // must not pay for the second, which is paid only by its own.
  Advertiser::Listener before = who.listener;
  before(News::Closed);
  Frames(120);
  Ask();
  Frames(15);
  before(News::Rewarded);
  EXPECT_EQ(outcomes, "unpaid ");
  who.listener(News::Rewarded);
  EXPECT_EQ(outcomes, "unpaid paid ");
}

TEST_F(Handbill, ThatIsNotThereIsAFailureAndIsTold) {
  TellByHand(false);
  Ask();
  EXPECT_EQ(outcomes, "unpaid ");
  Frames(60);
  EXPECT_TRUE(V_Message::singletone->IsOpened());
}

TEST_F(Handbill, IsFetchedEverLessOftenWhileThereIsNone) {
  ToldAdvertiser& who = TellByHand(false);
  // After 2, 4 and 8 seconds.
  for (auto [seconds, loads] : {std::pair{1, 1}, {2, 2}, {4, 3}, {8, 4}, {15, 4}}) {
    // The waits add up, so the looks come 1, 3, 7, 15 and 30 seconds in, while loads are made at
    // about 0, 2, 6 and 14.
    Frames(seconds * 60);
    EXPECT_EQ(who.loads, loads);
  }
}

TEST_F(Handbill, ComesForTwentyMinutesOfPlayAndDoesNotAddUp) {
  Read();
  EXPECT_EQ(outcomes, "paid ");
  EXPECT_FALSE(Advertising::CanAskFor(FreeGoldAds));
  // The wait is 1200 seconds of play, so 700 leave 500, and that must survive the restart. The
  // 3600 added later would do for three handbills but bring one, and after it the wait is 1200
  // again.
  PlayTime() += 700;
  Restart();
  Play();
  Object::Create("Advertiser")->Add<MaxSdkHolder>();
  EXPECT_NEAR(Advertising::SecondsToNext(), 500, 2);
  PlayTime() += 3600;
  Frames(1);
  EXPECT_TRUE(Advertising::CanAskFor(FreeGoldAds));
  Read();
  EXPECT_FALSE(Advertising::CanAskFor(FreeGoldAds));
  EXPECT_NEAR(Advertising::SecondsToNext(), 1200, 1);
}

TEST_F(Handbill, ThatIsLeftEarlyPaysNothingAndWaits) {
  int told = 0;
  Advertising::ReadyChanged.Add(Advertising::singleton, [&] { ++told; });
  Ask();
  Frames(300);
  GUIWindowsController::Instance->CloseAndPop();
  Frames(2);
  EXPECT_EQ(outcomes, "unpaid ");
  EXPECT_TRUE(Advertising::CanAskFor(FreeGoldAds));
  EXPECT_EQ(told, 2) << "when it began, and when it was over";
}

TEST_F(Handbill, IsNotOfferedAgainWhereItWasDeclined) {
  // Begin brings a handbill after the restart, so it is the saved refusal that keeps this place
  // shut, as the open FreeGoldAds shows. Reading one and getting the next lifts it.
  Advertising::Decline(DoubleAutoCollect);
  Restart();
  Begin();
  EXPECT_FALSE(Advertising::CanAskFor(DoubleAutoCollect));
  EXPECT_TRUE(Advertising::CanAskFor(FreeGoldAds));
  Read();
  Handbills::BringOne();
  EXPECT_TRUE(Advertising::CanAskFor(DoubleAutoCollect));
}

TEST_F(Handbill, OfAStoreThatChargesLeadsToItAndBuyersGetNone) {
  List<Store::Order> orders;
  Purchaser::Instance->GoTo(std::make_unique<PaidStore>(orders));
  Handbills::uninvited = 2;
  auto come = [] {
    // One frame of 600 seconds lets the pause between uninvited handbills pass.
    Frames(1, 600);
    Advertising::singleton->ShowInterstitialVideo("on_map_show");
    Frames(3);
    return V_Message::singletone->IsOpened();
  };
  ASSERT_TRUE(come());
  V_Message::singletone->Btns[0]->Click();
  Frames(3);
  Window().Close();
  Frames(3);
  ASSERT_TRUE(V_Message::singletone->IsOpened()) << "he may be rid of them";
  V_Message::singletone->Btns[0]->Click();
  Frames(2);
  EXPECT_TRUE(ShopDialogNew::IsShopActive());
  GUIWindowsController::Instance->CloseAndPop();

  // The same steps as before now bring no message, so the purchase alone makes the difference.
  Profile().purchases.noAdsPurchased = 1;
  EXPECT_FALSE(come());
}

TEST_F(Handbill, ThatIsOnlyHeardComesOnceInEachStay) {
  int heard = 0;
  struct Crier final : AudioAdvertiser {
    int& heard;
    explicit Crier(int& heard) : heard(heard) {}
    bool IsReady() const override { return true; }
    // Ends at once by calling over inside Play, so a stay of two frames is enough to hear it.
    void Play(std::function<void()> over) override { ++heard, over(); }
    void SetPaused(bool) override {}
    void Stop() override {}
  };
  OdeeoLogoButton::advertiser = std::make_unique<Crier>(heard);
  // Minutes of play, seconds since the last stay, and how many he has heard by then.
  for (auto [minutes, seconds, total] : {std::tuple{29, 500, 0}, {30, 1, 1}, {31, 60, 1}, {33, 61, 2}}) {
    // The counter is never set back, so total is the sum so far. At 29 minutes none is heard and
    // at 30 the first; 31 minutes with 60 seconds away add none, while 33 with 61 add the second.
    Settings().timeInGame = TimeSpan::FromMinutes(minutes);
    Frames(1, seconds);
    Events::InTown = true;
    Frames(2, 1);
    Events::InTown = false;
    Frames(1);
    EXPECT_EQ(heard, total) << minutes;
  }
  // The advertiser is static and refers to the local counter, so it must go before the counter
  // does.
  OdeeoLogoButton::advertiser.reset();
}

TEST_F(Handbill, ThatNobodyWantedIsAnnouncedAndCanBeRefused) {
  Handbills::uninvited = 1;
  PlayTime() = 0;
  auto ask = [](int button) {
    Frames(1, 600);
    Advertising::singleton->ShowInterstitialVideo("on_map_show");
    Frames(3);
    EXPECT_TRUE(V_Message::singletone->IsOpened());
    V_Message::singletone->Btns[button]->Click();
    Frames(3);
  };
  // Button 1 refuses, and the window must not have started. Button 0 accepts, and it must be
  // running.
  ask(1);
  EXPECT_TRUE(Window().IsOver());
  ask(0);
  EXPECT_FALSE(Window().IsOver());
  Window().Close();
  Frames(3);
  EXPECT_FALSE(GUIWindowsController::IsAnyOpen()) << "a store that gives everything away removes nothing";
}
