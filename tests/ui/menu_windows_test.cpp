/*
 * Plays through the profile, credits, rating and message windows with simulated taps, typing and
 * frames, and checks what they leave behind in the profile, the clipboard and the pause state. The
 * helpers turn an object's name into a click on the screen, so a window is driven through the same
 * input as a player would use. Time moves only when frames are run, or when a test sets the play
 * time or the clock itself. The rating tests share a fixture that starts just past the first play
 * time limit, and the sailor test runs without a fixture in a gallery scene.
 */
#include <set>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/interface/interface.h"
#include "engine/interface/toggle.h"
#include "engine/scene/scenes.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"
#include "game/services/vandrelok_properties.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/menu/credits_window.h"
#include "game/ui/menu/main_menu_message_mobile.h"
#include "game/ui/menu/rate_me_dialog.h"
#include "game/ui/v_message.h"
#include "game/ui/v_profile.h"
#include "game/ui/wait_locker.h"
#include "tests/control/helm_test.h"

namespace {

class MenuWindows : public HelmTest {
 protected:
  // Hands the log an empty listener after the test, so that what was registered while it ran is
  // not called once the test is over.
  ~MenuWindows() override { EngineLog::SetListener({}); }

  // The name must belong to an object in the scene, as the result of the search is dereferenced at
  // once.
  static void Tap(std::string_view name) { Click(Interface::FindTap(*World::Find(name)).pixel); }
  // The text only enters the input feed here; the frame that follows lets the selected field take
  // it.
  static void Type(std::string_view text) {
    InputFeed::Text(text);
    Frames(1);
  }
  static float& Played() { return Profile().analitics.mainGameplayTime; }
  // Both halves are needed: a window that closes but leaves the pause on has not given the game
  // back.
  static bool IsPlaying() { return !V_Core::Pause && !GUIWindowsController::IsAnyOpen(); }
};

class Rating : public MenuWindows {
 protected:
  // The play time is written after the frame, so that the frame cannot add to it. 1201 is just
  // above 1200, at which the dialog is still not ready.
  Rating() {
    V_Core::Pause = true;
    Frames(1, 301);
    V_Core::Pause = false;
    Played() = 1201;
  }

  static RateMeDialog& Dialog() { return *World::First<RateMeDialog>(); }
  static int Gold() { return Profile().piastresAmount; }
};

}  // namespace

TEST_F(MenuWindows, PlayTimeIsCountedAtSeaAndNotInPausesAndAfterManyDaysToo) {
  // At 900,000 neighbouring floats lie 0.0625 apart, while a frame lasts 2.5 / 150, about 0.017.
  // Added frame by frame to such a float, that time would be rounded away, so the second round
  // fails if the counter works in this way.
  for (float before : {0.0f, 900'000.0f}) {
    Played() = before;
    Frames(150);
    // The tolerance of 1 forgives a part that is not written yet, but not a counter that stands
    // still, which would be 2.5 off.
    EXPECT_NEAR(Played(), before + 2.5f, 1);
    float then = Played();
    V_Core::Pause = true;
    Frames(150);
    V_Core::Pause = false;
    EXPECT_EQ(Played(), then);
  }
}

TEST_F(MenuWindows, ACaptainSignsWithThreeLettersOrMore) {
  V_profile& window = *V_profile::singletone;
  window.ComeUp();
  Frames(1);
  // Two letters are one too few, so Return must leave the window open.
  Type("Al");
  Press(Keys::Return);
  EXPECT_TRUE(window.IsOpened());
  window.PlayerName->Select();
  // The field goes on from "Al"; "<" and "{" are dropped and "ma_" is kept, which gives "Alma_".
  Type("<ma_{");
  Press(Keys::Return);
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(Profile().playerName, "Alma_");
  // The profile keeps the name as it was typed, while the name for sending has gone through the
  // word filter.
  EXPECT_EQ(V_profile::SENDPlayerName, V_Localization::AntiBlackword("Alma_"));

  // The first Escape leaves the field, the second one the window, and nothing is signed.
  window.ComeUp();
  Frames(1);
  EXPECT_EQ(window.PlayerName->Text(), "Alma_");
  // The extra letter makes the field differ from the saved name, so that signing by mistake would
  // show in the profile.
  Type("x");
  Press(Keys::Escape);
  EXPECT_TRUE(window.IsOpened());
  Press(Keys::Escape);
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(Profile().playerName, "Alma_");
}

TEST_F(MenuWindows, TheCreditsTellTheVersionAndWhoeverInsistsGetsTheLog) {
  CreditsWindow& window = *World::First<CreditsWindow>();
  // The version line ends in "B)" for this test group, so the group has to be set before the line
  // is built.
  Preferences::SetInt("TestGroup", 1);
  std::string version = CreditsWindow::VersionLine();
  EXPECT_TRUE(version.ends_with("B)")) << version;

  window.CallFromSettings();
  EXPECT_NE(window._infoText->Text().find("\n" + CreditsWindow::VersionLine() + "\n"), std::string::npos);
  EXPECT_EQ(Application::Clipboard(), "");
  Press(Keys::Escape);

  // The opening above was the first, so this loop makes the second up to the last but one. With a
  // limit of 5 it would open the window three times, and the call after the loop would be the
  // fifth.
  for (int again = 2; again < CreditsWindow::OpeningsForLog; ++again) {
    window.CallFromSettings();
    Press(Keys::Escape);
  }
  EXPECT_EQ(Application::Clipboard(), "");
  window.CallFromSettings();
  // On that opening the log runs in place of the credits, and the clipboard gets a text that
  // begins with the version.
  EXPECT_TRUE(window.logText->IsRunning() && !window._infoText->IsRunning());
  EXPECT_TRUE(Application::Clipboard().starts_with(CreditsWindow::VersionLine()));
  Press(Keys::Escape);
  EXPECT_TRUE(IsPlaying());
}

TEST_F(MenuWindows, WhoeverWantsNoNewerVersionPlaysOn) {
  VandrelokProperties::needUpdating = true;
  // The flag alone raises no question at sea; it is asked once the chart is open.
  Frames(60);
  EXPECT_TRUE(IsPlaying()) << "it waits for the chart";
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!V_Message::singletone->IsOpened()) Frames(1);
  Tap("No");
  CloseChart();
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  Frames(300);
  EXPECT_TRUE(Now::Map());
  EXPECT_FALSE(V_Message::singletone->IsOpened()) << "asked again";
}

TEST_F(Rating, IsAskedForAfterSomePlayAndNotSoonAgain) {
  EXPECT_TRUE(RateMeDialog::isReadyToShow());
  // The limit itself is not enough: 1200 is refused and 1201 was accepted.
  Played() = 1200;
  EXPECT_FALSE(RateMeDialog::isReadyToShow());

  Dialog().Show("battle");
  Frames(1);
  EXPECT_TRUE(V_Core::Pause);
  // Beside the window.
  Click({30, 360});
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(Profile().purchases.rateMeShowCount, 1);
  // One showing, even without an answer, moves the limit from 1200 to about 4800.
  Played() = 4799;
  EXPECT_FALSE(RateMeDialog::isReadyToShow());
  Played() = 4801;
  EXPECT_TRUE(RateMeDialog::isReadyToShow());
}

TEST_F(Rating, WaitsUntilHeOpensHisChartBeforeAHarbour) {
  Profile().tutorialFinished = true;
  auto openChart = [] {
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    Frames(300);
  };
  openChart();
  // The offer is made while the chart is already open. It must survive that chart and one opened
  // far from a harbour, and be shown at the third, with the ship at the town.
  RateMeDialog::Offer("reward");
  Frames(300);
  EXPECT_FALSE(Dialog().IsOpened()) << "right after a story";
  CloseChart();
  Frames(300);
  EXPECT_FALSE(Dialog().IsOpened());
  openChart();
  EXPECT_FALSE(Dialog().IsOpened()) << "on his way";
  // The position is copied while the chart is open, since it is needed after the chart has been
  // closed.
  const Vec3 harbour = World::Find("EPTown_t_highkeel")->Position();
  CloseChart();
  NewGlobalMap::singletone->PutShipAt({harbour.x, harbour.z});
  openChart();
  EXPECT_TRUE(Dialog().IsOpened());
}

TEST_F(Rating, WaitsForAnotherGoodMomentOnceAFightIsLost) {
  Profile().tutorialFinished = true;
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  Frames(60);
  const Vec3 harbour = World::Find("EPTown_t_highkeel")->Position();
  CloseChart();
  // The lost fight comes first: its offer must be gone for good, while the second one, without a
  // loss, opens the dialog.
  for (bool isLost : {true, false}) {
    RateMeDialog::Offer("battle");
    MyShip()->DEFEATED = isLost;
    Frames(90);
    // The ship is whole again before the chart opens, so only the defeat during the 90 frames can
    // have cancelled the offer.
    MyShip()->DEFEATED = false;
    NewGlobalMap::singletone->PutShipAt({harbour.x, harbour.z});
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    Frames(300);
    EXPECT_EQ(Dialog().IsOpened(), !isLost);
    if (isLost) CloseChart();
  }
}

TEST_F(Rating, PaysOnceAndShowsTheStoreForManyStars) {
  struct Case {
    const char *first, *then;  // stars that are touched
    const char* leave;
    int stars;
    bool opensPage;
    bool isAskedAgain;  // after five days
  };
  // Stars are numbered from 0 and the last touch decides: 4 and then 2 leaves stars 0 to 2 lit,
  // which makes three; 0 and then 3 makes four.
  const Case cases[] = {{"starToggles_4", "starToggles_2", "Beside", 3, false, true},
                        {"starToggles_0", "starToggles_3", "buttonRateMe", 4, true, false}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.stars);
    // Forgets the answer of the case before, which would otherwise keep this one from being paid.
    Profile().purchases = {};
    int before = Gold();
    Dialog().Show("reward");
    Frames(1);
    Tap(each.first);
    Tap(each.then);
    for (int star = 0; star < 5; ++star) EXPECT_EQ(Dialog().starToggles[star]->IsOn(), star < each.stars);
    if (each.leave == std::string("Beside"))
      Click({30, 360});
    else
      Tap(each.leave);
    Frames(1, 5);
    EXPECT_EQ(Gold(), before + NimbusRemoteSettings::rateMe_Reward) << "however the thanks are closed";
    Click({5, 5});
    EXPECT_EQ(!Application::OpenedAddress().empty(), each.opensPage);
    EXPECT_FALSE(WaitLocker::Instance->IsShown()) << "he plays on";
    Frames(1, 5);
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(Profile().purchases.rateMeBtnClickCount, 1);

    // Plenty of play time does not help right after an answer; after 5.1 days the captain with
    // three stars is asked again, the one with four is not.
    Played() = 1e6f;
    EXPECT_FALSE(RateMeDialog::isReadyToShow());
    Clock::Set(Clock::UtcNow() + TimeSpan::FromDays(5.1));
    EXPECT_EQ(RateMeDialog::isReadyToShow(), each.isAskedAgain);

    // Show is called directly, past the readiness check, so it is the payment itself that has to
    // refuse a second reward.
    Dialog().Show("reward");
    Tap("starToggles_4");
    Tap("buttonRateMe");
    Frames(1, 5);
    Click({5, 5});
    Frames(1, 5);
    EXPECT_EQ(Gold(), before + NimbusRemoteSettings::rateMe_Reward) << "for the second answer";
  }
}

TEST_F(Rating, SendsNoStarsByTheBackKey) {
  int before = Gold();
  Dialog().Show("reward");
  Frames(1);
  Tap("starToggles_0");
  // Closing by this way discards the touched star, unlike a click beside the window, which sends
  // the stars and pays.
  GUIWindowsController::Instance->CloseAndPop();
  Frames(1);
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(Gold(), before);
  EXPECT_EQ(Profile().purchases.rateMeResult, 0);
}

TEST(SailorTest, TellsAllHintsBeforeHeRepeatsOne) {
  Scenes::Open("gallery/Sailor");
  MainMenuMessageMobile* sailor = nullptr;
  std::set<std::string> told;
  // At 0.1 a frame, 1500 frames give him 150 seconds, so a hint that never comes ends in a failed
  // check and not in an endless loop.
  for (int frame = 0; frame < 1500 && told.size() < MainMenuMessageMobile::kHintSize; ++frame) {
    Engine::RunFrame(0.1);
    sailor = &*World::First<MainMenuMessageMobile>();
    const std::string& text = sailor->text->Text();
    // A hint counts once its closing transparent tags enclose nothing, that is, when no letter is
    // left hidden. It stays for several frames, so one already noted is passed over.
    if (!text.ends_with("<color=#00000000></color>") || told.contains(text)) continue;
    told.insert(text);
    EXPECT_GT(TextLength(text), 50) << text;
  }
  EXPECT_EQ(told.size(), MainMenuMessageMobile::kHintSize);
  // No fixture cleans up after a plain TEST, so the engine is reset by hand.
  Engine::Reset();
}
