#include "game/ships/sea_monsters.h"
#include "tests/ships/battered_test.h"

using MonstersTest = BatteredTest;

TEST_F(MonstersTest, GoWithTheirHostWhateverTheyWereAbout) {
  Ship::isLockedMyShipHP = true;
  for (const char* kind : {"SYS_kraken", "SYS_dragon", "SYS_unicorn", "SYS_crab"})
    for (bool isBeaten : {false, true})
      for (double seconds : {0.0, 2.0, 7.0}) {
        Ref<Ship> host = SeaMonsters::Spawn(kind, Beside(3, 0));
        Frames(2);
        if (isBeaten) host->case_HP = 0;
        Seconds(seconds);
        World::Destroy(Ref<Object>(host->Owner()));
        Seconds(1);
        EXPECT_FALSE(World::Find(kind)) << (isBeaten ? "beaten for " : "after ") << seconds << " s";
      }
}
