#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "tests/ships/fleet_test.h"

class SeaStartGifts : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    SeaStart::sendsSquadrons = Ship::isDisabledEnemyFiring = true;
  }

  static void Seconds(int count) { Frames(4 * count, 0.25); }
  static int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); }
  static void Lose(std::string_view id) {
    Profile().DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), Held(id), SaveDataProfile::Hold);
  }
};

TEST_F(SeaStartGifts, BringMenAfterAFightAndShotEvenInIt) {
  Profile().piastresAmount = 99;  // fifty balls cost one more
  Spawn(105, 15);
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02", "TC_3"}) Lose(id);
  Profile().AddTovarUNIVERSAL(TowarListLoad::TEAM_rank_Wund3->_SysIndex, 1, SaveDataProfile::Hold, false,
                              false);
  Seconds(2);
  EXPECT_EQ(Held("AmmoB02"), 50);
  EXPECT_TRUE(NewControlling::HasAmunition());
  EXPECT_EQ(Held("TC_3"), 0);

  Ship::ClearShips();
  Seconds(17);
  EXPECT_EQ(Held("TC_3"), 1);
  EXPECT_EQ(Held("TW_3"), 0);
}

TEST_F(SeaStartGifts, BringALargerShipAfterThreeVictories) {
  int firstHull = Me().hullNumber();
  for (int victories : {2, 3}) {
    Profile().analitics.battlesStarted = victories;
    Spawn(105, 15);
    Seconds(2);
    Ship::ClearShips();
    Seconds(25);
    EXPECT_EQ(Me().hullNumber() > firstHull, victories == 3);
  }
}
