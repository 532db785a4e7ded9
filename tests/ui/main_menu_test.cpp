/*
 * Follows the main menu from the start of the game to the sea: waiting for a new captain, going on
 * by itself with a saved game, and signing in to the cloud. The fixtures set inMenu so that the
 * tests begin at the menu, and time is passed in frames. Whether play has begun is read from
 * V_Core::Main_Gameplay or from what Play leaves in the profile and the scene.
 */
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/save/cloud_data_container.h"
#include "game/save/save_text_format.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_profile.h"
#include "tests/save/cloud_test.h"

namespace {

class MainMenu : public GameTest {
 protected:
  MainMenu() { inMenu = true; }

  // Sixty frames make a second; a fraction of a frame is dropped.
  static void Seconds(float seconds) { Frames(static_cast<int>(seconds * 60)); }
};

class MainMenuWithCloud : public CloudTest {
 protected:
  MainMenuWithCloud() { inMenu = true; }
};

}  // namespace

TEST_F(MainMenu, WaitsForANewCaptainAndIsGoneAtSea) {
  // The second start comes after one at which nobody has played, and must wait as well. Eight
  // seconds are longer than the six in which a saved game goes on by itself.
  for (int start = 0; start < 2; ++start) {
    Restart();
    Seconds(8);
    EXPECT_FALSE(V_Core::Main_Gameplay);
  }
  EXPECT_EQ(V_profile::SENDPlayerName, "NoNameCaptain");
  const V_Menu& menu = *V_Menu::singletone;
  EXPECT_TRUE(Camera::Main()->Owner().IsBelow(*menu.Scenery));

  Play();
  EXPECT_TRUE(Profile().tutorialAsked && !Profile().tutorialFinished);
  // The menu object outlives its scenery, so the reference can still be asked after play has
  // begun.
  EXPECT_FALSE(menu.Menu->IsActive() || menu.Scenery || V_Menu::UnderMainMenu);
  EXPECT_TRUE(NEW_UI_aditional::singletne->Owner().IsActive());
  Frames(2);
  EXPECT_EQ(Camera::Main(), Auto_camera::singletone->MainCamera->CameraComponent);
}

TEST_F(MainMenu, GoesOnWithASavedGameUnlessItIsTouched) {
  // This first play leaves the saved game that each restart below finds.
  Start();
  Play();
  const struct {
    const char* what;
    void (*touch)();
    bool goesOn;
  } cases[] = {{"nothing", [] {}, true},
               {"a mouse that moves",
                [] {
                  InputFeed::MouseMoved({500, 500}, {9, 9});
                },
                true},
               {"a finger",
                [] {
                  InputFeed::Finger(1, Touch::Phase::Began, {900, 400});
                },
                false},
               {"a key", [] { InputFeed::Key(Keys::Down, true); }, false},
               {"the pad", [] { InputFeed::PadAxis(Pad::LeftY, -1); }, false},
               {"another program", [] { Application::SetFocused(false); }, false}};
  for (auto [what, touch, goesOn] : cases) {
    SCOPED_TRACE(what);
    Restart();
    Seconds(3);
    // The touch falls into the middle of the wait: three seconds in, with three more for the game
    // to go on or stay. A mere move of the mouse does not hold it back.
    touch();
    Seconds(3);
    EXPECT_EQ(V_Core::Main_Gameplay, goesOn);
  }
}

TEST_F(MainMenu, ASignInThatFailsInPlayLeavesThePlayerAtSea) {
  Start();
  Play();
  Seconds(2);
  Vec3 place = Auto_camera::singletone->Owner().Position();
  std::string answer;
  // The answer stays empty until the callback has run, so "no" also proves that it was called.
  V_Menu::singletone->LoginInSocialNetwork([&](bool isSuccess) { answer = isSuccess ? "yes" : "no"; });
  Seconds(2);
  EXPECT_EQ(answer, "no");
  EXPECT_FALSE(V_Menu::LastGCLoginSuccess() || NewGlobalMap::MapTargetShowed);
  EXPECT_LT((Auto_camera::singletone->Owner().Position() - place).Length(), 1);
}

TEST_F(MainMenuWithCloud, APlayThatIsPressedEarlyBeginsWithTheGameOfTheCloud) {
  CloudDataContainer game{.profile = SavesManager::CreateProfile(), .timeInGame = TimeSpan::FromHours(1)};
  game.profile.piastresAmount = 222;
  PutInCloud(SaveTextFormat::Wrap(ToJson(game), SaveTextFormat::Hash::Checked), 1);
  Start();
  // No frames are let pass after the start, so play is asked for as early as a test can; the 222
  // piastres tell the cloud's game from a new one.
  Play();
  EXPECT_EQ(Profile().piastresAmount, 222);
  EXPECT_TRUE(V_Menu::LastGCLoginSuccess());
}
