/*
 * Checks the rules of outfitting with worked numbers: cargo, crew, damage and berths. The
 * functions take plain values, so these tests start no game and use no fixture.
 */
#include "tests/outfit/outfit_test.h"

using namespace Outfit;

TEST(OutfitRules, CargoSlowsTheShipAndTooMuchStopsIt) {
  // With a limit of 300, a third of it costs nothing and a full load leaves 0.8, but 303, one per
  // cent too much, stops the ship.
  constexpr std::pair<float, float> factorByMass[] = {{0, 1}, {100, 1}, {200, 0.9f}, {300, 0.8f}, {303, 0}};
  for (auto [mass, factor] : factorByMass) EXPECT_NEAR(CargoSpeedFactor(mass, 300), factor, 1e-6) << mass;
  EXPECT_EQ(CargoSpeedFactor(0, 0), 0);
}

TEST(OutfitRules, ACrewWorksAsWellAsItsExperienceAllows) {
  // Half the experience gives 0.01 + 0.99 * 0.5 = 0.505.
  EXPECT_FLOAT_EQ(CrewEfficiency(100, 200), 0.505f);
  EXPECT_FLOAT_EQ(CrewEfficiency(200, 200), 1);
  EXPECT_FLOAT_EQ(CrewEfficiency(900, 200), 1.2f);
  EXPECT_FLOAT_EQ(CrewEfficiency(900, 0), 0.01f);
}

TEST(OutfitRules, DamageKeepsItsShare) {
  struct Case {
    Points points, formerMost, most, then;
  };
  constexpr Case cases[] = {
      {{500, 150}, {1000, 300}, {1200, 301}, {600, 150}},    // 150.5 goes to the even side
      {{1050, 300}, {1000, 300}, {1000, 300}, {1000, 300}},  // repaired beyond its maximum
      {{10, 10}, {1000, 250}, {1000, 300}, {1000, 300}},     // was a small boat
      {{500, 280}, {1000, 300}, {1200, 250}, {500, 250}},    // becomes one
  };
  for (const Case& c : cases) EXPECT_EQ(Rescaled(c.points, c.formerMost, c.most), c.then);
  // With an unchanged maximum, rounding must not shift a single point, not even below zero.
  for (int left = -20; left <= 3777; ++left)
    ASSERT_EQ(Rescaled({left, 1}, {3777, 500}, {3777, 500}), (Points{left, 1}));

  // Halves go to the even side: 500 of 800 is 62.5 and gives 62, 508 of 800 is 63.5 and gives 64.
  EXPECT_EQ(HealthPercent({300, 200}, {400, 400}), 62);
  EXPECT_EQ(HealthPercent({308, 200}, {400, 400}), 64);
  EXPECT_EQ(HealthPercent({450, 400}, {400, 400}), 100);
}

TEST(OutfitRules, RanksTakeTurnsInLosingAMan) {
  // Nine men and six berths, so three must go.
  EXPECT_EQ(MenWithoutBerth({3, 0, 1, 5}, 6), (List<int>{3, 0, 1, 2}));
  EXPECT_EQ(MenWithoutBerth({3, 0, 1}, 9), (List<int>{3, 0, 1}));
  EXPECT_EQ(MenWithoutBerth({3, 0, 1}, -2), (List<int>{0, 0, 0}));
}
