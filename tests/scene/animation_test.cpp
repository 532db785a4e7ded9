/*
 * Plays clips on a small beast, made of a two-link arm and a head with two ears, and checks where
 * its parts end up. Tests start a clip by name, run the engine for some seconds and compare local
 * places and turns. Steps are a sixteenth of a second, which floating point holds exactly, so key
 * times are met without rounding. Engine::Reset in the destructor clears the engine for the next
 * test.
 */
#include "engine/scene/animation.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/error.h"
#include "engine/scene/object.h"

namespace {

class AnimationTest : public testing::Test {
 protected:
  AnimationTest() {
    // Clips move a part relative to its own place: one Up brings the shoulder to {1, 1, 0}, not
    // {0, 1, 0}.
    shoulder->SetLocalPosition({1, 0, 0});
    // "Arm" names the chain Arm_0, Arm_1, each link half a second behind the one before. "Fly" and
    // "Stumble" are broken on purpose: the beast has no wing, and two times have only one move.
    animation->clips = {
        {.name = "Strike",
         .length = 2,
         .tracks = {{.part = "Arm", .lag = 0.5f, .times = {0, 0.5f, 1.5f, 2}, .move = {{}, Up, Up, Up * 3}}}},
        {.name = "Nod", .length = 0.5f, .then = "Rest"},
        {.name = "Rest", .length = 1, .loop = true},
        {.name = "Fly", .tracks = {{.part = "Wing"}}},
        {.name = "Stumble", .tracks = {{.part = "Arm", .times = {0, 1}, .move = {Up}}}},
        {.name = "Lean", .tracks = {{.part = "RightEar", .turn = {{10, 20, 30}}, .move = {{1, 2, 3}}}}},
        {.name = "Listen", .like = "Lean", .tracks = {{.part = "RightEar", .move = {Up}}}},
        {.name = "Whirl",
         .length = 0.5f,
         .then = "Rest",
         .tracks = {{.part = "Head", .turn = {{}, {0, 360, 0}}}}},
    };
  }
  ~AnimationTest() override { Engine::Reset(); }

  static void Seconds(float seconds) {
    // For example, 0.125 seconds are 2 frames and 0.75 are 12.
    for (int frame = RoundEven(seconds * 16); frame > 0; --frame) Engine::RunFrame(1.0 / 16);
  }

  // Members are made in this order, so each parent stands before its children.
  Ref<Object> beast = Object::Create("Beast");
  Ref<Object> shoulder = Object::Create("Arm_0", beast), elbow = Object::Create("Arm_1", shoulder);
  Ref<Object> head = Object::Create("Head", beast), rightEar = Object::Create("RightEar", head),
              leftEar = Object::Create("LeftEar", head);
  Ref<Animation> animation = beast->Add<Animation>();
};

}  // namespace

TEST_F(AnimationTest, AChainGoesThroughTheKeysLinkAfterLinkAndKeepsItsLastPose) {
  animation->Play("Strike");
  Seconds(0.5f);
  EXPECT_EQ(shoulder->LocalPosition(), (Vec3{1, 1, 0}));
  // The elbow's lag of 0.5 is only just over, so it is still at its first key.
  EXPECT_EQ(elbow->LocalPosition(), Vec3{});
  Seconds(0.75f);
  EXPECT_FLOAT_EQ(shoulder->LocalPosition().y, 1) << "between equal keys it rests";
  EXPECT_TRUE(animation->IsPlaying());
  // Now at 3.25 seconds, past the length of 2 even with the lag added; the last key, three Up,
  // stays.
  Seconds(2);
  EXPECT_FALSE(animation->IsPlaying());
  EXPECT_EQ(shoulder->LocalPosition(), (Vec3{1, 3, 0}));
}

TEST_F(AnimationTest, ANewClipTakesOverWithoutAJumpAndLeadsToTheNext) {
  animation->Play("Strike");
  Seconds(2);
  animation->Play("Nod");
  Seconds(0.125f);
  // "Nod" does not move the arm, so it sinks from 3 back to 0, and is halfway after an eighth of a
  // second.
  EXPECT_FLOAT_EQ(shoulder->LocalPosition().y, 1.5f);
  Seconds(5);
  EXPECT_EQ(shoulder->LocalPosition(), (Vec3{1, 0, 0}));
  EXPECT_EQ(animation->Playing(), "Rest");
}

TEST_F(AnimationTest, WhatCannotBePlayedIsAnError) {
  for (const char* clip : {"Dance", "Fly", "Stumble"}) {
    EXPECT_THROW(animation->Play(clip), GameError) << clip;
    // A refused clip must not be left half started.
    EXPECT_FALSE(animation->IsPlaying());
  }
}

TEST_F(AnimationTest, AMirrorExchangesTheSides) {
  animation->PlayMirrored("Lean");
  Seconds(1);
  EXPECT_EQ(rightEar->LocalPosition(), Vec3{});
  // The move {1, 2, 3} goes to the other ear with x reversed; of the turn, y and z change sign.
  EXPECT_EQ(leftEar->LocalPosition(), (Vec3{-1, 2, 3}));
  EXPECT_EQ(leftEar->LocalRotation(), Quat::FromEuler({10, -20, -30}));
}

TEST_F(AnimationTest, AClipAddsToTheOneThatItIsLike) {
  animation->Play("Listen");
  Seconds(1);
  // {1, 2, 3} from "Lean" plus one Up.
  EXPECT_EQ(rightEar->LocalPosition(), (Vec3{1, 3, 3}));
}

TEST_F(AnimationTest, WhoHasWhirledAroundDoesNotWhirlBack) {
  animation->Play("Whirl");
  Seconds(0.5f);
  for (int frame = 0; frame < 8; ++frame) {
    Seconds(1.0f / 16);
    // A full turn ends where it began, so the change to "Rest" must not unwind it. A w of 1 or -1
    // means no turn, as a quaternion and its negative are the same rotation.
    EXPECT_NEAR(std::abs(head->LocalRotation().w), 1, 1e-5f) << frame;
  }
}

TEST_F(AnimationTest, WhatPlaysOverAClipMovesItsOwnPartsByItsWeight) {
  // The ears hang on the head, so naming it covers them too, while the arm stays with "Strike".
  animation->overParts = {"Head"};
  animation->Play("Strike");
  animation->PlayOver("Lean");
  Seconds(0.5f);
  EXPECT_EQ(rightEar->LocalPosition(), Vec3{});
  animation->overWeight = 0.5f;
  Seconds(1);
  // Half of {1, 2, 3}.
  EXPECT_EQ(rightEar->LocalPosition(), (Vec3{0.5f, 1, 1.5f}));
  EXPECT_GT(shoulder->LocalPosition().y, 0);
  animation->overWeight = 0;
  Seconds(1);
  EXPECT_EQ(rightEar->LocalPosition(), Vec3{});
}
