/*
 * Checks the helpers of V_math that ease, fade and turn values, along with its sine table, its
 * plane geometry and its screen positions. The moving helpers change a value by one frame's share,
 * so a test begins a frame of chosen length and then calls them. Those that go by TF read
 * V_Core::TF instead of the frame clock, so a comparison has to set both to the same rate.
 */
#include "game/core/v_math.h"

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "game/control/v_camera.h"
#include "game/core/v_core.h"
#include "tests/core/frames_test.h"

using MathTest = FramesTest;

TEST_F(MathTest, HalfASecondTakesAValueAsFarAtAnyFrameRate) {
  using M = V_math;
  constexpr float Decay = 0.36788f;  // what is left of the way after one time constant
  // Angles are given with their turns, to show the way taken: from 350 to 10 leads over north to
  // 370, and with 20 * 0.368 = 7.4 degrees left the value is near 362.6. A fade at speed 4 covers
  // 2 in half a second, so 1 becomes 3, or -1 when going down.
  struct {
    const char* name;
    float from, expected, within;
    // True where a time scale of 0 holds the value still; the last expectation compares a paused
    // run with a moving one.
    bool stopsInPause;
    void (*step)(float&);
  } cases[] = {
      {"fade up", 1, 3, 1e-3f, true, [](float& v) { M::Fade(v, 10, 4, false); }},
      {"fade arrives", 1, 0.3f, 0, false, [](float& v) { M::Fade(v, 0.3f, 100, true); }},
      {"fade by TF", 1, -1, 1e-3f, false, [](float& v) { M::FadeTF(v, -10, 4); }},
      {"flow", 10, 10 * Decay, 0.15f, true, [](float& v) { M::Flow(v, 0, 4, 5, false); }},
      {"flow by TF", 10, 10 * Decay, 0.15f, false, [](float& v) { M::FlowTF(v, 0, 4, 5); }},
      {"flow by speed", 10, 10 * Decay, 0.15f, false, [](float& v) { M::Flow(v, 0, 4.0f, true); }},
      {"over north", 350, 370 - 20 * Decay, 0.3f, true,
       [](float& a) { M::AngularFlow_GRAD(a, 10, 4.0f, false); }},
      {"back over north", 10, 710 + 20 * Decay, 0.3f, false,
       [](float& a) { M::AngularFlow_GRAD(a, -10, 4, 5, true); }},
      {"from many turns", 3620, 360 + 20 * Decay, 0.3f, false,
       [](float& a) { M::AngularFlow_GRAD_TF(a, 0, 4, 5); }},
      {"radians", -1, M::PI2 - Decay, 0.02f, true, [](float& a) { M::AngularFlow_RAD(a, 0, 4, 5); }},
      {"turn over north", 0.2f, M::PI2 - 0.3f, 1e-3f, false,
       [](float& a) { M::AngularInterpol_RAD(a, -1, 1, true); }},
      {"turn arrives", 6, 0.1f, 0, false, [](float& a) { M::AngularInterpol_RAD(a, 0.1f, 3, true); }},
  };
  for (auto& c : cases) {
    auto afterHalfASecond = [&](int rate, float scale) {
      Time::SetScale(scale);
      V_Core::TF = 1.0f / static_cast<float>(rate);
      float value = c.from;
      for (int frame = 0; frame < rate / 2; ++frame) {
        FrameClock::BeginFrame(1.0 / rate);
        c.step(value);
      }
      return value;
    };
    // Expectations above 100 are degrees, where whole turns do not count: 2.6 and 362.6 agree. For
    // the rest 1000 is too large to matter, so radians must come back in the very range expected.
    auto gap = [&](float a, float b) { return std::remainder(a - b, c.expected > 100 ? 360.0f : 1000.0f); };
    for (int rate : {30, 60, 144})
      EXPECT_NEAR(gap(afterHalfASecond(rate, 1), c.expected), 0, c.within) << c.name << " at " << rate;
    EXPECT_EQ(afterHalfASecond(60, 0) != afterHalfASecond(60, 1), c.stopsInPause) << c.name;
  }
}

TEST_F(MathTest, NothingLeapsOverItsAimInLongFrames) {
  float byShares = 10, bySpeed = 10;
  for (int frame = 0; frame < 5; ++frame) {
    // Taken whole, 8 * 0.9 would be 7.2 times the way and throw the value from 10 to -62.
    FrameClock::BeginFrame(0.9);
    V_math::Flow(byShares, 0, 2, 3, true);
    V_math::Flow(bySpeed, 0, 8.0f, true);
    EXPECT_GE(byShares, 0);
    EXPECT_GE(bySpeed, 0);
  }
  EXPECT_NEAR(byShares, 0, 1e-3f);
  EXPECT_NEAR(bySpeed, 0, 1e-3f);
}

TEST_F(MathTest, OneStepIsExact) {
  FrameClock::BeginFrame(0.05);
  Vec3 place{0, 10, 4};
  // A quarter of the way in each axis: 0 to 2.5, 10 to 7.5, and 4 is there already. Likewise
  // below, 2 + 8 / 4 = 4.
  V_math::Flow(place, {10, 0, 4}, 1, 2, false);
  EXPECT_EQ(place, (Vec3{2.5f, 7.5f, 4}));
  float value = 2;
  V_math::FlowNoTimeFactor(value, 10, 3, 4);
  EXPECT_EQ(value, 4);

  FrameClock::BeginFrame(2);
  EXPECT_EQ(V_math::UnscaledDeltaTime(), Time::Frame()) << "a stall is no reason to jump";
}

TEST_F(MathTest, ATurnTakesTheShortWayOrSnaps) {
  struct {
    // From 0.5 to 6 the short way leads back over zero. A step of 0 means there is nothing to turn
    // by: the aim is nearer than one step, also across zero as from 6.25 to 0.01, or lies exactly
    // opposite.
    float from, to, step;
  } cases[] = {{1, 2, 0.1f},     {2, 1, -0.1f}, {0.5f, 6, -0.1f},  {6, 0.5f, 0.1f},
               {-20, -19, 0.1f}, {1, 1.05f, 0}, {6.25f, 0.01f, 0}, {0, V_math::PI, 0}};
  for (auto [from, to, step] : cases)
    EXPECT_EQ(V_math::AngularInterpol_RAD_noTimeFactor(from, to, 0.1f), step) << from << " to " << to;

  // At 1e30 a float does not change when 360 is added or taken away, so bringing the angle into
  // range turn by turn would never end.
  float lost = 1e30f;
  V_math::AngularFlow_GRAD(lost, -INFINITY, 1.0f, false);  // has to come back
}

TEST_F(MathTest, TheTableKnowsWholeDegrees) {
  // Before a V_math component exists the table is empty and even the sine of 90 reads 0.
  EXPECT_EQ(V_math::GRADsin(90), 0);
  Object::Create("Math")->Add<V_math>();
  // Fractions are cut off towards zero, so 30.9 reads 30 and -0.5 reads 0, not 359; whole turns
  // are removed, and NAN reads 0.
  for (auto [asked, read] :
       {std::pair(-90.0f, 270), {-0.5f, 0}, {719.9f, 359}, {30.9f, 30}, {-361.0f, 359}, {NAN, 0}})
    EXPECT_NEAR(V_math::GRADsin(asked), std::sin(read * DegToRad), 1e-6) << asked;
  EXPECT_EQ(V_math::RADcos(0), 1);

  for (auto turn : {&V_math::RotPointInLocalSpace, &V_math::RotPointInLocalSpace_optSinCos}) {
    float x = 0, y = 2;
    turn(x, y, 1);
    // One radian is 57.3 degrees, and a table of whole degrees gives 57. That is 0.005 radians
    // off, within the tolerance.
    EXPECT_NEAR(V_math::GetAngle2D(x, y, 0, 0), 1, 0.01) << "turns and bearings go the same way";
    EXPECT_NEAR(V_math::FindDistance2D(x, y, 0, 0), 2, 1e-5);
  }
}

TEST_F(MathTest, TheScreenGoesFromMinusToPlusAHalf) {
  Ref<Object> rig = Object::Create("Rig");
  rig->Add<Camera>()->fieldOfView = 90;
  V_camera::CurCamera = rig->Add<V_camera>();
  // With a field of view of 90 degrees, a point 5 below and 5 ahead lies on the lower edge, hence
  // -0.5; the third value is its depth.
  EXPECT_LT((V_math::WorldToScreenPos({0, -5, 5}) - Vec3{0, -0.5f, 5}).Length(), 1e-4);
}
