/*
 * Two promises about sea monsters are checked by spawning them through their host ship: the
 * monster vanishes with its host at any stage, and its strength follows the hull of the player's
 * ship without falling below the listed values.
 */
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/telegraph.h"
#include "tests/ships/battered_test.h"

using MonstersTest = BatteredTest;

TEST_F(MonstersTest, GoWithTheirHostWhateverTheyWereAbout) {
  // 24 monsters come up right beside her in turn, and she has to outlast them.
  Ship::isLockedMyShipHP = true;
  for (const char* kind : {"SYS_kraken", "SYS_dragon", "SYS_unicorn", "SYS_crab"})
    for (bool isBeaten : {false, true})
      for (double seconds : {0.0, 2.0, 7.0}) {
        Ref<Ship> host = SeaMonsters::Spawn(kind, Beside(3, 0));
        Frames(2);
        // Beaten, the host is caught at the start, in the middle and late in its dying.
        if (isBeaten) host->case_HP = 0;
        Seconds(seconds);
        World::Destroy(Ref<Object>(host->Owner()));
        Seconds(1);
        EXPECT_FALSE(World::Find(kind)) << (isBeaten ? "beaten for " : "after ") << seconds << " s";
      }
}

TEST_F(MonstersTest, GrowWithThePlayersShipButAreNoHarderForANewcomer) {
  struct Numbers {
    int hull = 0, strike = 0;
  };
  auto meet = [](int hullOfPlayer) {
    Me().SetFullHP(hullOfPlayer, 500, 80);
    Ref<Ship> host = SeaMonsters::Spawn("SYS_unicorn_small", Beside(9, 0));
    Frames(2);
    // Read before the host is destroyed. The strike is taken from the zone that hangs beside the
    // host under a common parent.
    Numbers found{host->Max_HP_case, host->Owner().Parent()->GetBelow<Telegraph>(Among::All)->DmgCase};
    World::Destroy(Ref<Object>(host->Owner()));
    return found;
  };
  Numbers small = meet(600), great = meet(2400);
  const ShipParams& params = *ShipListLoader::FindLast("SYS_unicorn_small");
  // Against a hull of 600 she has just her listed strength; four times that hull must give more
  // than half as much again.
  EXPECT_EQ(small.hull, params.Base_MaxHP_Case);
  EXPECT_GT(great.hull, small.hull * 3 / 2);
  EXPECT_GT(great.strike, small.strike * 3 / 2);
}
