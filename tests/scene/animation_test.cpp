#include "engine/scene/animation.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/error.h"
#include "engine/scene/object.h"

namespace {

class AnimationTest : public testing::Test {
 protected:
  AnimationTest() {
    shoulder->SetLocalPosition({1, 0, 0});
    animation->clips = {
        {.name = "Strike",
         .length = 2,
         .tracks = {{.part = "Arm", .lag = 0.5f, .times = {0, 0.5f, 1.5f, 2}, .move = {{}, Up, Up, Up * 3}}}},
        {.name = "Nod", .length = 0.5f, .then = "Rest"},
        {.name = "Rest", .length = 1, .loop = true},
        {.name = "Fly", .tracks = {{.part = "Wing"}}},
        {.name = "Stumble", .tracks = {{.part = "Arm", .times = {0, 1}, .move = {Up}}}},
    };
  }
  ~AnimationTest() override { Engine::Reset(); }

  static void Seconds(float seconds) {
    for (int frame = RoundEven(seconds * 16); frame > 0; --frame) Engine::RunFrame(1.0 / 16);
  }

  Ref<Object> beast = Object::Create("Beast");
  Ref<Object> shoulder = Object::Create("Arm_0", beast), elbow = Object::Create("Arm_1", shoulder);
  Ref<Animation> animation = beast->Add<Animation>();
};

}  // namespace

TEST_F(AnimationTest, AChainGoesThroughTheKeysLinkAfterLinkAndKeepsItsLastPose) {
  animation->Play("Strike");
  Seconds(0.5f);
  EXPECT_EQ(shoulder->LocalPosition(), (Vec3{1, 1, 0}));
  EXPECT_EQ(elbow->LocalPosition(), Vec3{});
  Seconds(0.75f);
  EXPECT_FLOAT_EQ(shoulder->LocalPosition().y, 1) << "between equal keys it rests";
  EXPECT_TRUE(animation->IsPlaying());
  Seconds(2);
  EXPECT_FALSE(animation->IsPlaying());
  EXPECT_EQ(shoulder->LocalPosition(), (Vec3{1, 3, 0}));
}

TEST_F(AnimationTest, ANewClipTakesOverWithoutAJumpAndLeadsToTheNext) {
  animation->Play("Strike");
  Seconds(2);
  animation->Play("Nod");
  Seconds(0.125f);
  EXPECT_FLOAT_EQ(shoulder->LocalPosition().y, 1.5f);
  Seconds(5);
  EXPECT_EQ(shoulder->LocalPosition(), (Vec3{1, 0, 0}));
  EXPECT_EQ(animation->Playing(), "Rest");
}

TEST_F(AnimationTest, WhatCannotBePlayedIsAnError) {
  for (const char* clip : {"Dance", "Fly", "Stumble"}) {
    EXPECT_THROW(animation->Play(clip), GameError) << clip;
    EXPECT_FALSE(animation->IsPlaying());
  }
}
