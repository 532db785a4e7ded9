/*
 * Works real gallery scenes with the interface cursor, by keys or by the pad, and checks where it
 * lands and what a confirm does there. Open loads a scene and wakes the cursor, Go and Confirm
 * send presses through Use, and Under tells what the cursor lies on. Each step starts where the
 * last one ended, so the strings of ways depend on the scenes' arrangement and on the steps before
 * them.
 */
#include "engine/interface/ui_cursor.h"

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/toggle.h"
#include "engine/scene/scenes.h"
#include "tests/game_test.h"

namespace {

// Keys alone, or the pad alone.
class UiCursorTest : public GameTest, public testing::WithParamInterface<bool> {
 protected:
  static void Open(const char* scene) {
    Scenes::Open(scene);
    Frames(40);
    Use(Keys::Tab, Pad::LeftStick);  // the cursor is hidden until then
  }
  // Needs a cursor that lies on something, as both are dereferenced unchecked.
  static Object& Under() { return *World::First<UiCursor>()->Under(); }

  // The parameter picks the device: true feeds the pad button, false the key. Down and up both
  // arrive before the first of the three frames.
  static void Use(int key, int button) {
    for (bool down : {true, false})
      GetParam() ? InputFeed::PadButton(button, down) : InputFeed::Key(key, down);
    Frames(3);
  }
  static void Confirm() { Use(Keys::Return, Pad::South); }
  static void Back() { Use(Keys::Escape, Pad::Back); }
  // Up, down, left and right, by their first letters.
  static void Go(std::string_view ways) {
    for (char way : ways) {
      if (way == 'u') Use(Keys::Up, Pad::Positive(Pad::CrossY));
      if (way == 'd') Use(Keys::Down, Pad::Negative(Pad::CrossY));
      if (way == 'l') Use(Keys::Left, Pad::Negative(Pad::CrossX));
      if (way == 'r') Use(Keys::Right, Pad::Positive(Pad::CrossX));
    }
  }
  // In the window that holds this and what the frame lies on.
  static Ref<Object> WalkAround(Object& control) {
    // Climbs from the control to the nearest parent that also holds what the cursor lies on. The
    // two must share one, or the climb runs past the top.
    Ref<Object> window = control;
    while (!Under().IsBelow(*window)) window = window->Parent();
    World::First<UiCursor>()->Walk(window, {}, {}, {.letters = true});
    Frames(80);
    return window;
  }
};

}  // namespace

TEST_P(UiCursorTest, ComesBackToWhatAFingerHasOpened) {
  Open("gallery/Controls");
  UiCursor& cursor = *World::First<UiCursor>();
  Ref<Object> low = World::Find("Low"), window = WalkAround(*low);
  // Low must not be under the cursor already, or finding it there at the end would prove nothing.
  ASSERT_NE(&Under(), low.Get());
  Vec2 place = UiRect::Of(*low)->PixelArea().Center();
  // The tap goes in as raw input at the control's middle, and the cursor is not moved by the test.
  // Walking elsewhere and back then has to end on what the finger touched.
  for (Touch::Phase phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
    InputFeed::Finger(0, phase, place);
    Frames(2);
  }
  for (const Ref<Object>& next : {World::Find("Language"), window})
    cursor.Walk(next, {}, {}, {.letters = true});
  EXPECT_EQ(&Under(), low.Get());
}

TEST_P(UiCursorTest, EveryKindOfControlIsWorked) {
  Open("gallery/Controls");
  Go("dd");
  Confirm();
  EXPECT_TRUE(World::Find("Low")->Get<Toggle>()->IsOn());
  Go("dd");
  Confirm();
  EXPECT_FALSE(World::Find("Music")->Get<Toggle>()->IsOn());

  Go("r");
  Dropdown& language = *World::Find("Language")->Get<Dropdown>();
  Confirm();
  Go("d");
  Confirm();
  EXPECT_EQ(language.Value(), 1);
  // Opened once more, moved and left by Back: the value stays at 1, so moving through the open
  // list alone chooses nothing.
  Confirm();
  Go("d");
  Back();
  EXPECT_TRUE(language.Value() == 1 && !language.IsOpen());

  Go("d");
  Confirm();
  InputFeed::Text("Ann");
  Frames(1);
  // The same press that begins typing also ends it. It must be used up by the ending, or the field
  // would start again at once.
  Confirm();
  EXPECT_EQ(Under().Get<InputField>()->Text(), "Ann");
  EXPECT_FALSE(Interface::IsTyping()) << "what ends the text does not begin it again";

  Go("uurr");
  EXPECT_FLOAT_EQ(Under().Get<Slider>()->Value(), 0.75f);
  Go("uurd");
  EXPECT_EQ(Under().Name(), "Volume") << "past what is locked";
}

TEST_P(UiCursorTest, FramesWhatIsFinalOnceHeHasSteppedThereAndAlsoBehindAQuestion) {
  Open("gallery/Controls");
  UiCursor& cursor = *World::First<UiCursor>();
  Ref<Object> low = World::Find("Low"), window = WalkAround(*low);
  low->Get<Toggle>()->isFinal = true;
  // Music lies two steps below Low, so "uu" leads there by the player's own steps, which is what
  // lets a final control be framed.
  cursor.StepOn(World::Find("Music"));
  Go("uu");
  ASSERT_EQ(&Under(), low.Get());
  EXPECT_TRUE(cursor.IsShown());
  // Going to another part and back stands for a question that came up in between; the frame has to
  // be there again without a new step.
  for (const Ref<Object>& next : {World::Find("Language"), window}) {
    cursor.Walk(next, {}, {}, {.letters = true});
    Frames(2);
  }
  EXPECT_TRUE(cursor.IsShown());
  Confirm();
  EXPECT_TRUE(low->Get<Toggle>()->IsOn());
}

TEST_P(UiCursorTest, AListMovesAlongAndIsLeftAtItsSide) {
  Open("gallery/Market");
  Go("r");
  Confirm();
  EXPECT_TRUE(Under().Get<Toggle>()->IsOn());
  Go("dddddd");
  EXPECT_EQ(Under().GetBelow<Label>()->Text(), "Tobacco");
  // Six steps down reach a row further along the list. That it can be tapped shows that the list
  // has moved with the cursor and does not leave the row hidden.
  EXPECT_EQ(Interface::WhyNotTappable(Under()), "");
  Go("r");
  EXPECT_EQ(Under().Name(), "green-button") << "past what would cost dearly";
  Go("l");
  EXPECT_EQ(Under().Name(), "red-button");
  Go("uuuur");
  EXPECT_EQ(Under().Name(), "Close");
}

TEST_P(UiCursorTest, LongTextIsReadToItsEnd) {
  Open("gallery/Market");
  ScrollView& text = *World::First<ScrollView>();
  // Without buttons among the content there is nothing to step on, so the cursor has to lie on the
  // view itself and its steps scroll the text. The frame after this lets the rows go.
  for (const Ref<Button>& row : text.Content()->Owner().GetAllBelow<Button>()) World::Destroy(row);
  Frames(1);
  Go("ddddddd");
  EXPECT_EQ(&Under(), &text.Owner());
  // 0 is the end of the text and 1 its beginning. Once the beginning is reached, a further step up
  // leaves the view for the tab.
  EXPECT_FLOAT_EQ(text.VerticalPosition(), 0);
  Go("uuuu");
  EXPECT_FLOAT_EQ(text.VerticalPosition(), 1);
  EXPECT_TRUE(Under().Get<Toggle>()) << "a tab above it";
}

TEST_P(UiCursorTest, WhoPointsDoesNotSeeItAndTheFirstPressOnlyShowsIt) {
  Open("gallery/Controls");
  const UiCursor& cursor = *World::First<UiCursor>();
  // A press of the mouse hides the cursor. The first confirm brings it back, and the second turns
  // the toggle from on to off.
  for (bool down : {true, false}) InputFeed::MouseButton(0, down);
  Frames(2);
  EXPECT_FALSE(cursor.IsShown());
  Confirm();
  EXPECT_TRUE(cursor.IsShown() && Under().Get<Toggle>()->IsOn());
  Confirm();
  EXPECT_FALSE(Under().Get<Toggle>()->IsOn());
}

// Bool gives false and true, so each test runs once by keys and once by the pad.
INSTANTIATE_TEST_SUITE_P(ByKeysAndByPad, UiCursorTest, testing::Bool());
