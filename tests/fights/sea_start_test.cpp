/*
 * Checks, at sea in the running game, that a captain too poor to buy shot is given some, and that
 * the advice on the screen names the most pressing need. Held and Lose read and empty the hold in
 * the profile, and Seconds then lets the game notice. The needs are made to pile up, so each
 * answer also shows which need outranks the earlier ones.
 */
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "tests/ships/fleet_test.h"

class SeaAtFirst : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    SeaStart::sendsSquadrons = Ship::isDisabledEnemyFiring = true;
  }

  // One second is four frames of 0.25 s, so much game time passes in few frames.
  static void Seconds(int count) { Frames(4 * count, 0.25); }
  static int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); }
  static void Lose(std::string_view id) {
    Profile().DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), Held(id), SaveDataProfile::Hold);
  }
};

TEST_F(SeaAtFirst, WhoCannotBuyShotIsGivenSomeEvenInAFight) {
  Profile().piastresAmount = 99;  // fifty balls cost one more
  Spawn(105, 15);
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02"}) Lose(id);
  Seconds(2);
  EXPECT_EQ(Held("AmmoB02"), 50);
  EXPECT_TRUE(NewControlling::HasAmunition());
}

TEST_F(SeaAtFirst, TheMateSaysWhatIsNeededMost) {
  auto says = [](const char* key) {
    Seconds(1);
    std::string text = V_Localization::GetTextLang(key);
    // The comparison stops at the first '#' of the localized text; without one, substr takes the
    // whole text.
    return World::First<SeaStart>()->Advice->Text().starts_with(text.substr(0, text.find('#')));
  };
  Profile().statistics.kills = 1;
  EXPECT_TRUE(says("sea_lacks_spyglass"));
  Profile().ChangeXpPoints(50, false);
  EXPECT_TRUE(says("sea_can_learn"));
  Me().case_HP = Me().Max_HP_case / 2;
  EXPECT_TRUE(says("sea_holed"));
  for (const char* id : {"TC_3", "TC_4", "TC_5"}) Lose(id);
  ConfigPanel::CalculateShipParametrs(true, true);
  EXPECT_TRUE(says("sea_lacks_men"));
  std::string advice = World::First<SeaStart>()->Advice->Text();
  EXPECT_NE(advice.find(V_Localization::GetTextLang("OurTown")), std::string::npos) << advice;
}
