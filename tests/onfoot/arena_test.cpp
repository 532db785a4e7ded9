/*
 * Checks what an arena visit pays and when an enemy can be bought, straight on the static counters
 * and without a world.
 */
#include <gtest/gtest.h>

#include "game/onfoot/explore_landing_arena.h"

TEST(Arena, KeepsForWhoeverFallsWhatEveryFifthWaveHasMadeSafe) {
  const struct {
    int beaten, whenHeLeaves, whenHeFalls;
  } visits[] = {{0, 0, 0}, {1, 200, 0}, {4, 2000, 0}, {5, 3000, 3000}, {6, 4200, 3000}, {7, 5600, 3000}};
  for (const auto& visit : visits) {
    ExploreLandingArena::pointsTotal = ExploreLandingArena::GetPointsForWave(visit.beaten);
    // The counter names the wave he is in, one beyond those beaten. Falling in wave 8 leaves the
    // 3000 of wave 5, leaving pays all 5600.
    ExploreLandingArena::waveNumber = visit.beaten + 1;
    EXPECT_EQ(ExploreLandingArena::GetPoints(false), visit.whenHeLeaves) << visit.beaten;
    EXPECT_EQ(ExploreLandingArena::GetPoints(true), visit.whenHeFalls) << visit.beaten;
  }
}

TEST(Arena, SellsNobodyTooEarlyNorTooDear) {
  EnemySettings crab{.lvlOfAppearance = 5, .costPoints = 11};
  EXPECT_FALSE(crab.CanGetThisUnit(4, 20));
  EXPECT_FALSE(crab.CanGetThisUnit(5, 10));
  EXPECT_TRUE(crab.CanGetThisUnit(5, 11));
}
