/*
 * Checks what the player is told after a defeat or a victory. The tests set the ships' state
 * directly, let frames pass and read the labels by name; `Says` gives an empty text for a label
 * that is missing or hidden, so one comparison covers both words and visibility. Expected phrases
 * are fetched by key through `Words` and hold in whatever language is set. Many waits use frames
 * of a quarter second to get through longer spans quickly.
 */
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/locks.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/hazards/peril.h"
#include "tests/ships/fleet_test.h"

namespace {

class FightTold : public FleetTest {
 protected:
  // Empty for what is not shown.
  static std::string Says(std::string_view part) {
    Ref<Object> label = World::Find(std::string(part));
    return label && label->IsActiveInHierarchy() ? label->Get<Label>()->Text() : "";
  }
  static std::string Words(std::string_view key) { return V_Localization::GetTextLang(key); }
};

}  // namespace

TEST_F(FightTold, SaysWhoHasBeatenThePlayerAndWhy) {
  // `why` and `victor` are keys of texts, not the texts themselves. `end` brings about the defeat;
  // the case without enemies must use one that leaves the enemy pointer alone, as `sink` does.
  struct Case {
    const char* why;
    List<const char*> enemies;  // the last one strikes
    const char* victor;
    void (*end)(ShipState& mine, ShipState* enemy);
  };
  auto sink = [](ShipState& mine, ShipState*) { mine.case_HP = 0; };
  for (const Case& c : {
           Case{"defeat_sea", {}, "defeat_sea_name", sink},
           {"defeat_hull", {"Brig", "Xebec"}, "class_Xebec", sink},
           {"defeat_many", {"Brig", "Xebec", "Cutter"}, "class_Cutter", sink},
           {"defeat_idle",
            {"Brig"},
            "class_Brig",
            [](ShipState&mine, ShipState*) {
              // The other cases go down with a target speed of 1; standing still is all that sets
              // this one apart from a lost hull.
              mine.Ship_TargetSpeed = 0;
              mine.case_HP = 0;
            }},
           {"defeat_crew", {"Brig"}, "class_Brig", [](ShipState&mine, ShipState*) { mine.team_HP = 0; }},
           {"defeat_boarded",
            {"Brig"},
            "class_Brig",
            [](ShipState&mine, ShipState*enemy) {
              // Tells a boarding from the case above, where the crew is lost in the same way.
              enemy->BoardedOnce = true;
              mine.team_HP = 0;
            }},
           // The rocks have only scratched her.
           {"defeat_hull",
            {"Brig"},
            "class_Brig",
            [](ShipState&mine, ShipState*) {
              Peril::Rocks.Harm(mine, 40, 0, 0, false);
              mine.case_HP = 0;
            }},
           {"defeat_spout",
            {"Brig"},
            "defeat_spout_name",
            [](ShipState&mine, ShipState*) {
              // The spout does 200 of harm, against 40 by the rocks above, and is named as victor
              // although the brig was the last to hit.
              mine.case_HP = 250;  // not mended yet
              Peril::Waterspout.Harm(mine, 200, 0, 0, false);
              mine.case_HP = 0;
            }},
       }) {
    SCOPED_TRACE(c.why);
    Ref<Ship> last;
    // Ships are set 5, 7 and 9 away, so they do not lie on each other. `last` ends as the final
    // one, or stays empty without enemies.
    for (float away = 3; const char* id : c.enemies)
      last = Spawn(Class(id), {.Flag = 105, .SpounX = away += 2, .SpounY = 0});
    Frames(40);
    Mine().Ship_TargetSpeed = 1;
    Mine().lastHitedBy = last;
    // Raised on purpose, as the defeat has to lower the spyglass.
    NewControlling::SetZoom(true);
    c.end(Mine(), StateOf(last).Get());
    Frames(3);
    EXPECT_FALSE(NewControlling::zoom);
    EXPECT_EQ(Says("Why"), Words(c.why));
    EXPECT_EQ(Says("Victor"), Words(c.victor));
    // Waits up to 100 seconds, 100 rounds of four quarter-second frames, so that the next case
    // starts with a ship afloat.
    for (int i = 0; i < 100 && Mine().DEFEATED; ++i) Frames(4, 0.25);
    CloseChart();
    Frames(8, 0.25);
  }
}

TEST_F(FightTold, ListsWhatADefeatCosts) {
  Profile().AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID("Goods01"), 9, SaveDataProfile::Hold,
                              false, false);
  for (int i = 0; i < 2; ++i) B_Core::MySelf->Put_PickUp(Beside(5, 0), -1, 5, false, {});
  Mine().case_HP = 0;
  Frames(3);
  // Joined, the rows also prove their order; a hidden row adds nothing.
  EXPECT_EQ(Says("LossCount_0") + Says("LossCount_1") + Says("LossCount_2") + Says("LossCount_3"), "-28-2-9");
}

TEST_F(FightTold, NamesHisEnemyAtHerMark) {
  locks.isDisabledEnemyFiring = true;
  Spawn(105);
  Frames(40);
  EXPECT_EQ(Says("CamAlignName_0"), Words("class_Brig"));
}

TEST_F(FightTold, TellsOfAVictoryOnceNobodyIsInSight) {
  locks.isDisabledEnemyFiring = true;
  Ref<ShipState> beaten = StateOf(Spawn(105, 5)), fleeing = StateOf(Spawn(105, 8));
  Frames(40);
  Mine().case_HP = Mine().case_HP - 50;
  beaten->lastHitedBy = B_Core::MyShip;
  beaten->case_HP = 0;
  fleeing->ESC_SURREND = true;
  // For five seconds the fleeing ship is still near, so no victory may be told.
  Frames(20, 0.25);
  EXPECT_EQ(Says("Beaten"), "");
  fleeing->Owner().SetPosition(Beside(90, 0));
  Frames(16, 0.25);
  EXPECT_EQ(Says("Beaten") + " " + Says("HullLoss"), "1 -50");
  EXPECT_EQ(Says("CrewLoss"), "") << "nobody was lost";
  // The tally goes on after the victory is shown: 50 and 20 make 70.
  Mine().case_HP = Mine().case_HP - 20;
  Frames(1);
  EXPECT_EQ(Says("HullLoss"), "-70") << "the wreck has blown up beside him";
  ConfigPanel::Singleton->CallHeroXP();
  Frames(40, 0.25);
  EXPECT_EQ(Says("Beaten"), "") << "it would shine through the window";
  ConfigPanel::Singleton->Call_BACK();
  Frames(2);
  EXPECT_EQ(Says("Beaten"), "1") << "he has not read it to the end";
  Frames(40, 0.25);
  EXPECT_EQ(Says("Beaten"), "");
}

TEST_F(FightTold, CountsWhatTheFirstHalfCostWhenHeHasToChaseHer) {
  locks.isDisabledEnemyFiring = true;
  Ref<ShipState> enemy = StateOf(Spawn(105, 5));
  Frames(40);
  Mine().case_HP = Mine().case_HP - 50;
  Frames(40);
  enemy->ESC_SURREND = true;
  enemy->Owner().SetPosition(Beside(25, 0));
  Frames(16, 0.25);
  EXPECT_FALSE(Now::Combat());
  enemy->Owner().SetPosition(Beside(5, 0));
  Frames(40);
  // Mending must not hide the loss: 50 lost and 50 regained still read as -50.
  Mine().case_HP = Mine().case_HP + 50;
  enemy->lastHitedBy = B_Core::MyShip;
  enemy->case_HP = 0;
  Frames(16, 0.25);
  EXPECT_EQ(Says("Beaten") + " " + Says("HullLoss"), "1 -50");
}
