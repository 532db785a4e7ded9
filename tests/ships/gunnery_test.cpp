/*
 * These tests pin the arithmetic of gunfire by calling the Gunnery functions with plain numbers,
 * with no ship and no game running. Each test is a small table or a few single calls, so a changed
 * constant shows up as a wrong number.
 */
#include "game/ships/gunnery.h"

#include <gtest/gtest.h>

namespace {

using namespace Gunnery;

TEST(Gunnery, CrossingCoursesCostLessThanParallelOnes) {
  struct Case {
    float mine, theirs;
    int penalty;
  };
  // What counts is the angle between the courses after wrapping: 350 and 10 lie 20 apart and cost
  // 10, while 720 counts as 0. The cheap side begins between 69 and 71 degrees and ends between
  // 111 and 135.
  for (Case c : {Case{0, 0, 10},
                 {0, 180, 10},
                 {0, 90, 5},
                 {0, 270, 5},
                 {350, 10, 10},
                 {0, 69, 10},
                 {0, 71, 5},
                 {0, 111, 5},
                 {0, 135, 10},
                 {0, 150, 10},
                 {720, 90, 5}})
    EXPECT_EQ(HeadingPenalty(c.mine, c.theirs), c.penalty) << c.mine << " " << c.theirs;
}

TEST(Gunnery, RangeAndCourseAreAddedBeforeTheFactorsApply) {
  // Despite its name the heading penalty is added: 60 + 10 gives 70 near. Far takes 40 off, and
  // isHawk gives 20 of them back.
  std::pair<Volley, float> cases[] = {
      {{.precision = 60, .headingPenalty = 10, .band = Near}, 70},
      {{.precision = 60, .headingPenalty = 10, .band = Middle, .isHawk = true}, 50},
      {{.precision = 60, .headingPenalty = 10, .band = Far}, 30},
      {{.precision = 60, .headingPenalty = 10, .band = Far, .isHawk = true}, 50},
      {{.precision = 60, .band = Near, .precisionOnTarget = 90, .aimFactor = 0.5f, .weather = 0.8f}, 28.8f}};
  for (auto [volley, precision] : cases) EXPECT_FLOAT_EQ(Precision(volley), precision);
  EXPECT_EQ(HitChance(50, true, false), 65);
  EXPECT_EQ(HitChance(120, true, true), 3);
}

// No crew counts like a tenth of one, so 4 becomes 40. Aiming starts at 0.3 and rises evenly: half
// the time gives 0.3 + 0.7 / 2 = 0.65.
TEST(Gunnery, NoCrewAndNoAimingTimeDivideNothingByZero) {
  EXPECT_FLOAT_EQ(WithCrew(4, 1), 4);
  EXPECT_FLOAT_EQ(WithCrew(4, 0), 40);
  EXPECT_FLOAT_EQ(AimFactor(0, 2), 0.3f);
  EXPECT_FLOAT_EQ(AimFactor(1, 2), 0.65f);
  EXPECT_FLOAT_EQ(AimFactor(0, 0), 1);
}

TEST(Gunnery, TheComputerLoadsOnlyWhatItCarries) {
  std::pair<AmmunitionKinds, Array<int, 3>> cases[] = {{{{true, true, true}}, {{40, 40, 20}}},
                                                       {{{false, true, true}}, {{0, 40, 20}}},
                                                       {{{true, false, true}}, {{40, 0, 20}}},
                                                       {{{false, false, false}}, {{0, 0, 0}}}};
  // Every possible roll is tried once, so the counts are exact odds. With nothing carried the odds
  // are 0, the loop never runs and no kind is asked for.
  for (auto [carried, expected] : cases) {
    Array<int, 3> drawn{};
    for (int roll = 0; roll < AmmunitionOdds(carried); ++roll) ++drawn[AmmunitionKind(carried, roll)];
    EXPECT_EQ(drawn, expected);
  }
}

}  // namespace
