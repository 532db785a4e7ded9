/*
 * Opens, uses and closes the game's windows with a mouse, a finger, the keys and a pad in turn.
 * The tests speak to an abstract hand, which hides how a control is reached: a pointing hand taps
 * the pixel where the control can be hit, a walking hand moves the cursor step by step until it
 * stands there. A table of cases says how a window is opened, what is done in it and how to tell
 * that it worked. State is put back before each case, because all hands share one running game.
 */
#include <algorithm>
#include <set>

#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/interface/ui_rect.h"
#include "game/core/v_core.h"
#include "game/outfit/config_panel.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/menu/rate_me_dialog.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"

namespace {

// The player has nothing but a mouse, a finger, the keys or a pad.
class Hand {
 public:
  virtual ~Hand() = default;
  virtual void Use(Object& control) = 0;
  // The same for the button of a field that is being filled in.
  virtual void Submit(Object& button) = 0;
  // Undoes one thing, as this hand does it: by the cross, or by a key.
  virtual void GoBack() = 0;
  virtual void CallPauseMenu() = 0;
};

// For the hands, which stand outside the fixture and cannot call its own `Frames`.
void Frames(int count) {
  while (count-- > 0) Engine::RunFrame(1 / 60.0);
}

class PointingHand : public Hand {
 public:
  explicit PointingHand(void (*touch)(Vec2 pixel, bool down)) : touch(touch) {}

  // Asks the interface for a pixel at which the control can really be hit, and reports the
  // obstacle if there is none. Press and release get two frames apiece, so that they do not fall
  // into the same frame.
  void Use(Object& control) override {
    TapPlace place = Interface::FindTap(control);
    EXPECT_TRUE(place) << place.obstacle;
    for (bool down : {true, false}) {
      touch(place.pixel, down);
      Frames(2);
    }
  }
  void Submit(Object& button) override { Use(button); }
  // Needs an open window, since the top one is dereferenced. It taps the first button named
  // "Close" below that window; a window without one is taken for a message, which has its own
  // cross.
  void GoBack() override {
    Object& window = *GUIWindowsController::Top();
    for (const Ref<Button>& button : window.GetAllBelow<Button>())
      if (button->Owner().Name() == "Close") return Use(button->Owner());
    Use(*V_Message::singletone->Cross);
  }
  void CallPauseMenu() override { Use(*World::Find("PauseBt")); }

 private:
  void (*touch)(Vec2 pixel, bool down);
};

// Walks to a control as one who sees only the frame of the cursor.
class WalkingHand : public Hand {
 public:
  struct Presses {
    std::function<void()> left, right, up, down, use, submit, goBack;
  };
  explicit WalkingHand(Presses presses) : presses(std::move(presses)) {}

  // Steps until the cursor stands on the control or no untried step is left. What was tried counts
  // for one walk only, so the memory is cleared first; otherwise a second visit could find its
  // ways already used up.
  void Use(Object& control) override {
    Frames(30);  // a window is deaf at first
    const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
    tried.clear();
    while (cursor.Under() != &control && Approach(control)) continue;
    EXPECT_EQ(cursor.Under(), &control) << control.Name();
    presses.use();
  }
  void Submit(Object&) override { presses.submit(); }
  void GoBack() override { presses.goBack(); }
  // The same key serves both: with no window open it calls the pause menu instead of going back.
  void CallPauseMenu() override { presses.goBack(); }

 private:
  static Vec2 PlaceOf(const Object& control) { return UiRect::Of(control)->PixelArea().Center(); }

  // By the way that promises most, of those that were not tried from here. False when there is none.
  bool Approach(const Object& control) {
    Ref<Object> here = V_input::singletone->Gamepad_Cursor->Under();
    // With nothing under the cursor there is no distance to measure, so the walk begins with a
    // step to the right.
    Vec2 way = here ? PlaceOf(control) - PlaceOf(*here) : Vec2{1, 0};
    std::vector<std::pair<float, const std::function<void()>*>> steps = {
        {way.x, &presses.right}, {-way.x, &presses.left}, {way.y, &presses.up}, {-way.y, &presses.down}};
    // A step promises the distance that it covers in its direction. For a control 300 pixels to
    // the right and 100 above, the promises are right 300, up 100, down -100 and left -300, and
    // they are tried in that order.
    std::ranges::sort(steps, std::greater());
    // `emplace` succeeds only for a pair of place and step that is new. No place is therefore left
    // more than four times, once in each direction, and the walk cannot circle for ever.
    for (auto [promise, step] : steps)
      if (tried.emplace(here.Get(), step).second) return (*step)(), true;
    return false;
  }

  std::set<std::pair<const Object*, const std::function<void()>*>> tried;
  Presses presses;
};

class EveryHand : public HelmTest {
 protected:
  EveryHand() {
    // Long enough at play to be asked for a rating.
    V_Core::Pause = true;
    // A single frame of 301 seconds, passed under pause; the pause is lifted again because the
    // tests begin at play.
    Frames(1, 301);
    V_Core::Pause = false;
    Profile().analitics.mainGameplayTime = 1201;
  }

  static std::function<void()> Key(int key) {
    return [key] { Press(key); };
  }
  // Pushes the axis and lets it return to zero, so that the next call is a new press and not the
  // old one held on. The lambda copies its arguments, as it outlives this call.
  static std::function<void()> Cross(int axis, float way) {
    return [=] {
      InputFeed::PadAxis(axis, way);
      Frames(2);
      InputFeed::PadAxis(axis, 0);
      Frames(2);
    };
  }

  PointingHand mouse{[](Vec2 pixel, bool down) { Mouse(pixel, down); }};
  PointingHand finger{[](Vec2 pixel, bool down) {
    InputFeed::Finger(3, down ? Touch::Phase::Began : Touch::Phase::Ended, pixel);
  }};
  WalkingHand keys{{.left = Key(Keys::Left),
                    .right = Key(Keys::Right),
                    .up = Key(Keys::Up),
                    .down = Key(Keys::Down),
                    .use = Key(Keys::Return),
                    .submit = Key(Keys::Return),
                    .goBack = Key(Keys::Escape)}};
  WalkingHand pad{{.left = Cross(Pad::CrossX, -1),
                   .right = Cross(Pad::CrossX, 1),
                   .up = Cross(Pad::CrossY, 1),
                   .down = Cross(Pad::CrossY, -1),
                   .use = [] { PressOnPad(Pad::South); },
                   .submit = [] { PressOnPad(Pad::Start); },
                   .goBack = [] { PressOnPad(Pad::Back); }}};
  const std::pair<const char*, Hand*> hands[4] = {
      {"mouse", &mouse}, {"finger", &finger}, {"keys", &keys}, {"pad", &pad}};
  // One digit for each answer given to a message, in the order of the presses.
  std::string answers;
};

}  // namespace

TEST_F(EveryHand, OpensUsesAndClosesEachWindow) {
  auto named = [](std::string_view name) -> Object& { return *World::Find(name); };
  // The button is looked up when the case runs, after the pause menu has been called, and not when
  // the table is built.
  auto inMenu = [&](const char* button) {
    return [=](Hand& hand) {
      hand.CallPauseMenu();
      hand.Use(named(button));
    };
  };
  // The number of buttons picks the kind of message. Every button writes a digit of its own, so
  // "2" proves that the second was pressed, once, and no other.
  auto message = [this](int buttons) {
    return [this, buttons](Hand&) {
      auto answer = [this](char letter) { return V_delegate{Helm(), [this, letter] { answers += letter; }}; };
      switch (buttons) {
        case 0:
          return V_Message::ShowMessage("ok");
        case 1:
          return (void)V_Message::ShowMessageWithOkButton("ok", "ok", answer('1'));
        case 2:
          return (void)V_Message::ShowMessage("ok", "yes", "no", answer('1'), answer('2'));
        default:
          V_Message::ShowMessage("ok", "yes", "no", "close", answer('1'), answer('2'), answer('3'));
      }
    };
  };
  // Buttons are counted from zero but answer from one: `press(1)` leads to "2".
  auto press = [&](int button) {
    return [=](Hand& hand) { hand.Use(V_Message::singletone->Btns[button]->Owner()); };
  };
  auto nothing = [](Hand&) {};

  const struct {
    const char* window;
    std::function<void(Hand&)> open, use;
    std::function<bool()> isUsed;
  } cases[] = {
      {"settings", [](Hand& hand) { hand.CallPauseMenu(); },
       [&](Hand& hand) { hand.Use(named("autoshoot")); }, [] { return Settings().autoshoot; }},
      {"credits", inMenu("Credits"), nothing, [] { return true; }},
      {"name", inMenu("Captain"),
       [&](Hand& hand) {
         InputFeed::Text("Alma");
         Frames(1);
         hand.Submit(named("Confirm"));
       },
       [] { return Profile().playerName == "Alma"; }},
      {"help", inMenu("Help"), nothing, [] { return true; }},
      {"rating", [](Hand&) { World::First<RateMeDialog>()->Show("battle"); },
       [&](Hand& hand) {
         hand.Use(named("starToggles_1"));
         hand.Use(named("buttonRateMe"));
       },
       [] { return Profile().purchases.rateMeBtnClickCount == 1; }},
      {"message without a button", message(0), nothing, [] { return true; }},
      {"notice", message(1), press(0), [this] { return answers == "1"; }},
      {"question", message(2), press(1), [this] { return answers == "2"; }},
      {"choice", message(3), press(2), [this] { return answers == "3"; }},
  };
  for (const auto& [handName, hand] : hands)
    for (const auto& each : cases) {
      SCOPED_TRACE(std::string(each.window) + " by " + handName);
      // Without this the finger would find autoshoot on and the name "Alma" left by the mouse, and
      // its cases would pass even if it did nothing. The clicks on the rating button would add up
      // as well.
      Settings().autoshoot = false;
      Profile().playerName = SaveDataProfile::Nameless;
      Profile().purchases = {};
      answers.clear();

      each.open(*hand);
      Frames(2);
      EXPECT_TRUE(GUIWindowsController::IsAnyOpen());
      each.use(*hand);
      EXPECT_TRUE(each.isUsed());
      // Whatever still lies over the sea.
      for (int i = 0; i < 4 && GUIWindowsController::IsAnyOpen(); ++i) {
        // The pause menu is left by its own button, other windows by the hand's way back. Closing
        // one window may uncover another, hence the loop; its limit of four turns a window that
        // will not close into a failure instead of a hang.
        bool isPauseMenu = GUIWindowsController::Top() == Settings_mobile::singletone->windowBody;
        isPauseMenu ? hand->Use(named("BackToGame")) : hand->GoBack();
        Frames(2);
      }
      EXPECT_FALSE(GUIWindowsController::IsAnyOpen() || V_Core::Pause);
    }
}

TEST_F(EveryHand, GoesOnFromATipWithItsNextPress) {
  for (const auto& [handName, hand] : hands) {
    SCOPED_TRACE(handName);
    ConfigPanel::Singleton->Call_TeamWindow();
    Frames(2);
    hand->Use(*World::Find("decksStats_0")->Child("Leaders/officerSlots_2"));
    Frames(30);
    EXPECT_TRUE(UITooltip::IsShown());
    // The press meant for the man must do two things at once: put the tip away and still reach
    // him, which `ManTold` proves.
    hand->Use(*World::Find("teamParu_0")->Child("Man"));
    Frames(2);
    EXPECT_FALSE(UITooltip::IsShown());
    EXPECT_TRUE(World::Find("ManTold"));
    for (int i = 0; i < 2; ++i) ConfigPanel::Singleton->Call_BACK();
    Frames(2);
  }
}
