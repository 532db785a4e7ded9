/*
 * Checks turns, matrices and rounding by what they do to known vectors and numbers. Turns are
 * compared through the directions they produce, since different angles can describe the same turn.
 * The tolerance is wider where errors add up over several conversions.
 */
#include "engine/base/math.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

void ExpectNear(const Vec3& a, const Vec3& b, float by = 1e-5f) {
  EXPECT_NEAR(a.x, b.x, by);
  EXPECT_NEAR(a.y, b.y, by);
  EXPECT_NEAR(a.z, b.z, by);
}

}  // namespace

TEST(Quat, TurnsClockwiseSeenFromAbove) {
  ExpectNear(Quat::Yaw(90) * Forward, Right);
  ExpectNear(Quat::Yaw(30) * Forward, {std::sin(30 * DegToRad), 0, std::cos(30 * DegToRad)});
  // Roll first, then pitch, then yaw.
  ExpectNear(Quat::FromEuler({90, 90, 0}) * Forward, -Up);
  // The roll lifts Right to Up, which the yaw leaves alone. In the other order the yaw would bring
  // Right onto the roll's axis, and it would never rise.
  ExpectNear(Quat::FromEuler({0, 90, 90}) * Right, Up);
}

TEST(Quat, EulerAnglesReadBackAsTheSameTurn) {
  for (float x : {0.0f, 30.0f, 90.0f, 120.0f, 200.0f, 270.0f, 359.0f})
    for (float y : {0.0f, 45.0f, 190.0f, 300.0f})
      for (float z : {0.0f, 10.0f, 180.0f, 340.0f}) {
        Quat turn = Quat::FromEuler({x, y, z});
        Vec3 angles = turn.ToEuler();
        for (float angle : {angles.x, angles.y, angles.z}) EXPECT_TRUE(angle >= 0 && angle < 360) << angle;
        // At a pitch of 90 or 270 yaw and roll turn about the same line, so the angles may differ
        // from those put in.
        Quat again = Quat::FromEuler(angles);
        ExpectNear(again * Forward, turn * Forward, 2e-3f);
        ExpectNear(again * Up, turn * Up, 2e-3f);
      }
}

TEST(Quat, LooksAndBlends) {
  for (Vec3 direction : {Vec3{1, 0, 0}, Vec3{-1, 0, 0.1f}, Vec3{0, 0, -1}, Vec3{1, 2, 3}, Vec3{0, 1, 0}, Vec3{0, -1, 0}}) {
    ExpectNear(Quat::LookRotation(direction) * Forward, direction.Normalized());
    ExpectNear(Quat::FromTo(Forward, direction) * Forward, direction.Normalized());
  }
  // The short way from 350 to 10 leads through 0; a plain mean of the angles would look backwards,
  // at 180.
  ExpectNear(Blend(Quat::Yaw(350), Quat::Yaw(10), 0.5f) * Forward, Forward);
}

TEST(Mat4, ShowsWhatIsRightOnTheRight) {
  // Seen from z = -5, the point at z = 0 lies 5 ahead, which is the depth expected below.
  Mat4 view = Mat4::Pose({0, 0, -5}, {}, {1, 1, 1}).Inverse();
  Mat4 picture = Mat4::Perspective(60, 2, 0.1f, 100) * view;
  float depth = 0;
  Vec3 seen = picture.Project({1, 1, 0}, &depth);
  EXPECT_GT(seen.x, 0);
  EXPECT_GT(seen.y, 0);
  EXPECT_NEAR(depth, 5, 1e-5f);
  ExpectNear(picture.Inverse().Project(seen), {1, 1, 0}, 1e-3f);
}

TEST(Rounding, HalvesGoToTheEvenNeighbourAndNothingOverflows) {
  // NAN and infinities give 0, but finite values beyond int stop at its nearest end.
  struct {
    float value;
    int rounded, truncated;
  } cases[] = {{0.5f, 0, 0},   {1.5f, 2, 1},    {-2.5f, -2, -2}, {2.51f, 3, 2},
               {NAN, 0, 0},    {INFINITY, 0, 0}, {3e9f, std::numeric_limits<int>::max(), std::numeric_limits<int>::max()},
               {-3e9f, std::numeric_limits<int>::min(), std::numeric_limits<int>::min()}};
  for (auto& c : cases) {
    EXPECT_EQ(RoundEven(c.value), c.rounded) << c.value;
    EXPECT_EQ(Truncate(c.value), c.truncated) << c.value;
  }
}
