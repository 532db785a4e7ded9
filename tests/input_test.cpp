/*
 * Feeds key and mouse events by hand and checks what the game sees of them in each frame.
 * InputFeed collects the events, BeginFrame lets through those that fit into the next frame, and
 * Input answers for that frame. The table of key names is checked in both directions as well.
 */
#include "engine/input/input.h"

#include <gtest/gtest.h>

#include "engine/input/keys.h"

namespace {

class InputTest : public testing::Test {
 protected:
  // The feed is static, so events left over would reach the next test.
  ~InputTest() override { InputFeed::Reset(); }
};

}  // namespace

TEST_F(InputTest, APressAndItsReleaseNeverFallIntoOneFrame) {
  InputFeed::Key('w', true);
  InputFeed::Key('w', false);
  InputFeed::Key('w', true);
  // Keys wait independently: 's' goes down in the first frame, although the release of 'w' fed
  // before it waits for the second.
  InputFeed::Key('s', true);
  InputFeed::BeginFrame();
  EXPECT_TRUE(Input::WentDown('w') && Input::IsHeld('w') && Input::IsHeld('s'));
  InputFeed::BeginFrame();
  EXPECT_TRUE(Input::WentUp('w') && !Input::IsHeld('w'));
  InputFeed::BeginFrame();
  EXPECT_TRUE(Input::WentDown('w'));
  InputFeed::BeginFrame();
  EXPECT_TRUE(Input::IsHeld('w') && !Input::WentDown('w'));
}

TEST_F(InputTest, TheLeftMouseButtonIsTheFirstFinger) {
  InputFeed::MouseMoved({10, 20}, {1, 1});
  InputFeed::MouseButton(0, true);
  InputFeed::MouseMoved({30, 20}, {20, 0});
  InputFeed::MouseButton(0, false);
  Touch::Phase phases[] = {Touch::Phase::Began, Touch::Phase::Ended};
  Vec2 positions[] = {{10, 20}, {30, 20}};
  for (int i = 0; i < 2; ++i) {
    InputFeed::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u) << i;
    EXPECT_EQ(Input::Touches()[0].phase, phases[i]) << i;
    EXPECT_EQ(Input::Touches()[0].position, positions[i]) << i;
  }
  InputFeed::BeginFrame();
  EXPECT_TRUE(Input::Touches().empty());
}

TEST(Keys, EveryNameLeadsBackToItsNumber) {
  // 'w' is character 119, but its name is the capital.
  for (auto [name, key] : {std::pair("W", 119), {"Keypad8", 264}, {"UpArrow", 273}, {"LeftControl", 306}, {"F1", 282}, {"7", 55}}) {
    EXPECT_EQ(Keys::FromName(name), key);
    EXPECT_EQ(Keys::Name(key), name);
  }
  EXPECT_EQ(Keys::FromName("no such key"), -1);
}
