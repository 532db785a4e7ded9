/*
 * Works the settings window by mouse, keys and pad, and checks that choices take effect at once,
 * outlast a sudden end of the program and can be bound to other keys. Opened in play, the window
 * pauses the game, and leaving it by the wrong key must neither lose the session nor skip the
 * question. The tests read results from the saved settings or from the part of the engine that a
 * control changes. Restarting tests compare the state before and after, with the data folder as
 * the only thing carried over. The main menu test uses the plain game fixture, because it has to
 * start elsewhere.
 */
#include <filesystem>

#include "engine/data/files.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/ui_cursor.h"
#include "engine/interface/ui_rect.h"
#include "engine/picture/picture.h"
#include "engine/picture/window.h"
#include "engine/sea/sea.h"
#include "engine/sound/source.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"
#include "game/services/games_service.h"
#include "game/ships/ship_state.h"
#include "game/ui/menu/key_choice.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"

namespace {

class SettingsWindow : public HelmTest {
 protected:
  // One of the controls switches to full screen, which belongs to the window and not to the game,
  // so it is taken back for the next test.
  ~SettingsWindow() override { Window::SetFullScreen(false); }

  static bool IsOpen() { return Settings_mobile::singletone->IsOpened(); }
  static bool IsSailing() { return !V_Core::Pause && !V_Menu::UnderMainMenu && !IsOpen(); }
  static void Tap(std::string_view name) { Click(Interface::FindTap(*World::Find(name)).pixel); }
  // So far from its left edge.
  static void TapAt(std::string_view control, float share) {
    // Works in world units and converts last: a control that starts at 50 and is 200 wide, touched
    // at a share of 0.1, is hit at 70, halfway up, and the canvas turns that into a pixel.
    const UiRect& rect = *UiRect::Of(*World::Find(control));
    Rect area = rect.WorldArea();
    Click(Canvas::Of(rect.Owner())->ToPixel({area.min.x + area.size.x * share, area.Center().y, 0}));
  }

  // The power fails: only what is on the disk at this moment is there at the next start.
  void Kill() {
    // Lets the writer finish first, so that no half-written file is copied.
    SavesManager::Instance->WaitForWriter();
    TemporaryFolder left;
    std::filesystem::copy(data.Path(), left.Path(), std::filesystem::copy_options::recursive);
    // The reset may still write on its way out. The folder is therefore emptied afterwards and
    // filled from the copy made before, which undoes such a late save.
    Engine::Reset();
    for (const auto& entry : std::filesystem::directory_iterator(data.Path()))
      std::filesystem::remove_all(entry);
    std::filesystem::copy(left.Path(), data.Path(), std::filesystem::copy_options::recursive);
  }
};

}  // namespace

TEST_F(SettingsWindow, EveryControlWorksAtOnceAndStays) {
  // Asks the manager anew at each call, because the checks at the end run after a restart, when
  // the settings from before are no longer the current ones.
  const auto& settings = [] { return SavesManager::Instance->Settings(); };
  // The effects are returned as numbers, so that switches, sliders and qualities can be compared
  // in one loop. Switches are touched in the middle, sliders near an end, away from the value they
  // begin with.
  const struct {
    const char *tab, *control;
    float touch;  // so far from its left edge
    std::function<double()> effect;
  } cases[] = {
      {"GameTab", "difficulty", 0.1f, [&] { return settings().difficulty; }},
      {"GameTab", "autoshoot", 0.5f, [&] { return settings().autoshoot; }},
      {"GameTab", "clickToSwim", 0.5f, [&] { return settings().clickToSwim; }},
      {"GameTab", "wheelEnabled", 0.5f, [] { return Helm().shturwal->IsActive(); }},
      {"PictureTab", "soundVolume", 0.3f, [] { return SoundListener::volume; }},
      {"PictureTab", "musicVolume", 0.3f, [&] { return settings().musicVolume; }},
      {"PictureTab", "waterQuality", 0.9f, [] { return static_cast<int>(World::First<Sea>()->quality); }},
      {"PictureTab", "antiAliasing", 0.9f, [] { return Picture::samples; }},
      {"PictureTab", "FullScreen", 0.5f, [] { return V_Settings::IsFullScreenWanted(); }},
      {"PictureTab", "lockCursorInWindow", 0.5f,
       [] { return Input::GetCursorLock() == CursorLock::Confined; }},
      {"PictureTab", "UISize", 0.1f, [&] { return settings().UISize; }},
      {"CameraTab", "mainCameraSensitivity", 0.1f, [&] { return settings().mainCameraSensitivity; }},
      {"CameraTab", "cinematicCameraDuration", 0.1f, [&] { return settings().cinematicCameraDuration; }},
      {"CameraTab", "cameraFollow", 0.5f, [&] { return settings().cameraFollow; }},
      {"CameraTab", "invertedX", 0.5f, [&] { return settings().invertedX; }},
      {"CameraTab", "invertedY", 0.5f, [&] { return settings().invertedY; }},
      {"CameraTab", "invertedZoom", 0.5f, [&] { return settings().invertedZoom; }},
      {"CameraTab", "TV3DRender", 0.5f, [] { return V_camera::Stereo3D; }},
      {"CameraTab", "eyeDistance", 0.9f, [] { return V_camera::Stereo3D_eyeDst; }},
      {"CameraTab", "addDepth", 0.9f, [] { return V_camera::Stereo3D_depth; }},
  };

  // Language and resolution need a row from a list and so stand outside the table; the resolution
  // also asks a question, which the first button accepts.
  Tap("PauseBt");
  Tap("Language");
  Tap("Row_2");
  Tap("PictureTab");
  Tap("Resolution");
  Tap("Row_3");
  Click(Interface::FindTap(V_Message::singletone->Btns[0]->Owner()).pixel);
  std::vector<double> chosen;
  for (const auto& each : cases) {
    Tap(each.tab);
    // The tab comes first, since a control can be tapped only while its page is shown; then the
    // old value is read, so that a tap without effect is noticed.
    double before = each.effect();
    TapAt(each.control, each.touch);
    chosen.push_back(each.effect());
    EXPECT_NE(chosen.back(), before) << each.control;
  }
  Tap("BackToGame");
  EXPECT_TRUE(IsSailing());
  // The game runs on for a while before the power fails, so the choices have to be stored without
  // a regular exit.
  Frames(120);

  Kill();
  Start();
  Frames(5);
  // The values are those read right after each tap, so this also catches a control that was
  // changed by one touched later.
  for (size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(cases[i].effect(), chosen[i]) << cases[i].control;
  EXPECT_EQ(V_Localization::Language(), GameLanguage::German);
  EXPECT_EQ(Picture::scale, 0.5f);
}

TEST_F(SettingsWindow, ByKeysAloneACommandGetsTheNextButtonAndNotThePressThatChoseIt) {
  Press(Keys::Escape);
  Frames(30);
  for (int key : {Keys::Up, Keys::Return, Keys::Right}) Press(key);  // to the pad's page, and into it
  // Takes whichever row the cursor has reached, so the test does not depend on which command
  // stands there.
  const KeyChoice& row = *V_input::singletone->Gamepad_Cursor->Under()->Get<KeyChoice>();
  int entry = Commands::RuleOf(row.command).padEntry, first = Settings().gamepadMap[entry];
  // Four ways to leave a row without choosing: two keys, the pad's Back, and a change of page.
  const std::function<void()> waysOut[] = {[] { Press(Keys::Escape); }, [] { Press(Keys::Return); },
                                           [] { PressOnPad(Pad::Back); },
                                           [] { Tap("KeysTab"), Tap("PadTab"); }};
  for (const auto& giveUp : waysOut) {
    Interface::Tap(row.Owner());
    Frames(2);
    // While a row listens, its entry stands here, and -1 means that none does.
    EXPECT_EQ(V_input::singletone->Gamepad_Listen, entry);
    giveUp();
    EXPECT_EQ(V_input::singletone->Gamepad_Listen, -1);
    // The Escape that ends the listening is used up by it and must not also raise the question
    // about leaving.
    EXPECT_TRUE(IsOpen() && !V_Message::singletone->IsOpened());
    EXPECT_EQ(Settings().gamepadMap[entry], first);
  }
  PressOnPad(Pad::CrossX);  // shows the cursor again
  // South picks the row and North is the answer. If the press that picked the row were taken as
  // well, South would be in the map.
  PressOnPad(Pad::South);
  PressOnPad(Pad::North);
  EXPECT_EQ(Settings().gamepadMap[entry], Pad::North);
}

TEST_F(SettingsWindow, AKeysCommandTakesAPadsButtonToo) {
  const CommandRule& rule = Commands::RuleOf(Command::MoreSail);
  const struct {
    void (*press)(int);
    // Here number is what is pressed and key what is stored: a pad's button is shifted by
    // FirstPadButton, so it cannot be mistaken for a key in the same table.
    int number, key;
  } cases[] = {{Press, 'u', 'u'}, {PressOnPad, Pad::North, Keys::FirstPadButton + Pad::North}};
  for (auto [press, number, key] : cases) {
    Tap("PauseBt");
    Tap("KeysTab");
    Click(Interface::FindTap(World::First<KeyChoice>()->Owner()).pixel);
    press(number);
    EXPECT_EQ(Settings().keys[rule.slot], key);
    Tap("BackToGame");
    // The speed starts from zero, so that the 0.5 after one press can only come from the new
    // binding.
    Mine().Ship_TargetSpeed = 0;
    press(number);
    EXPECT_EQ(Mine().Ship_TargetSpeed, 0.5f);
  }
}

TEST_F(SettingsWindow, WhatHadTheKeyBeforeGetsTheFormerOne) {
  const CommandRule &fire = Commands::RuleOf(Command::Fire), &sail = Commands::RuleOf(Command::MoreSail);
  Tap("PauseBt");
  Tap("KeysTab");
  Click(Interface::FindTap(World::First<KeyChoice>()->Owner()).pixel);
  // Space belonged to Fire and w to MoreSail. The two change places, so no key serves two commands
  // and none is left without one.
  Press(' ');
  EXPECT_EQ(Settings().keys[sail.slot], ' ');
  EXPECT_EQ(Settings().keys[fire.slot], 'w');
}

TEST_F(SettingsWindow, ThePadsStartOpensAndClosesItAndItsRightButtonCloses) {
  // Start both opens and closes, so it appears in both roles; East is tried only for closing.
  for (int close : {Pad::Start, Pad::East}) {
    PressOnPad(Pad::Start);
    EXPECT_TRUE(IsOpen());
    PressOnPad(close);
    EXPECT_TRUE(IsSailing());
  }
}

TEST_F(SettingsWindow, InPlayItPausesAndEscapeAsksWhetherToLeave) {
  // Losing the focus counts as a way in, like the keys and the button.
  const std::function<void()> waysIn[] = {[] { Press(Keys::Escape); }, [] { PressOnPad(Pad::Back); },
                                          [] { Tap("PauseBt"); }, [] { Application::SetFocused(false); }};
  for (const auto& open : waysIn) {
    open();
    Frames(30);
    EXPECT_TRUE(IsOpen() && V_Core::Pause && V_Menu::UnderMainMenu);
    // The first Escape raises the question and the second only withdraws it, so pressing it again
    // and again does not end the game.
    Press(Keys::Escape);
    EXPECT_TRUE(V_Message::singletone->IsOpened());
    Press(Keys::Escape);
    EXPECT_TRUE(IsOpen() && !V_Message::singletone->IsOpened());
    Frames(30);
    // With the question gone, Return takes the player back to sea.
    Press(Keys::Return);
    EXPECT_TRUE(IsSailing());
  }
  Press(Keys::Escape);
  Press(Keys::Escape);
  // Whoever answers unread stays.
  Frames(30);
  // Return on the question means staying: the question goes, the settings remain and the program
  // runs on. Leaving takes a tap on its first button.
  Press(Keys::Return);
  EXPECT_TRUE(IsOpen() && !V_Message::singletone->IsOpened() && !Application::IsOver());
  Tap("Leave");
  Click(Interface::FindTap(V_Message::singletone->Btns[0]->Owner()).pixel);
  EXPECT_TRUE(Application::IsOver());
}

TEST_F(GameTest, InTheMainMenuTheSettingsStopNothingAndEscapeClosesThem) {
  // Has to be set before Start, which brings up the game according to it.
  inMenu = true;
  Start();
  Frames(60);
  Settings_mobile::singletone->ComeUp();
  Frames(1);
  EXPECT_FALSE(V_Core::Pause || Settings_mobile::singletone->OverTheSea->IsActive());
  // The first Escape finds the window open and closes it; the second finds nothing to close and
  // raises the question.
  for (bool asks : {false, true}) {
    InputFeed::Key(Keys::Escape, true);
    InputFeed::Key(Keys::Escape, false);
    Frames(2);
    EXPECT_FALSE(Settings_mobile::singletone->IsOpened());
    EXPECT_TRUE(V_Menu::UnderMainMenu);
    EXPECT_EQ(V_Message::singletone->IsOpened(), asks);
  }
}

TEST_F(SettingsWindow, WhoeverCouldNotBeSignedInTriesAgain) {
  // The account file names a folder that does not exist yet, so the first attempt fails; once the
  // folder is made, the second succeeds.
  Files::Replace(data.Path() + GamesService::AccountFile, "cloud");
  for (bool isThere : {false, true}) {
    if (isThere) Files::MakeFolder(data.Path() + "cloud");
    Tap("PauseBt");
    Tap("SignIn");
    Frames(60);
    EXPECT_EQ(GamesService::isSignedIn, isThere);
    EXPECT_EQ(V_Message::singletone->IsOpened(), !isThere);
    // The failure leaves a message, which is closed by hand; the settings themselves have gone in
    // both rounds.
    if (!isThere) V_Message::singletone->Close();
    EXPECT_TRUE(IsSailing());
  }

  // He signs out, and stays so until he signs in again.
  Tap("PauseBt");
  // Scrolls the page to its end, where the button can be reached, and gives the layout two frames.
  World::Find("GamePage")->Get<ScrollView>()->SetVerticalPosition(0);
  Frames(2);
  Tap("SignOut");
  // The tap only asks; the answer Yes is what signs him out.
  EXPECT_TRUE(GamesService::isSignedIn);
  Tap("Yes");
  EXPECT_FALSE(GamesService::isSignedIn);
  // The folder is still there, so signing in would succeed: staying out after the restart can only
  // come from his remembered choice.
  Restart();
  Play();
  Frames(60);
  EXPECT_FALSE(GamesService::isSignedIn);
  Tap("PauseBt");
  Tap("SignIn");
  Frames(60);
  EXPECT_TRUE(GamesService::isSignedIn);
}
