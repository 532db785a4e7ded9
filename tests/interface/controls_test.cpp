/*
 * Works buttons, toggles, sliders, lists and text fields as a player would, and checks what they
 * report and where they end up. Each test builds its controls from bare objects, links their parts
 * by name, then sends touches, keys or wheel turns and lets frames run. Several controls write
 * their changes into heard, so that one string shows which were reported and in which order, and
 * that silent ones were not.
 */
#include "engine/input/keys.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/input_field.h"
#include "engine/interface/interface.h"
#include "engine/interface/layout.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/toggle.h"
#include "engine/scene/world.h"
#include "tests/interface/interface_test.h"

namespace {

class ControlsTest : public InterfaceTest {
 protected:
  Ref<Label> MakeLabel(const char* name, Vec2 size, Ref<Object> parent) {
    Ref<Object> object = Object::Create(name, parent);
    object->Add<UiRect>()->SetSizeDelta(size);
    return object->Add<Label>();
  }

  std::string heard;
};

}  // namespace

TEST_F(ControlsTest, OfAGroupOneToggleIsOn) {
  Ref<ToggleGroup> group = Make("group", {500, 250})->Add<ToggleGroup>();
  Ref<Toggle> toggles[3];
  for (int i = 0; i < 3; ++i) {
    toggles[i] = Make("toggle", {static_cast<float>(i) * 100, 0})->Add<Toggle>();
    Link(*toggles[i], "mark", Make("mark", {0, 200}));
    toggles[i]->SetGroup(group);
    // A change is written as the index and a sign, so "0-1+" says that the first toggle went off
    // before the second came on.
    toggles[i]->changed.Add(group, [this, i](bool on) { heard += ToText(i) + (on ? "+" : "-"); });
  }
  toggles[0]->SetOnSilently(true);
  Tap({100, 0});
  EXPECT_EQ(heard, "0-1+");
  // The canvas holds its children in the order of making: the group is 0, the first toggle 1 and
  // its mark 2.
  EXPECT_FALSE(canvas->Child(2)->IsActive()) << "the first one's mark";
  toggles[2]->SetOn(true);
  toggles[2]->SetOn(true);
  EXPECT_EQ(heard, "0-1+1-2+") << "code is heard as well, when something changes";
  Tap({200, 0});
  EXPECT_TRUE(toggles[2]->IsOn()) << "the last one stays on";
  group->allowNone = true;
  Tap({200, 0});
  EXPECT_FALSE(group->IsAnyOn());
  EXPECT_EQ(heard, "0-1+1-2+2-");
}

TEST_F(ControlsTest, ASliderFollowsTheFingerAndCode) {
  Ref<Object> line = Make("line", {0, 0}, {200, 20}), bar = Make("bar", {}, {200, 20}, line);
  Ref<Slider> slider = line->Add<Slider>();
  Link(*slider, "fill", bar);
  slider->SetRange(0, 10);
  slider->changed.Add(line, [this](float value) { heard += ToText(value) + " "; });
  Set(*slider, "whole", "true");
  // The line runs from -100 to 100, so -60 is (-60 + 100) / 200 = 0.2 of the way, or 2 of 10. The
  // height of the finger does not matter. At 3 the value 5.15 is rounded to 5 again and not
  // reported, and 500 is held to the end, 10.
  Touch(Touch::Phase::Began, {-60, 0});
  Touch(Touch::Phase::Moved, {0, 300});
  Touch(Touch::Phase::Moved, {3, 0});
  Touch(Touch::Phase::Ended, {500, 0});
  EXPECT_EQ(heard, "2 5 10 ");
  EXPECT_EQ(bar->Get<Image>()->fill, 1);
  slider->SetValue(-5);
  slider->SetValueSilently(4);
  // The silent 4 no longer fits the new range; it is brought down to 3, and that is reported.
  slider->SetRange(0, 3);
  EXPECT_EQ(heard, "2 5 10 0 3 ");
  slider->interactable = false;
  Tap({-100, 0});
  EXPECT_EQ(slider->Value(), 3);
  Set(*slider, "growth", "left");
  slider->interactable = true;
  // Growing to the left, the slider has its highest value at the left end: -99 gives 0.995 * 3,
  // rounded to 3, and 99 gives 0.015, rounded to 0.
  Tap({-99, 0});
  EXPECT_EQ(slider->Value(), 3);
  Tap({99, 0});
  EXPECT_EQ(slider->Value(), 0);
}

TEST_F(ControlsTest, AButtonThatRepeatsGoesOnUntilItIsLetGo) {
  int clicks = 0;
  Ref<Button> button = Make("button")->Add<Button>();
  button->clicked.Add(canvas, [&clicks] { ++clicks; });
  // Counts the clicks of a single press held for that many seconds; with 0 it is a short tap,
  // which still has to count once.
  auto press = [&](int seconds) {
    clicks = 0;
    Touch(Touch::Phase::Began, {});
    Frames(60 * seconds);
    Touch(Touch::Phase::Ended, {});
    return clicks;
  };
  EXPECT_EQ(press(1), 1);
  Set(*button, "repeats", "true");
  EXPECT_NEAR(press(1), 3, 1) << "slowly at first";
  EXPECT_GT(press(5), 50);
  Tap({});
  EXPECT_EQ(press(0), 1);
}

TEST_F(ControlsTest, WhoeverHoldsAButtonThatRepeatsMayTremble) {
  Ref<Object> window = Make("window", {}, {200, 100}), list = Make("list", {}, {200, 400}, window);
  Link(*window->Add<ScrollView>(), "content", list);
  int clicks = 0;
  Ref<Button> button = list->Add<Button>();
  Set(*button, "repeats", "true");
  button->clicked.Add(canvas, [&clicks] { ++clicks; });

  // Moving before the first repeat makes the touch a drag of the list, which takes it away from
  // the button.
  Touch(Touch::Phase::Began, {});
  Touch(Touch::Phase::Moved, {0, 30});
  Frames(60);
  Touch(Touch::Phase::Ended, {0, 30});
  EXPECT_EQ(clicks, 0) << "this one scrolls";
  Touch(Touch::Phase::Began, {});
  // After half a second the repeats have begun, and the same movement no longer turns into
  // scrolling.
  Frames(30);
  Touch(Touch::Phase::Moved, {0, 30});
  Frames(30);
  EXPECT_GT(clicks, 2) << "and this one goes on";
}

TEST_F(ControlsTest, AListScrollsByFingerWheelBarAndCode) {
  Ref<Object> window = Make("window", {}, {200, 100}), list = Make("list", {}, {200, 400}, window);
  Ref<Object> line = Make("line", {200, 0}, {20, 100}), handle = Make("handle", {}, {20, 0}, line);
  Ref<Slider> bar = line->Add<Slider>();
  Set(*bar, "growth", "up");
  Link(*bar, "handle", handle);
  Ref<ScrollView> view = window->Add<ScrollView>();
  // The view is off while its parts are linked, so it is switched on with both in place.
  view->SetEnabled(false);
  Link(*view, "content", list);
  Link(*view, "verticalBar", line);
  view->SetEnabled(true);
  UiRect& rect = *UiRect::Of(*list);

  // Position 1 is the top of the list and 0 its end, so the list's upper edge meets the window's
  // at 50.
  view->SetVerticalPosition(1);
  EXPECT_EQ(rect.WorldArea().Max().y, 50);
  Frames();
  // The window shows 100 of 400, so the handle takes a quarter of the bar's 100, from 25 up to 50.
  EXPECT_EQ(UiRect::Of(*handle)->WorldArea(), (Rect{{190, 25}, {20, 25}}));

  Touch(Touch::Phase::Began, {});
  // The first move starts the scrolling and the second carries it on: the edge goes from 50 to 80,
  // by the 30 between the moves and not by the whole 60.
  Touch(Touch::Phase::Moved, {0, 30});
  Touch(Touch::Phase::Moved, {0, 60});
  EXPECT_EQ(rect.WorldArea().Max().y, 80) << "from where it started to scroll";
  // Resting for thirty moves uses up the finger's speed, so the list does not glide on when let
  // go. It can scroll by 400 - 100 = 300, and 30 of these leave it at 0.9.
  for (int i = 0; i < 30; ++i) Touch(Touch::Phase::Moved, {0, 60});
  Touch(Touch::Phase::Ended, {0, 60});
  Frames(30);
  EXPECT_NEAR(view->VerticalPosition(), 0.9f, 0.01f) << "it rested before it was let go";

  // The wheel acts on what lies under the pointer, so the pointer is brought over the window
  // first. One notch takes 0.2 off the position, or 60 of the 300.
  InputFeed::MouseMoved({575, 300}, {1, 0});
  InputFeed::Wheel(-1);
  Frames();
  EXPECT_NEAR(view->VerticalPosition(), 0.7f, 0.01f);
  // The bar reaches from -50 to 50 and grows upwards, so a touch at -49 leads almost to the end of
  // the list.
  Touch(Touch::Phase::Began, {200, -49});
  Touch(Touch::Phase::Ended, {200, -49});
  EXPECT_NEAR(view->VerticalPosition(), 0, 0.01f);

  Touch(Touch::Phase::Began, {});
  Touch(Touch::Phase::Moved, {0, 20});
  Touch(Touch::Phase::Moved, {0, 80});
  EXPECT_LT(view->VerticalPosition(), -0.05f) << "it gives way beyond its end";
  Touch(Touch::Phase::Ended, {0, 80});
  Frames(60);
  EXPECT_NEAR(view->VerticalPosition(), 0, 1e-3f) << "and comes back";

  // At a height of 80 the list fits into the window's 100: there is nothing to scroll, and the bar
  // is put away.
  rect.SetSize(1, 80);
  Frames(60);
  EXPECT_FALSE(line->IsActive());
  Touch(Touch::Phase::Began, {});
  Touch(Touch::Phase::Moved, {0, 60});
  EXPECT_NEAR(rect.WorldArea().Center().y, 0, 0.1f) << "what fits stays";
}

TEST_F(ControlsTest, AFlickGoesOnAndSlowsDown) {
  Ref<Object> window = Make("window", {}, {200, 100}), list = Make("list", {}, {200, 4000}, window);
  Ref<ScrollView> view = window->Add<ScrollView>();
  Link(*view, "content", list);
  view->SetVerticalPosition(1);
  // Eight frames at 10 units each give the finger a steady speed to let go with.
  for (int i = 0; i < 8; ++i)
    Touch(i == 0 ? Touch::Phase::Began : Touch::Phase::Moved, {0, static_cast<float>(i) * 10});
  Time::SetScale(0);
  Touch(Touch::Phase::Ended, {0, 80});
  float let = UiRect::Of(*list)->AnchoredPosition().y;
  Frames(30);
  float first = UiRect::Of(*list)->AnchoredPosition().y - let;
  Frames(30);
  float second = UiRect::Of(*list)->AnchoredPosition().y - let - first;
  EXPECT_GT(first, 50) << "also while the game is paused";
  EXPECT_GT(second, 5);
  EXPECT_LT(second, first / 2);
  // The list is still moving here, so a tap that failed to stop it would show as a distance of
  // more than 1.
  const float gliding = UiRect::Of(*list)->AnchoredPosition().y;
  Tap({});
  Frames(30);
  EXPECT_NEAR(UiRect::Of(*list)->AnchoredPosition().y, gliding, 1) << "a finger stops it";
}

TEST_F(ControlsTest, AListOfTextsOpensOverEverythingAndClosesByATapBesideIt) {
  Ref<Object> object = Make("choice", {}, {200, 40}), list = Make("list", {0, -100}, {200, 120}, object);
  Ref<Object> row = Make("row", {}, {200, 40}, list);
  list->Add<VerticalGroup>();
  row->Add<Toggle>();
  MakeLabel("text", {200, 40}, row);
  Ref<Label> caption = MakeLabel("caption", {200, 40}, object);
  // The row is a pattern that stays hidden; the dropdown fills copies of it with the options.
  row->SetActive(false);
  list->SetActive(false);
  Ref<Dropdown> choice = object->Add<Dropdown>();
  Link(*choice, "caption", caption->Owner());
  Link(*choice, "list", list);
  Link(*choice, "row", row);
  choice->SetOptions({"easy", "usual", "hard"});
  choice->changed.Add(object, [this](int value) { heard += ToText(value); });
  // The window would take the taps from a choice that lies behind it, so the choice is moved in
  // front by its sibling index. The cover is made last and lies over the place where the list
  // opens.
  Make("window", {}, {1000, 580})->Get<Image>()->takesHits = true;
  object->SetSiblingIndex(9);
  Make("cover", {0, -100}, {200, 120});

  EXPECT_EQ(caption->Text(), "easy");
  Tap({});
  ASSERT_TRUE(choice->IsOpen());
  // The hidden pattern is child 0 and the three options follow it; once the list is closed, the
  // pattern alone is left.
  ASSERT_EQ(list->ChildCount(), 4);
  EXPECT_EQ(list->Child(3)->GetBelow<Label>()->Text(), "hard");
  EXPECT_EQ(Interface::ObjectAt({575, 140}), list->Child(3)) << "in front of what covers its place";
  // The list ends at -160 and its rows are 40 high, so -135 falls into the last one.
  Tap({0, -160 + 25});
  EXPECT_FALSE(choice->IsOpen());
  EXPECT_EQ(heard, "2");
  EXPECT_EQ(caption->Text(), "hard");
  EXPECT_EQ(list->ChildCount(), 1);

  Tap({});
  Tap({400, 0});
  EXPECT_FALSE(choice->IsOpen());
  // The 1 is heard and the silent 0 is not; 7 is brought down to the last option, 2. With the
  // tap's 2 before them this makes "212".
  choice->SetValue(1);
  choice->SetValueSilently(0);
  choice->SetValue(7);
  EXPECT_EQ(heard, "212");

  UiRect &place = *UiRect::Of(*object), &shown = *UiRect::Of(*list);
  // From here the list would reach from -430 to -310, below the screen's edge at -300, so it has
  // to be moved up.
  place.SetAnchoredPosition({0, -270});
  Tap({0, -270});
  EXPECT_GE(shown.WorldArea().min.y, -300) << "all of it is on the screen";
  Tap({400, 0});
  place.SetAnchoredPosition({0, 0});
  EXPECT_EQ(shown.WorldArea().min.y, -160) << "where it was";
}

TEST_F(ControlsTest, AFieldTakesLettersUntilReturn) {
  Ref<Object> object = Make("name", {}, {300, 40});
  Ref<InputField> field = object->Add<InputField>();
  Ref<Label> label = MakeLabel("text", {300, 40}, object);
  Link(*field, "label", label->Owner());
  Link(*field, "placeholder", Make("hint", {}, {300, 40}, object));
  Ref<Object> mark = Make("mark", {}, {2, 30}, label->Owner());
  Link(*field, "caretMark", mark);
  field->limit = 6;
  field->changed.Add(object, [this](const std::string& text) { heard += text + " "; });
  field->submitted.Add(object, [this](const std::string& text) { heard += "!" + text; });
  InputFeed::Text("x");
  Frames();
  EXPECT_EQ(field->Text(), "") << "nobody listens yet";

  Tap({});
  EXPECT_TRUE(Interface::IsTyping());
  InputFeed::Text("Süd ");
  Frames();
  float behind = UiRect::Of(*mark)->AnchoredPosition().x;
  EXPECT_GT(behind, PreferredTextSize("Süd", label->Format()).x + 2)
      << "a blank at the end moves the caret too";
  // The caret stands at 4, behind the blank. Left takes it to 3, Backspace removes the 'd', and
  // "den" goes in at 2, which leaves it at 5. The line break is dropped from the text and does not
  // submit it.
  Press(Keys::Left);
  Press(Keys::Backspace);
  InputFeed::Text("den\n");
  Frames();
  // The limit and the caret count letters, not bytes: this text has six letters but seven bytes in
  // UTF-8.
  EXPECT_EQ(field->Text(), "Süden ");
  EXPECT_EQ(field->Caret(), 5);
  InputFeed::Text("wind");
  Frames();
  EXPECT_EQ(field->Text(), "Süden ") << "it is full";
  EXPECT_FALSE(object->Child("hint")->IsActive());
  Tap({-149, 0});
  EXPECT_EQ(field->Caret(), 0);
  Press(Keys::Return);
  EXPECT_FALSE(Interface::IsTyping());
  EXPECT_EQ(heard, "Süd  Sü  Süden  !Süden ");

  // On a slow machine the last letters fall into the same frame, and some of them wait for the next one.
  Tap({});
  for (int key : {int('o'), int('o'), int('m'), int(Keys::Return)}) {
    InputFeed::Key(key, true);
    InputFeed::Key(key, false);
  }
  // By the rule of one change per key and frame, Return can go down in the first frame while the
  // second 'o' waits until the third and is released in the fourth. The field has stopped typing
  // by then, but must still keep these letters from others.
  for (int frame = 0; frame < 4; ++frame) {
    Frames();
    EXPECT_FALSE(Input::WentDown('o') || Input::WentDown('m')) << "whoever listens next must not hear them";
  }
}

TEST_F(ControlsTest, TextsMakeRoomForThemselves) {
  Ref<Object> column = Make("column", {}, {200, 10});
  column->Add<VerticalGroup>()->SetOptions(
      {.controlWidth = true, .controlHeight = true, .expandWidth = true});
  Set(*column->Add<SizeFitter>(), "height", "preferred");
  Ref<Label> label = MakeLabel("text", {}, column);
  label->SetText("Fair winds");
  // No frame runs between SetText and Height, so the layout has to be brought up to date when it
  // is read.
  float line = column->Get<UiRect>()->Height();
  EXPECT_GT(line, 20);
  label->SetText("Fair winds and following seas to all who sail in her");
  float lines = column->Get<UiRect>()->Height();
  EXPECT_GE(lines, line * 2);
  // The height is a whole number of lines, with nothing added between them.
  EXPECT_EQ(static_cast<float>(label->Block().lines) * line, lines);
  // Axis 0 is the width. At 1000 the longer text fits into one line again, so the column has to
  // shrink as well as grow.
  column->Get<UiRect>()->SetSize(0, 1000);
  EXPECT_EQ(column->Get<UiRect>()->Height(), line) << "a wider one needs fewer lines";
}
