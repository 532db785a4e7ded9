/*
 * Wins a fight and watches when the page behind it appears. The script moves on to that page as
 * soon as the enemies are beaten, but the window is held back for a while, unless the chart is
 * opened first. BeatThemAll brings both tests to that moment.
 */
#include "game/control/new_controlling.h"
#include "game/events/events.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/new_event.h"
#include "game/world/new_global_map.h"
#include "tests/fights/fight_test.h"

namespace {

constexpr int Fights = 0, Tells = 1;

class LastSightTest : public FightTest {
 protected:
  void SetUp() override {
    using enum CommandTypes;
    scripts = {{.ID = "Raid",
                .NAME = "Raid",
                .SCR = {{.type = Fight, .WAIT = true, .param_int = {0, 4, 100, Foes, -1}},
                        {.type = ShowWindow, .WAIT = true, .param_int = {0}, .param_str = {"Beaten"}}},
                .ENABLE = 1}};
    FightTest::SetUp();
    EventShipSpawner::sendsSquadrons = locks.isDisabledEnemyFiring = true;
    Events::LockFightInOpenWorld = 0;
    Profile().statistics.kills = 1;  // the mate has no questions any more
  }

  static void BeatThemAll() {
    Events::Singletone->NEW_DisablingEnablingEventsPoint(nullptr, true);
    while (!Events::Singletone->arrivals.empty()) Frames(1);
    for (ShipState& ship : World::All<ShipState>())
      if (!ship.is_Me) ship.Owner().SetPosition(Beside(8, 0));
    Frames(40);
    for (ShipState& ship : World::All<ShipState>())
      if (!ship.is_Me) ship.case_HP = 0;
    Frames(60);
  }
};

}  // namespace

TEST_F(LastSightTest, KeepsThePageBackAndNotTheScript) {
  BeatThemAll();
  EXPECT_EQ(Script("Raid").EXE, Tells);
  EXPECT_FALSE(Now::Combat() || Now::Result());
  // After 150 frames the page is still held back, and after 60 more it must be there.
  Frames(5 * 60 / 2);
  EXPECT_FALSE(Now::Result());
  Frames(60);
  EXPECT_TRUE(Now::Result());
}

TEST_F(LastSightTest, EndsWhereTheCaptainNoLongerSeesTheWreck) {
  BeatThemAll();
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!Now::Map()) Frames(1);
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  // One run of the scripts on the chart is enough, with no further waiting.
  EXPECT_TRUE(Now::Result());
}
