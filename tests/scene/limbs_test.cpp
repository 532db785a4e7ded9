/*
 * Builds a small figure out of bones and checks where two components put them: Reach, which brings
 * a foot to a goal, and Dangle, which lets a bone hang and swing. Each test sets a goal or a
 * hanging bone, moves the body or the man, runs frames and reads the result in world space.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/app/engine.h"
#include "engine/scene/dangle.h"
#include "engine/scene/object.h"
#include "engine/scene/reach.h"

namespace {

// A body at the height of 2 with a leg of two bones, each of length 1, and a plait on its back.
class LimbsTest : public testing::Test {
 protected:
  ~LimbsTest() override { Engine::Reset(); }

  static Ref<Object> Bone(const char* name, Ref<Object> parent, Vec3 place) {
    Ref<Object> bone = Object::Create(name, parent);
    bone->SetLocalPosition(place);
    return bone;
  }
  Ref<Object> LegGoesTo(bool isCarried) {
    Ref<Object> goal = Object::Create("Goal", man);
    // The goal stays inactive while its fields are filled in, so Reach has its three bones by the
    // time the object becomes active.
    goal->SetActive(false);
    Ref<Reach> reach = goal->Add<Reach>();
    reach->upper = thigh;
    reach->lower = shin;
    reach->end = foot;
    reach->isCarried = isCarried;
    goal->SetActive(true);
    return goal;
  }
  Ref<Dangle> Hangs(const Ref<Object>& bone) {
    Ref<Object> hanging = Object::Create("Hanging", man);
    hanging->SetActive(false);
    Ref<Dangle> dangle = hanging->Add<Dangle>();
    dangle->bone = bone;
    dangle->tip = {0, -1, 0};
    hanging->SetActive(true);
    return dangle;
  }
  static void Frames(int count) {
    for (; count > 0; --count) Engine::RunFrame(1.0 / 60);
  }

  Ref<Object> man = Object::Create("Man");
  Ref<Object> body = Bone("Body", man, {0, 2, 0}), thigh = Bone("Thigh", body, {}),
              shin = Bone("Shin", thigh, {0, -1, 0}), foot = Bone("Foot", shin, {0, -1, 0});
};

float Between(const Object& part, const Vec3& place) { return (part.Position() - place).Length(); }

}  // namespace

TEST_F(LimbsTest, AFootStandsWhileTheBodyAboveItMoves) {
  Ref<Object> goal = LegGoesTo(false);
  goal->SetLocalPosition({0, 0.5f, 0.5f});
  goal->SetLocalRotation(Quat::Yaw(30));
  for (Vec3 place : {Vec3{0, 2, 0}, Vec3{0.3f, 1.5f, -0.4f}, Vec3{0, 1.2f, 0.8f}}) {
    body->SetLocalPosition(place);
    body->SetLocalRotation(Quat::FromEuler({20, 40, 0}));
    Frames(2);
    EXPECT_LT(Between(*foot, {0, 0.5f, 0.5f}), 0.005f);
    EXPECT_NEAR(foot->Euler().y, 30, 0.1f);
    // The knee's offset from the middle between hip and foot, turned into the body's own axes, so
    // that z means the front whichever way the body faces.
    Vec3 knee = body->Rotation().Inverse() * (shin->Position() - (foot->Position() + place) * 0.5f);
    EXPECT_GT(knee.z, 0.1f) << "it bends to the front";
  }
}

TEST_F(LimbsTest, WhatIsTooFarIsPointedAt) {
  // The goal is 5 from the hip and the leg 1 + 1 = 2 long, so the straight leg ends at {0, 2, 2}.
  LegGoesTo(false)->SetLocalPosition({0, 2, 5});
  Frames(2);
  EXPECT_LT(Between(*foot, {0, 2, 2}), 0.1f);
}

TEST_F(LimbsTest, AHandGoesWithItsBody) {
  LegGoesTo(true)->SetLocalPosition({0, 1, 1});
  body->SetLocalPosition({0, 3, 0});
  body->SetLocalRotation(Quat::Yaw(90));
  Frames(2);
  // The goal was {0, -1, 1} from the body at rest. A yaw of 90 makes that {1, -1, 0}, which from
  // {0, 3, 0} leads to {1, 2, 0}.
  EXPECT_LT(Between(*foot, {1, 2, 0}), 0.005f);
}

TEST_F(LimbsTest, APlaitStaysBehindAndComesToRest) {
  Ref<Object> plait = Bone("Plait", body, {0, 0, -0.1f});
  Hangs(plait);
  auto tip = [&] { return plait->Rotation() * Vec3{0, -1, 0}; };

  Frames(60);
  EXPECT_GT(tip().y * -1, 0.999f);
  for (int frame = 0; frame < 60; ++frame) {
    man->SetPosition(man->Position() + Vec3{0, 0, 0.1f});
    Frames(1);
  }
  EXPECT_LT(tip().z, -0.1f);
  Frames(120);
  EXPECT_GT(tip().y * -1, 0.999f);
  for (int frame = 0; frame < 60; ++frame) {
    // Going backward, the lag would carry the tip toward +z and into the back it hangs on.
    man->SetPosition(man->Position() - Vec3{0, 0, 0.1f});
    Frames(1);
    EXPECT_LT(tip().z, 0.001f) << "not through him";
  }
}

TEST_F(LimbsTest, ACoatTailLiesOnTheLegThatIsRaisedBehind) {
  Ref<Object> goal = LegGoesTo(false), tail = Bone("Tail", body, {0, 0.3f, -0.3f});
  Ref<Dangle> dangle = Hangs(tail);
  dangle->knee = shin;
  dangle->foot = foot;
  // Degrees from straight down toward the back: {0, -1, 0} gives 0 and {0, 0, -1} gives 90.
  auto raised = [](const Vec3& way) { return std::atan2(-way.z, -way.y) * RadToDeg; };
  auto tip = [&] { return tail->Rotation() * Vec3{0, -1, 0}; };

  goal->SetLocalPosition({0, 0.1f, 0.3f});
  Frames(60);
  EXPECT_NEAR(raised(tip()), 0, 0.5f);
  for (Vec3 place : {Vec3{0, 1, -1.4f}, Vec3{0, 1.2f, -0.8f}, Vec3{0, 1.6f, -1}}) {
    goal->SetLocalPosition(place);
    Frames(1);
    for (const Ref<Object>& joint : {shin, foot}) {
      Vec3 limb = joint->Position() - tail->Position();
      // The tail is 1 long, so a joint farther from its root cannot touch it. A foot at the last
      // goal is {0, -0.7, -0.7} away, about 0.99, so it counts and asks for 45 degrees.
      if (limb.Length() > 1) continue;
      EXPECT_GE(raised(tip()), std::min(raised(limb), 79.0f));
    }
  }
}
