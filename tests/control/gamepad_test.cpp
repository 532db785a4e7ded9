/*
 * Works the game's windows and orders by pad and keys and checks who gets a press: the cursor, the
 * window on top, the guns or nobody. Input is fed in as single events with frames between them,
 * and the result is read from what lies under the cursor or from which window is active. Much
 * depends on time. A press that comes too soon after a window has opened or closed is ignored, so
 * Read() and longer waits stand before presses that are meant to count, and short ones before
 * those that are not.
 */
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_core.h"
#include "game/crew/team_managment_new.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/trade/trum_managment_new.h"
#include "game/ui/hud/button_speed_up_down.h"
#include "game/ui/hud/gamepad_addon.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"
#include "tests/opened_by_press.h"

namespace {

class Gamepad : public HelmTest {
 protected:
  // The cursor is hidden until then.
  Gamepad() { Press(Keys::Tab); }

  static V_input& Hub() { return *V_input::singletone; }
  static NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
  // Empty when the cursor stands on nothing, so a comparison fails instead of reaching through a
  // null reference.
  static std::string UnderCursor() {
    Ref<Object> under = Hub().Gamepad_Cursor->Under();
    return under ? under->Name() : "";
  }
  // Over all else, two panels beside each other, with a button in each.
  static Ref<Object> CoverWithPanels(Object& parent, const char* left, const char* right) {
    auto make = [](const std::string& name, Ref<Object> above, float x) {
      Ref<Object> object = Object::Create(name, above);
      object->Ensure<UiRect>()->SetPlace({.position = {x, 0}, .size = {200, 100}});
      object->Add<Image>();
      return object;
    };
    Ref<Object> cover = make("Cover", parent, 0);
    // The cover takes the whole of its parent and gives up the size that make() has set.
    UiRect::Of(*cover)->Fill();
    // Each button is named after its panel, such as "in Play", which is what UnderCursor() then
    // returns.
    for (auto [name, x] : {std::pair(left, -200.0f), std::pair(right, 200.0f)})
      make(std::string("in ") + name, make(name, cover, x), 0)->Add<Button>();
    return cover;
  }
  // The axis goes back to zero for a frame, so that the next push is a new step and not the same
  // one held.
  static void Push(int axis, float way) {
    InputFeed::PadAxis(axis, way);
    Frames(1);
    InputFeed::PadAxis(axis, 0);
    Frames(1);
  }
  // Half a second, after which a window that has just opened accepts an answer.
  static void Read() { Frames(30); }
  static void OpenMenu() {
    Ref<Object> menu = V_Menu::singletone->Menu;
    // Gives the menu a canvas and two known panels on top, so that the tests do not depend on the
    // buttons it really has.
    menu->Add<Canvas>();
    CoverWithPanels(*menu, "Play", "Credits");
    menu->SetActive(true);
    Read();
  }

  void Ask() {
    // An answer from the round before would otherwise pass for a new one.
    answer.clear();
    V_Message::ShowMessage("TooLong3D", "yes", "no", {&Hub(), [this] { answer = "yes"; }},
                           {&Hub(), [this] { answer = "no"; }});
  }

  // Stays empty until one of the two choices has been taken.
  std::string answer;
};

}  // namespace

TEST_F(Gamepad, AMessageIsAnsweredByStickCrossOrKeys) {
  const std::function<void()> toTheLeft[] = {[] { Push(Pad::LeftX, -1); }, [] { Push(Pad::CrossX, -1); },
                                             [] { Press(Keys::Left); }, [] { Press('a'); }};
  for (const auto& step : toTheLeft) {
    Ask();
    Read();
    EXPECT_TRUE(UnderCursor() == "Yes" && Hub().Gamepad_Cursor->IsShown());
    // Two steps although there are only two choices: the cursor has to stop at the end of the row
    // and must not come round to Yes again.
    step();
    step();
    PressOnPad(Pad::South);
    EXPECT_EQ(answer, "no");
    EXPECT_FALSE(Hub().Gamepad_Cursor->IsShown());
  }
}

TEST_F(Gamepad, WhoIsStillFiringDoesNotAnswerAndWhoAnswersDoesNotFire) {
  openedByPress.reset();
  Ask();
  // Two frames are too few for him to have read it, so the key must not answer.
  Frames(2);
  Press(Keys::Return);
  EXPECT_EQ(answer, "");
  V_Message::singletone->Close();
  Frames(1);
  openedByPress.emplace();

  // As the helm finds it in the frame in which the box closes.
  bool isOrdered = true;
  V_Message::ShowMessage("TooLong3D", "close", {&Hub(), [&] {
                                                  isOrdered = Commands::IsGiven(Command::Fire) ||
                                                              Commands::IsGiven(Command::Artefact1);
                                                }});
  Read();
  InputFeed::PadButton(Pad::South, true);
  Press(Keys::Return);
  EXPECT_FALSE(isOrdered);
  // The first press comes right after the box has closed and is held to be one too many. Half a
  // second later the same key fires again.
  for (bool isOneTooMany : {true, false}) {
    InputFeed::Key(Keys::Return, true);
    Frames(1);
    EXPECT_NE(Commands::IsGiven(Command::Fire), isOneTooMany);
    InputFeed::Key(Keys::Return, false);
    Frames(30);
  }
}

TEST_F(Gamepad, TheCursorPassesOverABarredChoice) {
  Helm().BoardingResult->SetActive(true);
  Helm().BRcannotDobor->SetActive(false);
  Read();
  EXPECT_EQ(UnderCursor(), "Recruit");
  // A single push must lead from the one to the other.
  Push(Pad::LeftX, 1);
  EXPECT_EQ(UnderCursor(), "Plunder");
}

TEST_F(Gamepad, TheCursorWalksWhatLiesOnTop) {
  const Ref<Object> fromBelow[] = {Hud().UI_Journal, Hud().UI_evnt_revard, Helm().BoardingResult,
                                   V_Message::singletone->windowBody};
  // Whichever has opened first.
  for (int i : {3, 0, 2, 1}) {
    fromBelow[i]->SetActive(true);
    Frames(1);
    EXPECT_EQ(InFront::Top(), fromBelow[3]->Get<InFront>());
  }
  // Closed from the top down, each window hands over to the one below it, and the last leaves
  // nothing.
  for (int top = 3; top >= 0; --top) {
    fromBelow[top]->SetActive(false);
    Frames(1);
    EXPECT_EQ(InFront::Top(), top > 0 ? fromBelow[top - 1]->Get<InFront>() : nullptr);
  }
  // With no window open the key is free for the guns.
  EXPECT_FALSE(V_input::CursorTakesKey(Keys::Return));
}

TEST_F(Gamepad, TheCursorFindsBackToItsPlaceInTheMenu) {
  OpenMenu();
  Push(Pad::CrossX, 1);
  V_Menu::singletone->SettingsMobile->ComeUp();
  // This push belongs to the settings. Had it reached the menu underneath, the cursor would be
  // back at Play after they close.
  Push(Pad::CrossX, -1);
  EXPECT_NE(UnderCursor(), "in Credits");
  V_Menu::singletone->SettingsMobile->Close();
  Frames(1);
  EXPECT_EQ(UnderCursor(), "in Credits");
}

TEST_F(Gamepad, InATownTheCursorAsksForThePanelThatItStandsIn) {
  GamepadAddon& addon = *Hub().Get<GamepadAddon>();
  Ref<Object> screen = CoverWithPanels(Hud().Owner(), "Storage", "Market");
  // The cursor walks this screen as part of the HUD, and the add-on is given the two panels in
  // place of its own, before any frame lets it look for them.
  screen->Add<InFront>()->cursor = InFront::Walk::Hud;
  addon.Storage = screen->Child("Storage");
  addon.Market = screen->Child("Market");
  Read();
  EXPECT_TRUE(UnderCursor() == "in Storage" && Trum_managment_new::SetTrumAndStorage);
  EXPECT_FALSE(Trum_managment_new::SetTrumAndMarket || Team_managment_new::SetTabern);
  Push(Pad::CrossX, 1);
  // Moving the cursor into the panel is enough, without a press.
  EXPECT_TRUE(Trum_managment_new::SetTrumAndMarket);
}

// All that anybody has to know of it stands on its template.
TEST_F(Gamepad, AWindowThatNobodyKnowsWorksLikeAllOthers) {
  Template source("Trial", Template::NewPrototype("Trial"));
  Object& window = source.Root();
  window.Ensure<UiRect>()->Fill();
  InFront& told = *window.Add<InFront>();
  // Together these tell what stops while the window is open, what is hidden by it, which key opens
  // it and under which name it is reported. The checks below go through the effects one after the
  // other.
  told.holds = {InFront::Orders};
  told.covers = {InFront::Sea, InFront::Ways};
  told.key = 'o';
  told.report = "Trial";
  Object* sign = Template::NewPrototype("Sign", &window);
  sign->Add<Image>();
  sign->Add<Button>();
  Ref<Object> trial = World::Copy(source, Hud().Owner());
  // Copied from the template and put away at once, as the key is to open it.
  trial->SetActive(false);
  // Holds the key for ten frames and sees whether the guns have moved. It takes time and turns
  // them, so it is more than a question.
  auto turnsGuns = [] {
    float before = NewControlling::ShootRotationL;
    InputFeed::Key('e', true);
    Frames(10);
    InputFeed::Key('e', false);
    return NewControlling::ShootRotationL != before;
  };
  // Shows that the key works without the window, or the refusal below would prove nothing.
  EXPECT_TRUE(turnsGuns());

  Press('o');
  EXPECT_TRUE(trial->IsActive());
  EXPECT_FALSE(turnsGuns() || Hud().UI_fight_controll->IsActive());
  EXPECT_EQ(Hud().GetCurrentScreenName(), "Trial");
  int signatures = 0;
  // Listens on the copy, which has a button of its own.
  trial->Child("Sign")->Get<Button>()->clicked.Add(trial, [&] { ++signatures; });
  Read();
  PressOnPad(Pad::South);
  EXPECT_EQ(signatures, 1);

  Press(Keys::Escape);
  // The key must be used up by closing the window and may not pause the game as well.
  EXPECT_FALSE(trial->IsActive() || V_Core::Pause);
  EXPECT_TRUE(turnsGuns() && Hud().UI_fight_controll->IsActive());
}

TEST_F(Gamepad, KeysAndTheCrossOpenHoldAndCrewAtSeaAndLeaveTheGunsAlone) {
  const struct {
    const char* name;
    Ref<Object> window;
    std::function<void()> open;
  } ways[] = {{"H", Hud().UI_Hold_Window, [] { Press('h'); }},
              {"left", Hud().UI_Hold_Window, [] { Push(Pad::CrossX, -1); }},
              {"T", Hud().UI_conf_team_mobile, [] { Press('t'); }},
              {"right", Hud().UI_conf_team_mobile, [] { Push(Pad::CrossX, 1); }}};
  // Lets the time pass in which presses after coming to sea are still ignored.
  Frames(90);
  for (const auto& [name, window, open] : ways) {
    open();
    Frames(2);
    EXPECT_TRUE(window->IsActive()) << name;
    // Each way has to begin with no window open, since two of them lead to the same one.
    ConfigPanel::Singleton->Call_BACK_All();
    Read();
  }
  // The left and right of the cross must not have turned the guns on the way.
  EXPECT_EQ(NewControlling::ShootRotationL, 0);
  EXPECT_EQ(NewControlling::ShootRotationR, 0);
}

TEST_F(Gamepad, WhatWasMeantForAScreenThatAnEnemyHasClosedOrdersNothing) {
  Frames(90);
  Press('t');
  Read();
  ASSERT_TRUE(Hud().UI_conf_team_mobile->IsActive());
  openedByPress.reset();
  // Any ship set as EnemyInAGR closes the window, even his own.
  NewControlling::EnemyInAGR = B_Core::MyShip;  // whoever it is
  Frames(2);
  EXPECT_FALSE(Hud().UI_conf_team_mobile->IsActive());
  // Meant for the window that has just gone, so it may not pause the game. After 90 quiet frames
  // the same key does.
  Press(Keys::Escape);
  EXPECT_FALSE(V_Core::Pause);
  Frames(90);
  Press(Keys::Escape);
  EXPECT_TRUE(V_Core::Pause);
}

// One trigger does both, and the chart would take the loot away.
TEST_F(Gamepad, WhoIsStillFiringDoesNotOpenTheChart) {
  Frames(90);
  HudPanels::Instance->sinceHandover = 0;
  // Each round takes 12 frames, two in the press and ten after it, which makes 144. That is longer
  // than the 90 frames that suffice below, so each press must begin the wait anew.
  for (int press = 0; press < 12; ++press) {
    PressOnPad(Pad::RightTrigger);
    Frames(10);
  }
  EXPECT_FALSE(V_blackScreen::WasShown);
  Frames(90);
  PressOnPad(Pad::RightTrigger);
  EXPECT_TRUE(V_blackScreen::WasShown);
}

TEST_F(Gamepad, AButtonOfThePadOffersRum) {
  Profile().AddTovarUNIVERSAL(TowarListLoad::Rum->_SysIndex, 50, 0, false, false);
  Helm().SetCurrentMorale(20);
  Frames(1);
  // The first button only makes the offer. The second accepts it, once there has been time to
  // read.
  PressOnPad(Pad::RightStick);
  Read();
  PressOnPad(Pad::South);
  EXPECT_GT(NewControlling::CurrentMorale(), 20);
}

TEST_F(Gamepad, TheSpeedUpButtonFollowsPaceAndLanguage) {
  NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = true;
  Frames(2);
  ButtonSpeedUpDown& button = *ButtonSpeedUpDown::singletone;
  EXPECT_EQ(button.textButton->Text(), "Speed up");
  button.Get<Button>()->Click();
  EXPECT_EQ(button.textButton->Text(), "Slow down");
  EXPECT_NE(button.laurelUpLeft->color, button.darkColor);
  // The pace is set past the button here, and the language with it. No frame runs before the
  // checks, so both changes must reach the button directly.
  V_Core::SetSlowMo(1);
  V_Localization::SetLang(GameLanguage::German);
  EXPECT_EQ(button.textButton->Text(), "Schneller");
  EXPECT_EQ(button.laurelUpLeft->color, button.darkColor);
}
