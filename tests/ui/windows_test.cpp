/*
 * Opens pages, windows and panels over a running game and checks who may answer them, what they
 * hold back and in which order the back key closes them. The tests of pages count frames between a
 * page's coming and a press, because a press in its first moments must not answer it. The tests of
 * windows go through the stack of GUIWindowsController, while panels of the HUD leave a back
 * action with ConfigPanel. Both kinds act on single instances that the whole game shares, so a
 * page that one round opens is closed before the next.
 */
#include <map>

#include "engine/app/screen.h"
#include "engine/base/random.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/outfit/config_panel.h"
#include "game/ui/base_window.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"
#include "tests/opened_by_press.h"

namespace {

class Windows : public HelmTest {
 protected:
  static GUIWindowsController& Stack() { return *GUIWindowsController::Instance; }
  static V_Message& Box() { return *V_Message::singletone; }
  static ConfigPanel& Outfit() { return *ConfigPanel::Singleton; }

  static BaseWindow& MakeWindow(std::string_view name) {
    BaseWindow& window = *Object::Create(name)->Add<BaseWindow>();
    // The body starts switched off, so a new window is closed until Show opens it.
    window.windowBody = Object::Create("Body", window.Owner());
    window.windowBody->SetActive(false);
    return window;
  }
  // Opens the window and then puts it on the stack, from which Escape later closes it and brings
  // back the one below.
  static void Show(BaseWindow& window) {
    window.Open();
    Stack().Push(window);
  }
  // This is not the plain opposite of IsFree. With the game paused but the HUD still answering,
  // both are false, so a change that was only half made fails whichever of them is asked.
  static bool IsHeld() { return V_Core::Pause && !V_Menu::singletone->UserMainUI->interactable; }
  static bool IsFree() { return !V_Core::Pause && V_Menu::singletone->UserMainUI->interactable; }

  // A window of the HUD that closes by back.
  static Ref<Object> MakePanel(std::string_view name) {
    Ref<Object> panel = Object::Create(name, HudPanels::Instance->Owner());
    panel->SetActive(false);
    return panel;
  }
  // Leaves the way to close the panel with ConfigPanel, which runs it when back is pressed.
  // Opening a panel that is open already makes it the newest again, and the long test below counts
  // on that.
  static void Open(Ref<Object> panel) {
    panel->SetActive(true);
    ConfigPanel::PushBackActionMobile(*panel, {panel, [panel] { panel->SetActive(false); }});
  }
};

using PagesByThemselves = HelmTest;

}  // namespace

// Whoever fires, blocks or steers when one comes has not read it.
TEST_F(PagesByThemselves, TakeNoPressInTheirFirstMoments) {
  openedByPress.reset();
  const V_Message& box = *V_Message::singletone;
  const Object &prize = *Helm().BoardingResult, &story = *M_Event_ResultWin::singletone->MySelf;
  // The choices are two levels above this entry, and the path to the Plunder button further down
  // starts from there.
  const Object& choices = *Helm().BRcannotRepair->Parent()->Parent();
  // Each row tells how a page comes, which object must stay active and which button the presses
  // aim at. The prize is not closed by keys, so the test switches it off by hand.
  const struct {
    const char* name;
    std::function<void()> come;
    const Object &page, &button;
    bool closes;  // by keys, when it is read
  } pages[] = {{"message", [] { V_Message::ShowMessage("ok", "yes", "no"); }, *box.windowBody,
                box.Btns[0]->Owner(), true},
               {"story", [] { M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile({.text = "ok"}); },
                story, *story.Child("page/Close"), true},
               {"prize", [] { Helm().BoardingResult->SetActive(true); }, prize,
                *choices.Child("Plundered/Plunder"), false}};
  // The second hand only lets go. Its finger went down before the page came, and the release must
  // not pass for a tap on the button that has appeared beneath it.
  const std::pair<const char*, std::function<void(Vec2)>> presses[] = {
      {"a finger", [](Vec2 place) { Click(place); }},
      {"a finger that was down", [](Vec2 place) { Mouse(place, false); }},
      {"Return", [](Vec2) { Press(Keys::Return); }},
      {"Escape", [](Vec2) { Press(Keys::Escape); }},
      {"the pad's lowest button", [](Vec2) { PressOnPad(Pad::South); }},
      {"its right one", [](Vec2) { PressOnPad(Pad::East); }}};
  constexpr int rest = 100;  // frames: he presses now and then
  for (const auto& page : pages) {
    Frames(rest);
    page.come();
    Frames(1);
    // The place is taken one frame after the page has come, and the rounds below use it again
    // before the page is there.
    const Vec2 place = UiRect::Of(page.button)->PixelArea().Center();
    // After a rest, 1 + 62 frames are enough for the page to be read, and its button can be
    // tapped.
    Frames(62);
    EXPECT_TRUE(Interface::FindTap(page.button)) << page.name;
    if (page.closes) Press(Keys::Escape);
    Helm().BoardingResult->SetActive(false);
    EXPECT_FALSE(page.page.IsActive()) << page.name;
    for (const auto& [hand, press] : presses) {
      Frames(rest);
      // The finger goes down where the button will be, before there is a page.
      Mouse(place, true);
      page.come();
      // Two frames are far fewer than the 63 after which the page could be answered above.
      Frames(2);
      press(place);
      EXPECT_TRUE(page.page.IsActive()) << page.name << " by " << hand;
      // A key or finger that stayed down would count as someone still busy, and the Escape below
      // would come too early to close the page.
      InputFeed::ReleaseAll();
      Frames(62);
      if (page.closes) Press(Keys::Escape);
      Helm().BoardingResult->SetActive(false);
    }
  }
}

// A prize was plundered by the third press on a button that had been meant for blows.
TEST_F(PagesByThemselves, WaitForWhoeverStillFightsButNotForLong) {
  openedByPress.reset();
  for (bool goesOn : {false, true}) {
    SCOPED_TRACE(goesOn);
    Helm().BoardingResult->SetActive(true);
    // The blows fall about 20, 40 and 60 frames after the page has come, and the last of them
    // still finds it unread.
    for (int blow = 0; blow < 3; ++blow) {
      Frames(20);
      PressOnPad(Pad::South);
    }
    EXPECT_TRUE(InFront::IsUnread());
    // Whoever goes on strikes again at about 75, 90 and 105 frames. The page must be read at about
    // 117 all the same, only 12 frames after the last blow, so blows put it off but not without
    // end.
    for (int blow = 0; blow < 3; ++blow) {
      Frames(15);
      if (goesOn) PressOnPad(Pad::South);
    }
    Frames(12);
    EXPECT_FALSE(InFront::IsUnread());
    // None of the blows may have chosen anything on the page.
    EXPECT_TRUE(Helm().BoardingResult->IsActive());
    Helm().BoardingResult->SetActive(false);
  }
}

// Slow hands answered a story's page by the shot that was due, a second after it had come.
TEST_F(PagesByThemselves, AreNotMeantByWhoeverGoesOnAsBefore) {
  openedByPress.reset();
  const V_Message& box = *V_Message::singletone;
  const Vec2 sea{640, 300};
  // The finger shoots at the sea until the message is there and then hits the very place of its
  // button. Keys and pad press the same thing throughout.
  const std::pair<const char*, std::function<void()>> hands[] = {
      {"finger",
       [&] { Click(box.IsOpened() ? UiRect::Of(box.Btns[0]->Owner())->PixelArea().Center() : sea); }},
      {"keys", [] { Press(Keys::Return); }},
      {"pad", [] { PressOnPad(Pad::South); }}};
  // A beat of 62 frames would do for a page that comes to someone at rest. Here a press follows on
  // each beat, so only the longer stop of 90 frames shows that he has ceased.
  constexpr int beat = 62, stopped = 90;  // frames
  for (const auto& [hand, press] : hands) {
    SCOPED_TRACE(hand);
    for (int shot = 0; shot < 5; ++shot) {
      // The message comes after three shots, so the fourth and fifth meet it, about 62 and 124
      // frames old.
      if (shot == 3) V_Message::ShowMessage("ok", "yes", "no");
      Frames(beat);
      press();
    }
    EXPECT_TRUE(box.IsOpened() && InFront::IsUnread());
    Frames(stopped);
    EXPECT_FALSE(InFront::IsUnread());
    V_Message::singletone->Close();
  }

  // A key that is held counts like presses that go on. The same 62 frames leave the message unread
  // while it is down and are enough once it is up.
  InputFeed::Key('a', true);
  V_Message::ShowMessage("ok", "yes", "no");
  Frames(beat);
  EXPECT_TRUE(InFront::IsUnread()) << "he still steers";
  InputFeed::Key('a', false);
  Frames(beat);
  EXPECT_FALSE(InFront::IsUnread());
}

// Nobody fights there.
TEST_F(PagesByThemselves, OpenNoLaterOverTheChartWhoeverPressesTooSoon) {
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!Now::Map() || !Now::Clear()) Frames(1);
  // Reset only when the chart is there and clear, so that nothing from the way to it counts.
  openedByPress.reset();
  V_Message::ShowMessage("ok", "ok");
  // The tap falls halfway. It neither answers the message nor puts it off, for another 30 frames
  // are enough, whereas at sea a press would have made him wait longer.
  Frames(30);
  Click(UiRect::Of(V_Message::singletone->Btns[0]->Owner())->PixelArea().Center());
  EXPECT_TRUE(InFront::IsUnread());
  Frames(30);
  EXPECT_FALSE(InFront::IsUnread());
  EXPECT_TRUE(V_Message::singletone->IsOpened());
}

// Whoever went on blocking had plundered a prize that he would have kept.
TEST_F(PagesByThemselves, LeaveThePlaceOfTheWeaponsFree) {
  const Object& choices = *Helm().BRcannotRepair->Parent()->Parent();
  // The shapes differ, not only the sizes: 16 to 9, a long one of about 2.17 to 1, and 4 to 3.
  // What keeps clear in one may overlap in another.
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}, Vec2{1024, 768}}) {
    Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    Helm().BoardingResult->SetActive(true);
    // The page has to be laid out for the new size before its area means anything.
    Frames(2);
    for (const char* weapon : {"UI_Land/OnFoot/Weapons/UI_hit", "UI_Land/OnFoot/Weapons/UI_block",
                               "UI_Shoot/PistolAndMark/Shoot"}) {
      const Rect blows = UiRect::Of(*HudPanels::Instance->Owner().Child(weapon))->PixelArea();
      EXPECT_FALSE(UiRect::Of(choices)->PixelArea().Overlaps(blows)) << weapon << " " << size.x;
    }
    Helm().BoardingResult->SetActive(false);
  }
}

TEST_F(Windows, TheFirstStopsTheGameAndTheLastLetsItGoOn) {
  BaseWindow &below = MakeWindow("Below"), &above = MakeWindow("Above");
  Show(below);
  EXPECT_TRUE(IsHeld());
  Show(above);
  EXPECT_TRUE(above.IsOpened() && !below.IsOpened());
  // A question lies over what it is about.
  V_Message::ShowMessage("ok", "ok");
  EXPECT_TRUE(above.IsOpened());

  // Three presses take away one thing each: the message, then the upper window, which brings back
  // the lower one, and then that. The game stays held until the last of them.
  Press(Keys::Escape);
  EXPECT_FALSE(Box().IsOpened());
  Press(Keys::Escape);
  EXPECT_TRUE(below.IsOpened() && !above.IsOpened() && IsHeld());
  Press(Keys::Escape);
  EXPECT_FALSE(below.IsOpened() || GUIWindowsController::IsAnyOpen());
  EXPECT_TRUE(IsFree());
}

TEST_F(Windows, LoweringTheSpyglassBringsBackTheHelpAndClosesNothing) {
  Outfit().ShipControllingHelpData = Object::Create("Help")->Add<HelpContentData>();
  Ref<Object> text = MakePanel("Text");
  // Raising the spyglass puts the help away. Lowering it brings the help back only if nothing else
  // was opened meanwhile; in the second round the text is open, so it stays and the help does not
  // return.
  for (bool isReading : {false, true}) {
    NewControlling::SetZoom(true);
    EXPECT_FALSE(ConfigPanel::CurrentHelpDataMobile);
    if (isReading) Open(text);
    NewControlling::SetZoom(false);
    EXPECT_EQ(text->IsActive(), isReading);
    EXPECT_EQ(static_cast<bool>(ConfigPanel::CurrentHelpDataMobile), !isReading);
  }
}

TEST_F(Windows, TheBackKeyLowersTheSpyglassAndOpensNothing) {
  NewControlling::SetZoom(true);
  Press(Keys::Escape);
  // Escape must be used up by the spyglass. If it went on to the windows, a menu would open by the
  // same press.
  EXPECT_FALSE(NewControlling::zoom || GUIWindowsController::IsAnyOpen());
}

// Whoever works a window must not sail, turn or come nearer behind it. These few leave him some of that on
// purpose.
TEST_F(Windows, HoldBackWhatIsMeantForThem) {
  using enum InFront::Held;
  // Windows are found by the name of their owner. One that is renamed loses its exception and is
  // then expected to hold back all three.
  const std::map<std::string_view, List<InFront::Held>> leave = {
      {"Boosters", {Orders, Camera, Zoom}},  // he sails on beside them
      {"BoardingResult", {Camera, Zoom}},    // he looks at his prize
      {"UI_conf_decor_mobile", {Camera}},    // and all around a ship that he may buy
      {"BackBtn", {Camera, Zoom}},
      {"UI_evnt_revard", {Camera}}};
  for (const InFront& window : World::All<InFront>(Among::All)) {
    // A window that is not listed must hold all three. For Boosters all three are listed, so it
    // must hold none of them, and for BackBtn only Orders is expected.
    auto left = leave.find(window.Owner().Name());
    for (InFront::Held held : {Orders, Camera, Zoom})
      EXPECT_EQ(window.holds.Contains(held), left == leave.end() || !left->second.Contains(held))
          << window.Owner().FullName() << ": " << held;
  }
}

// A thousand openings, closings and presses of back, against a plain list of what has to be open.
TEST_F(Windows, BackClosesTheNewestAndIsThereWhileSomethingIsOpen) {
  List<Ref<Object>> screens;
  for (const char* name : {"Equipment", "Quests", "Shipyard"}) {
    screens.push_back(MakePanel(name));
    screens.back()->Add<InFront>()->covers = {InFront::Sea};
  }
  List<Ref<Object>> panels;
  for (int i = 0; i < 5; ++i) panels.push_back(MakePanel("Panel"));

  Random chance("open windows");
  for (uint64_t seed : {1, 2, 3, 4}) {
    // Seeded anew for each run, so that the step named in a failure can be reached again.
    Random::Seed(seed);
    Ref<Object> screen;
    List<Ref<Object>> open;  // over the screen, the newest last
    for (int step = 0; step < 1000; ++step) {
      // This is a reference into the list, so a panel that is made anew further down takes the
      // place of the one destroyed.
      Ref<Object>& panel = panels[chance.Range(0, panels.Count())];
      auto place = std::ranges::find(open, panel);
      // Range leaves out its upper bound, as the index above needs. So 0 to 3 open a panel, 4
      // changes the screen, 5 to 7 press back, and 8 and 9 close a panel without back, if it is
      // open.
      int action = chance.Range(0, 10);
      if (action < 4) {
        Open(panel);
        // A panel that was open already moves to the end, since it is the newest now. With A, B
        // open, opening A gives B, A.
        if (place != open.end()) open.erase(place);
        open.push_back(panel);
      } else if (action < 5) {
        // Entering a screen closes the panels and the screen before it, so the list is emptied
        // too.
        Outfit().EnterSubWindow();
        open.clear();
        screen = screens[chance.Range(0, screens.Count())];
        screen->SetActive(true);
        // One sees one's ship beside her ornaments.
        if (screen == screens.back()) Outfit().BackBtn->SetActive(false);
      } else if (action < 8) {
        // Back takes the newest panel first and the screen only when no panel is left. With
        // nothing open it changes nothing.
        Outfit().BackBtnMobile->Click();
        if (open.empty())
          screen = nullptr;
        else
          open.pop_back();
      } else if (place != open.end()) {
        // The panel's own affairs close it, or it is gone for good.
        open.erase(place);
        // Its back action is not withdrawn here. A later back has to pass over it and close the
        // newest panel that is still open.
        panel->SetActive(false);
        if (action == 9) {
          World::Destroy(panel);
          panel = MakePanel("Panel");
        }
      }

      // Called by hand, so that the back button follows each step without a whole frame being run.
      Outfit().OnLate();
      SCOPED_TRACE("seed " + std::to_string(seed) + ", step " + std::to_string(step));
      ASSERT_EQ(Outfit().BackBtnMobile->Owner().IsActive(), screen || !open.empty());
      for (const Ref<Object>& each : panels) ASSERT_EQ(each->IsActive(), std::ranges::count(open, each) > 0);
      for (const Ref<Object>& each : screens) ASSERT_EQ(each->IsActive(), each == screen);
    }
    // Panels and screens are used again by the next seed, whose list starts empty, so nothing may
    // stay open.
    Outfit().Call_BACK_All();
    EXPECT_FALSE(Outfit().AnyBackButtonsActive());
  }
}
