/*
 * Checks small helpers for texts, numbers, stored flags and interface objects. The tests do not
 * depend on each other, and the last one builds a small screen and feeds it touches.
 */
#include "game/core/extensions.h"

#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "tests/core/frames_test.h"

using ExtensionsTest = FramesTest;

TEST_F(ExtensionsTest, HashesBreakLinesButNotColours) {
  // A hash becomes a line break unless it begins a colour inside a tag, and color_mobile turns
  // into the plain color tag.
  EXPECT_EQ(TextFormatting::FormatGameText("#a<color=#FF0000>b#</color><color_mobile=#00FF00>c</color>##"),
            "\na<color=#FF0000>b\n</color><color=#00FF00>c</color>\n\n");
}

TEST_F(ExtensionsTest, DigitsStandInThrees) {
  // The sign is no digit, so -999 gets no space. INT32_MIN is the edge case, since its positive
  // counterpart does not fit into 32 bits.
  for (auto [number, text] : {std::pair(0, "0"),
                              {999, "999"},
                              {1000, "1 000"},
                              {-999, "-999"},
                              {-100000, "-100 000"},
                              {INT32_MIN, "-2 147 483 648"}})
    EXPECT_EQ(Int32Extensions::ToStringWithThousands(number), text);
}

TEST_F(ExtensionsTest, OnlyAOneIsTrue) {
  // The second argument answers for a missing key and has no say once a value is stored, even the
  // odd value 2.
  EXPECT_TRUE(PreferencesExtra::GetBool("terms", true));
  PreferencesExtra::SetBool("terms", true);
  EXPECT_TRUE(PreferencesExtra::GetBool("terms", false));
  Preferences::SetInt("terms", 2);
  EXPECT_FALSE(PreferencesExtra::GetBool("terms", true));
}

TEST_F(ExtensionsTest, TouchesCountInTheirOrderAndGoThroughAMerePicture) {
  Ref<Object> screen = Object::Create("Screen");
  screen->Add<Canvas>();
  Ref<Object> card = Object::Create("Card", screen);
  card->Add<Image>();
  Ref<Button> button = card->Add<Button>();
  EXPECT_EQ(SceneObjectExtensions::GetWorldRect(*card), (Rect{{-50, -50}, {100, 100}}));
  EXPECT_EQ(SceneObjectExtensions::GetWorldRect(*Object::Create("Nothing")), Rect());

  Vec2 middle = Interface::FindTap(*card).pixel;
  // Finger 3 lands first and beside the card, so it has index 0, and finger 0 has index 1. Indexes
  // without a touch, -1 and 2, are over nothing.
  InputFeed::Finger(3, Touch::Phase::Began, {5, 5});
  InputFeed::Finger(0, Touch::Phase::Began, middle);
  Frames(1);
  for (int index : {-1, 0, 1, 2})
    EXPECT_EQ(EventSystemExtensions::IsPointerOverSceneObjectCP(index), index == 1);

  RectTransformExtensions::MakeNonInteractable(*card, true);
  // The picture no longer catches touches either, so nothing is found at the card's middle.
  EXPECT_FALSE(Interface::ObjectAt(middle));
  EXPECT_FALSE(button->IsInteractable());
  EXPECT_EQ(button->FaceLook({}, false).color, Color());
}
