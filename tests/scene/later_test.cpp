/*
 * Checks calls and glides put off to a later moment: the end of a frame, a delay, or a gradual
 * change of a place or number. Each is tied to an object and ends with it. Tests write letters
 * into notes and run frames of a tenth of a second, so the order and the frame of each call can be
 * read off.
 */
#include "engine/scene/later.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/time.h"
#include "engine/scene/world.h"

namespace {

class LaterTest : public testing::Test {
 protected:
  ~LaterTest() override { Engine::Reset(); }

  static void Frames(int count) {
    while (count-- > 0) Engine::RunFrame(0.1);
  }
  // The object is the owner of the call; destroying or cancelling it drops the call.
  Action Note(char what) {
    return {object, [this, what] { notes += what; }};
  }

  Ref<Object> object = Object::Create("a");
  std::string notes;
};

}  // namespace

TEST_F(LaterTest, WhatTheEndOfAFrameAsksForWaitsForTheNext) {
  // The second call is added while the first is being run; taking it in the same frame could go on
  // forever.
  Later::AtEndOfFrame({object, [this] {
                         notes += 'a';
                         Later::AtEndOfFrame(Note('b'));
                       }});
  Frames(1);
  EXPECT_EQ(notes, "a");
  Frames(1);
  EXPECT_EQ(notes, "ab");
}

TEST_F(LaterTest, CallsWaitForGameTimeAndGoWithTheirOwner) {
  Later::After(0.25f, Note('a'));
  Time::SetScale(0);
  Frames(9);
  EXPECT_EQ(notes, "");
  Time::SetScale(1);
  // 0.25 seconds need three frames of 0.1; the nine at scale 0 count for nothing.
  Frames(3);
  EXPECT_EQ(notes, "a");

  Later::After(0, Note('b'));
  Later::AtEndOfFrame(Note('c'));
  World::DestroyNow(object);
  Frames(1);
  EXPECT_EQ(notes, "a");
}

// The start is read when the delay is over, not when the glide is asked for, so the move to 2 in
// between counts. Real time lets it run at scale 0.
TEST_F(LaterTest, AGlideStartsWhereTheObjectThenIsAndMeetsItsEnd) {
  object->SetLocalPosition({5, 0, 0});
  Later::Move(object, {1, 0, 0},
              {.seconds = 0.4f, .delay = 0.15f, .ease = Ease::In, .realTime = true, .done = Note('a')});
  Time::SetScale(0);
  Frames(1);
  EXPECT_EQ(object->LocalPosition().x, 5);
  object->SetLocalPosition({2, 0, 0});
  Frames(1);
  // 0.05 of 0.4 seconds have passed: an even glide from 2 to 1 would already be at 1.875.
  EXPECT_GT(object->LocalPosition().x, 1.9f) << "slow at first";
  Frames(3);
  EXPECT_EQ(notes, "");
  // At 0.6 seconds the 0.55 of delay and glide are over, and the end is met exactly.
  Frames(1);
  EXPECT_EQ(object->LocalPosition().x, 1);
  EXPECT_EQ(notes, "a");
}

TEST_F(LaterTest, NumbersGlideFromWhatTheyAre) {
  float alpha = 0;
  Later::Change(object, alpha, 0, {.seconds = 0.2f});
  // Set after the request but before the first frame, so the glide starts from 1 and is at half
  // after 0.1 of 0.2 seconds.
  alpha = 1;
  Frames(1);
  EXPECT_FLOAT_EQ(alpha, 0.5f);
  World::DestroyNow(object);
  Frames(1);
  EXPECT_FLOAT_EQ(alpha, 0.5f);
}

TEST_F(LaterTest, CancellingAnObjectCancelsAllThatIsItsOwn) {
  Ref<Object> other = Object::Create("b");
  float value = 0;
  // Both delayed calls fall due in the same frame. The first cancels the second while the round is
  // already under way, and with it the end-of-frame call and the glide.
  Later::After(0.05f, {other, [&] {
                         notes += 'x';
                         Later::Cancel(object);
                       }});
  Later::After(0.05f, Note('a'));
  Later::AtEndOfFrame(Note('b'));
  Later::Change(object, 1, 2, [&](float v) { value = v; }, {.seconds = 1});
  Frames(2);
  EXPECT_EQ(notes, "x");
  EXPECT_EQ(value, 0);
}
