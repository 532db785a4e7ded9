/*
 * Checks how message boxes stack, which input answers or closes them, and whether their text fits.
 * There is one box on the screen: a newer message covers the older one, which returns with its own
 * text and actions when the newer is gone. The tests hand in actions that append a name to a
 * shared string, so its content shows which actions ran, how often and in what order. Messages are
 * raised through static calls, and the box is then worked by taps, keys and frames.
 */
#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/scenes.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/help_content.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"
#include "tests/opened_by_press.h"

namespace {

class Messages : public HelmTest {
 protected:
  static constexpr Vec2 Beside{5, 5};

  static V_Message& Box() { return *V_Message::singletone; }
  // An empty result means that the box is closed, so one comparison checks both the text and that
  // it is shown.
  static std::string Text() { return Box().IsOpened() ? Box().MessageText->Text() : ""; }
  static void Tap(const Object& object) { Click(Interface::FindTap(object).pixel); }
  static void TapButton(int button) { Tap(Box().Btns[button]->Owner()); }
  // Asks for activity in the whole hierarchy, so a button hidden by its parent is not counted.
  static int ButtonsSeen() {
    return static_cast<int>(std::ranges::count_if(
        Box().Btns, [](const Ref<Button>& button) { return button->Owner().IsActiveInHierarchy(); }));
  }

  // Writes down that it was called.
  V_delegate Note(const std::string& name) {
    // The action belongs to the box, but writes into the fixture through its captured pointer; the
    // name is captured as a copy because the argument may be gone when the button is pressed.
    return {Box(), [this, name] { answers += name; }};
  }

  std::string answers;
};

}  // namespace

TEST_F(Messages, EachIsAnsweredOnceWithItsOwnTextAndActions) {
  V_Message::ShowMessage("First", "yes", "no", Note("A"), Note("a"));
  V_Message::ShowMessage("Second", "yes", "no", Note("B"), Note("b"));
  V_Message::ShowMessage("Third", "ok", Note("C"));
  // The last message lies on top and they are answered backwards: a click beside gives C, the
  // second button of the next one b, the first button of the last A, hence "CbA".
  EXPECT_EQ(Text(), "Third");
  Click(Beside);
  EXPECT_EQ(Text(), "Second");
  TapButton(1);
  EXPECT_EQ(Text(), "First");
  TapButton(0);
  EXPECT_EQ(answers, "CbA");
  EXPECT_FALSE(Box().IsOpened() || V_Core::Pause);
}

TEST_F(Messages, AButtonThatCannotBePressedYetLooksSo) {
  openedByPress.reset();
  V_Message::ShowStory("First", "Second");
  EXPECT_FALSE(Box().Btns[0]->IsInteractable());
  // The button is locked when the story appears and must be free after 62 frames, or the tap below
  // would do nothing.
  Frames(62);
  EXPECT_TRUE(Box().Btns[0]->IsInteractable());
  TapButton(0);
  EXPECT_FALSE(Box().IsOpened());
}

TEST_F(Messages, ANoticeIsNotShownTwice) {
  V_Message::ShowMessage("no_gold", "ok");
  V_Message::ShowMessage("First", "yes", "no");
  // The same notice already waits under "First", so this call neither comes on top nor adds a
  // copy. After "First" is answered, a single tap on the cross leaves nothing open.
  V_Message::ShowMessage("no_gold", "ok");
  EXPECT_EQ(Text(), "First");
  TapButton(0);
  Tap(*Box().Cross);
  EXPECT_FALSE(Box().IsOpened());
}

TEST_F(Messages, ReturnClosesANoticeAtOnceAlsoAfterTheMouse) {
  V_Message::ShowMessage("Text");
  Frames(30);
  // A click inside the window must not close it; the assertion stops here otherwise, as the key
  // would then prove nothing.
  Click(Interface::FindTap(*World::Find("Window")).pixel);
  ASSERT_TRUE(Box().IsOpened());
  Press(Keys::Return);
  EXPECT_FALSE(Box().IsOpened());
}

// It is shown from the beginning to whoever has keys: beside his mouse, or to use them now and then.
TEST_F(Messages, ReturnOnlyChoosesAnAnswerThatIsFramed) {
  const Ref<UiCursor>& cursor = V_input::singletone->Gamepad_Cursor;
  // The order matters, because the cursor's state is carried over. After a finger the frame is
  // hidden in the first round; Return brings it back, and it is still there when the second round
  // begins.
  const struct { bool byFinger, isShown; } hands[] = {{true, false}, {true, true}, {false, true}};
  for (auto [byFinger, isShown] : hands) {
    SCOPED_TRACE(isShown);
    answers.clear();
    V_Message::ShowMessage("Text", "yes", "no", Note("1"), Note("2"));
    Frames(30);
    const Vec2 beside = Interface::FindTap(*World::Find("Window")).pixel;
    if (byFinger) {
      InputFeed::Finger(0, Touch::Phase::Began, beside);
      InputFeed::Finger(0, Touch::Phase::Ended, beside);
    } else {
      Click(beside);
    }
    Frames(2);
    EXPECT_EQ(cursor->IsShown(), isShown);
    // While no answer is framed, Return only shows the frame and the box stays; the next Return
    // chooses the first answer.
    if (!isShown) Press(Keys::Return);
    EXPECT_TRUE(Box().IsOpened() && cursor->IsShown());
    Press(Keys::Return);
    EXPECT_EQ(answers, "1");
  }
}

TEST_F(Messages, OnlyANoticeIsClosedByATapBesideIt) {
  // Here byTap is what a tap beside the box leads to: "-" if it stays open, otherwise the answers
  // written down, which are empty for a text without an action.
  const struct {
    const char* what;
    std::function<void()> show;
    int buttons;
    const char* byTap;
    bool closesByKey;
  } cases[] = {
      {"text alone", [] { V_Message::ShowMessage("Text"); }, 0, "", true},
      {"one button", [this] { V_Message::ShowMessage("Text", "ok", Note("1")); }, 0, "1", true},
      {"kept button", [this] { V_Message::ShowMessageWithOkButton("Text", "ok", Note("1")); }, 1, "1", true},
      {"two", [this] { V_Message::ShowMessage("Text", "yes", "no", Note("1")); }, 2, "-", true},
      {"three", [this] { V_Message::ShowMessage("Text", "yes", "no", "ok", Note("1")); }, 3, "-", true},
      {"choice", [this] { V_Message::ShowMessageChoice("Text", "yes", "no", Note("1"), {}); }, 2, "-", false},
      {"no choice", [] { V_Message::ShowMessageChoice("Text", "yes", "no", {}, {}); }, 2, "-", true},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    answers.clear();
    one.show();
    EXPECT_EQ(ButtonsSeen(), one.buttons);
    Click(Beside);
    // The mark "-" stands in for the answers while the box is open, so staying open and closing
    // without an answer are told apart.
    EXPECT_EQ(Box().IsOpened() ? "-" : answers, one.byTap);
    // A notice that the tap has closed is raised again, so that Escape always meets an open box.
    if (!Box().IsOpened()) one.show();
    answers.clear();
    Press(Keys::Escape);
    // Escape is refused only by the choice that carries an action; the same choice with two empty
    // actions lets itself be closed.
    EXPECT_EQ(Box().IsOpened(), !one.closesByKey);
    Box().Close();
    // Neither Escape nor Close may run an action, not even that of a notice, which a tap beside
    // does run.
    EXPECT_EQ(answers, "");
  }
}

TEST_F(Messages, WhatHasNoActionCannotBeChosen) {
  V_Message::ShowMessageChoice("Text", "yes", "no", "ok", Note("1"), {}, Note("3"));
  // The second answer was given an empty action, so no place to tap is found for it, while the
  // third still works.
  EXPECT_FALSE(Interface::FindTap(Box().Btns[1]->Owner()));
  TapButton(2);
  EXPECT_EQ(answers, "3");
  // This form takes one action for all buttons and passes it the button's index: the second button
  // adds 1 to the 3 from before, hence "31".
  V_Message::ShowMessage("Text", "yes", "no", Box(), [this](int button) { answers += ToText(button); });
  TapButton(1);
  EXPECT_EQ(answers, "31");
}

TEST_F(Messages, WhatTheyBringGoesWithThem) {
  Ref<Object> content = Object::Create("Content");
  // The box takes the object over: it is switched off while another message covers its own,
  // switched on when that one closes, and destroyed with its message, after which the reference is
  // empty.
  V_Message::ShowMessage("First", content);
  V_Message::ShowHelpMessage(*ConfigPanel::Singleton->ShipControllingHelpData);
  EXPECT_FALSE(content->IsActive());
  Press(Keys::Escape);
  EXPECT_TRUE(content->IsActive());
  Press(Keys::Escape);
  EXPECT_FALSE(content);
}

// From one word to a page, whatever the language and the screen.
TEST_F(Messages, FitTheirText) {
  const std::function<void()> shows[] = {
      [] { V_Message::ShowMessage("ok", "ok"); }, [] { V_Message::ShowMessage("HintMorale2", "yes", "no"); },
      [] {
        // The plus turns each lambda, which captures nothing, into a plain function pointer.
        V_Message::ShowMessageChoice(
            "HP_desc", "yes", "no", "close", +[] {}, +[] {}, +[] {});
      },
      [] { V_Message::ShowHelpMessage(*ConfigPanel::Singleton->ShipControllingHelpData); }};
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}})
    for (int language = 0; language < LanguageCount; ++language)
      for (const auto& show : shows) {
        // Screen and language are set before the message is raised, so its layout is made for them
        // from the start.
        Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        V_Localization::SetLang(static_cast<GameLanguage>(language));
        show();
        // Two frames let the layout settle before anything is measured.
        Frames(2);
        Rect window = UiRect::Of(*World::Find("Window"))->PixelArea();
        EXPECT_TRUE(window.min.y > 0 && window.Max().y < size.y) << language;
        for (Label& label : World::All<Label>()) {
          // Labels elsewhere in the scene are not the box's concern and are left out.
          if (!label.Owner().IsBelow(*Box().windowBody)) continue;
          // A text may exceed its rectangle by one unit, which allows for rounding.
          EXPECT_LE(label.Block().size.y, label.Rectangle().Height() + 1) << label.Text();
          EXPECT_LE(label.Block().size.x, label.Rectangle().Width() + 1) << label.Text();
        }
        Box().Close();
      }
}
