#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/ships/fights/squadron.h"
#include "game/ships/pick_up.h"
#include "game/world/new_global_map.h"
#include "tests/ships/fleet_test.h"

class SeaStartSquadrons : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    SeaStart::sendsSquadrons = Ship::isDisabledEnemyFiring = true;
  }

  static void Seconds(int count) { Frames(4 * count, 0.25); }
  static List<Ref<Ship>> Newest() {
    List<Ref<Ship>> ships;
    for (Ship& ship : World::All<Ship>())
      if (ship.InitedFromHere && ship.InitedFromHere == Events::FightBarEventCurrent)
        ships.emplace_back(ship);
    return ships;
  }
  // Until the next squadron is sent, and a little more until all of it is there. After a defeat he goes on at
  // once.
  static int SecondsToNext() {
    std::shared_ptr<NewEvent> last = Events::FightBarEventCurrent;
    int seconds = 0;
    for (; seconds < 130 && Events::FightBarEventCurrent == last; ++seconds) {
      Seconds(1);
      CloseChart();
    }
    Seconds(4);
    return seconds;
  }
  static int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); }
  static void Lose(std::string_view id) {
    Profile().DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), Held(id), SaveDataProfile::Hold);
  }
};

TEST_F(SeaStartSquadrons, LeaveTimeAfterTheLastHasGoneInWhateverWay) {
  void (*ends[])(Ship&) = {
      [](Ship& ship) { ship.case_HP = 0; },
      [](Ship& ship) { ship.DEFEATED = true; },
      [](Ship& ship) {
        ship.Owner().SetPosition(Beside(60, 3 * static_cast<float>(Newest().IndexOf(ship))));
      },
  };
  EXPECT_NEAR(SecondsToNext(), 31, 1);
  for (auto& end : ends) {
    SCOPED_TRACE(&end - ends);
    ASSERT_FALSE(Newest().empty());
    for (const Ref<Ship>& ship : Newest()) {
      EXPECT_TRUE(ship->IsEnemy() && ship->ParamsLink->Fraction != Me().FracIndex);
      end(*ship);
    }
    EXPECT_NEAR(SecondsToNext(), 92, 2);
  }
}

TEST_F(SeaStartSquadrons, LeaveTimeToOneWhoComesOutOfTheChart) {
  Seconds(25);
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!Now::Map()) Frames(1);
  Seconds(1);
  CloseChart();
  EXPECT_NEAR(SecondsToNext(), 30, 2);
}

TEST_F(SeaStartSquadrons, WaitUntilARunawayIsOutOfSight) {
  SecondsToNext();
  std::shared_ptr<NewEvent> first = Events::FightBarEventCurrent;
  auto moveAway = [](float distance) {
    for (const Ref<Ship>& ship : Newest()) ship->Owner().SetPosition(Beside(distance, 0));
  };
  for (const Ref<Ship>& ship : Newest()) {
    ship->ESC_SURREND = true;
    ship->hasCaptain = false;
    ship->Ship_TargetSpeed = ship->Ship_CurrentSpeed = 0;
  }
  moveAway(30);
  Seconds(35);
  EXPECT_EQ(Events::FightBarEventCurrent, first);
  moveAway(60);
  EXPECT_NEAR(SecondsToNext(), 92, 2);
}

TEST_F(SeaStartSquadrons, WaitWhileOneFightsAndComeAgainAfterThePlayersDefeat) {
  SecondsToNext();
  std::shared_ptr<NewEvent> first = Events::FightBarEventCurrent;
  Seconds(35);
  EXPECT_EQ(Events::FightBarEventCurrent, first);
  Me().case_HP = 0;
  EXPECT_NEAR(SecondsToNext(), 15 + 92, 4);
  EXPECT_FALSE(Me().DEFEATED);
  EXPECT_EQ(Me().case_HP, Me().Max_HP_case);
}

TEST_F(SeaStartSquadrons, GrowWithEachVictoryBringAShipAndThenAKraken) {
  int firstHull = Me().hullNumber(), lastFaction = -1;
  for (int fight = 1; fight <= 5; ++fight) {
    SCOPED_TRACE(fight);
    SecondsToNext();
    Squadron::Terms terms = Squadron::Terms::Of(Events::FightBarEventCurrent->SCR[0]);
    EXPECT_EQ(terms.strength, 50 + 50 * fight);
    EXPECT_NE(terms.faction, std::exchange(lastFaction, terms.faction));
    EXPECT_EQ(Me().hullNumber() > firstHull, fight > 3);
    EXPECT_EQ(Me().case_HP, Me().Max_HP_case);
    for (const Ref<Ship>& ship : Newest()) ship->case_HP = 0;
  }
  Seconds(94);
  auto isKraken = [](const Ref<Ship>& ship) { return ship && ship->Sys_config.starts_with("SYS_kraken"); };
  EXPECT_EQ(std::ranges::count_if(Ship::ShipsArray, isKraken), 1);

  // It does not outlast his defeat, and the next squadron is a weaker one.
  Me().case_HP = 0;
  SecondsToNext();
  EXPECT_EQ(std::ranges::count_if(Ship::ShipsArray, isKraken), 0);
  EXPECT_EQ(Squadron::Terms::Of(Events::FightBarEventCurrent->SCR[0]).strength, 300);
}

TEST_F(SeaStartSquadrons, LeaveNeitherHulksNorLootForGood) {
  SecondsToNext();
  Ref<Ship> hulk = Newest()[0];
  for (int i = 0; i < 30; ++i) B_Core::MySelf->Put_PickUp(Beside(5, 5), -1, 1, false, {});
  for (int squadron = 0; squadron < 2; ++squadron) {
    EXPECT_GT(hulk->case_HP, 0);
    for (const Ref<Ship>& ship : Newest()) ship->DEFEATED = true;
    SecondsToNext();
  }
  EXPECT_LT(PickUp::lst_go.Count(), 15);
  Seconds(45);
  EXPECT_FALSE(hulk);
}

TEST_F(SeaStartSquadrons, FindThePlayerMendedMannedAndArmed) {
  int balls = Held("AmmoB02");
  Spawn(105, 15);
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02", "TC_3"}) Lose(id);
  Profile().AddTovarUNIVERSAL(TowarListLoad::TEAM_rank_Wund3->_SysIndex, 1, SaveDataProfile::Hold, false,
                              false);
  Me().parus_HP = 0;
  Seconds(2);
  EXPECT_EQ(Held("AmmoB02"), balls);
  EXPECT_TRUE(NewControlling::HasAmunition());
  EXPECT_EQ(Held("TC_3") + Me().parus_HP.Get(), 0);

  Ship::ClearShips();
  Seconds(17);
  EXPECT_EQ(Me().parus_HP, Me().Max_HP_parus);
  EXPECT_EQ(Held("TC_3"), 1);
  EXPECT_EQ(Held("TW_3"), 0);
}
