/*
 * Checks the black screen that fades in, runs an action when it is dark and fades out again.
 * CallBlackScreen does all of this by itself, while ShowBlackScreen stays dark until
 * HideBlackScreen is called. The tests hand in actions that note their names, count frames, and
 * look at the alpha, the panels and the profile in between.
 */
#include "engine/interface/graphic.h"
#include "engine/scene/scenes.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "tests/game_test.h"
#include "tests/opened_by_press.h"

namespace {

class BlackScreen : public GameTest {
 protected:
  void SetUp() override {
    atSea = true;
    Start();
    Frames(60);
  }

  static float Alpha() { return V_blackScreen::singletone->MyRender->color.a; }
  static bool IsGone() { return !V_blackScreen::singletone->Owner().IsActive(); }
  // Notes its name when it runs, with a "!" at full black.
  V_delegate Note(const char* name) {
    // Alpha must be exactly 1 for the "!", so a note without it ran while something could still be
    // seen.
    return {V_blackScreen::singletone,
            [this, name] { notes += name + std::string(Alpha() == 1 ? "!" : ""); }};
  }
  static std::string ShownPanels() {
    // Names only the active direct children, in their order, so two results are equal only if the
    // same panels are shown.
    std::string names;
    for (const Object* panel : NEW_UI_aditional::singletne->Owner().Children())
      if (panel->IsActive()) names += panel->Name() + " ";
    return names;
  }

  std::string notes;
};

}  // namespace

TEST_F(BlackScreen, TheFirstActionWaitsForBlackAndASecondOneDoesNotEvenInAPause) {
  V_Core::Pause = true;
  V_blackScreen::CallBlackScreen(Note("A"));
  V_blackScreen::CallBlackScreen(Note("B"));
  EXPECT_FALSE(V_blackScreen::IsClear());
  Frames(70);
  // B came while A was waiting and ran at once, before the dark; A kept its place and ran at full
  // black.
  EXPECT_EQ(notes, "BA!");
  EXPECT_TRUE(IsGone() && V_blackScreen::IsClear());
}

TEST_F(BlackScreen, AnActionMayAskForAnotherFadeAndHoldTheScreenBlack) {
  V_blackScreen::CallBlackScreen(
      {V_blackScreen::singletone, [&] { V_blackScreen::ShowBlackScreen(Note("A")); }});
  // Far longer than a whole fade, which CallBlackScreen ends within 70 frames: the screen stays
  // black because the action asked for it.
  Frames(200);
  EXPECT_EQ(notes, "A!");
  EXPECT_EQ(Alpha(), 1);
  EXPECT_TRUE(V_blackScreen::singletone->LoadingText->IsActiveInHierarchy());

  V_blackScreen::HideBlackScreen();
  Frames(15);
  float reached = Alpha();
  // Well short of black, so that the next check can tell a fade that goes on from here from one
  // that starts anew at 0 or 1.
  ASSERT_LT(reached, 0.8f);
  V_blackScreen::CallBlackScreen(Note("B"));
  EXPECT_EQ(Alpha(), reached);
  Frames(70);
  EXPECT_EQ(notes, "A!B!");
  EXPECT_TRUE(IsGone());
}

TEST_F(BlackScreen, NobodyClosesAPageThatHasOpenedBehindItBeforeItIsSeen) {
  openedByPress.reset();
  V_blackScreen::ShowBlackScreen(
      {M_Event_ResultWin::singletone,
       [] { M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile({.text = "ok"}); }});
  Frames(200);
  V_blackScreen::HideBlackScreen();
  Frames(40);
  // Forty frames into the fade the page still counts as unread; forty later it has been seen.
  EXPECT_TRUE(InFront::IsUnread());
  Frames(40);
  EXPECT_FALSE(InFront::IsUnread());
}

TEST_F(BlackScreen, AfterwardsTheHudIsAsItWas) {
  std::string before = ShownPanels();
  // With no panels at the start the last comparison would prove nothing.
  ASSERT_NE(before, "");
  V_blackScreen::CallBlackScreen();
  EXPECT_EQ(ShownPanels(), "");
  Frames(70);
  EXPECT_EQ(ShownPanels(), before);
}

TEST_F(BlackScreen, TheGameIsLoadedAnewBehindIt) {
  int saved = Profile().piastresAmount;
  SaveGame();
  Frames(1);
  // Differs from what was saved, so the amount tells whether the load has happened. It has not
  // after five frames, as the screen is not yet black.
  Profile().piastresAmount = saved + 77;
  V_Core::STRICT_LOAD(false, false, false);
  Frames(5);
  EXPECT_EQ(Profile().piastresAmount, saved + 77);
  Frames(120);
  EXPECT_EQ(Profile().piastresAmount, saved);
  EXPECT_TRUE(IsGone());
}

TEST_F(BlackScreen, AFadeThatEndsWithItsSceneDoesNotStandInTheWayOfTheNext) {
  V_blackScreen::ShowBlackScreen(Note("A"));
  // The scene goes before the screen is black, and A goes with it: only B is noted at the end.
  Scenes::Open("Game");
  Frames(70);
  V_blackScreen::CallBlackScreen(Note("B"));
  Frames(70);
  EXPECT_EQ(notes, "B!");
}
