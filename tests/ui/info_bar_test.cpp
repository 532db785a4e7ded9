/*
 * The tests set the pools of the player's ship by hand, let the info bar step, through frames or
 * by calling it directly, and read back its numbers, fills and alarms. Fights, wrecks and the
 * alert are made the same way, by setting the static state that the bar looks at.
 */
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "game/control/new_controlling.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/ships/b_core.h"
#include "game/ui/hud/info_bar_mobile.h"
#include "game/ui/hud/pool_gauge.h"
#include "tests/control/helm_test.h"

namespace {

class InfoBar : public HelmTest {
 protected:
  InfoBar() { Frames(3); }

  static InfoBarMobile& Bar() { return *InfoBarMobile::Instance; }
  static PoolGauge& Hull() { return *Bar().HP_case->Get<PoolGauge>(); }
  static bool IsLit(const PoolGauge& gauge) { return gauge.alarms[0]->IsEnabled(); }
  static std::string Numbers() {
    return Bar().out_HP_case->Text() + " " + Bar().out_HP_paru->Text() + " " + Bar().out_HP_abor->Text();
  }
};

}  // namespace

TEST_F(InfoBar, KeepsThePoolsWithinTheirMaximaOnTheShipAndInTheProfile) {
  Mine().case_HP = 900;
  Mine().parus_HP = 250;
  Mine().team_HP = -7;
  // 900 is cut to the maximum of 600 and -7 is raised to 0, in the ship as in the profile; 250 is
  // half of the largest 500.
  Mine().StoreHP();
  Frames(2);
  EXPECT_EQ(Numbers(), "600 250 0");
  EXPECT_EQ(Mine().team_HP, 0);
  EXPECT_EQ(Profile().shipCaseHP[Mine().hullIndex()], 600);
  EXPECT_NEAR(Bar().HP_paru->Value(), 0.5f, 0.001f);
}

TEST_F(InfoBar, MissingMenLeaveAPartOfTheCrewsBarEmpty) {
  EXPECT_EQ(Mine().team_HP, Mine().Max_HP_team);
  // The pool is full at 16, but the bar is measured against 24, so a third of it stays empty.
  EXPECT_NEAR(Bar().HP_team->Value(), 16.0f / 24, 0.01f);
}

TEST_F(InfoBar, TheCrewsNumberIsMenWhoStandAndNobodyGetsUpInAWreck) {
  Mine().DEFEATED = true;
  Mine().team_HP = Mine().Max_HP_team / 2;
  // Half of 16 men are 8, and working out the ship's figures again in a wreck must not change
  // that.
  ConfigPanel::CalculateShipParametrs(true, true);
  Bar().OnStep();
  EXPECT_EQ(Bar().out_HP_abor->Text(), "8");
}

TEST_F(InfoBar, WhoFallsInAFightLeavesAPartOfTheHullsBarEmpty) {
  auto lose = [](bool isFight) {
    NewControlling::EnemyInAGR = isFight ? B_Core::MyShip : nullptr;
    Mine().SetFullHP(600, 500, 24);
    Bar().OnStep();
    // The maximum falls along with the hull. In a fight the bar still measures against 600, so 450
    // shows as 0.75; without an enemy it is full again.
    Mine().SetFullHP(450, 500, 16);
    Bar().OnStep();
    return Bar().HP_case->Value();
  };
  EXPECT_NEAR(lose(true), 0.75f, 0.01f);
  EXPECT_NEAR(lose(false), 1, 0.01f);
}

TEST_F(InfoBar, AShipWhoseHullWasHitBelowNothingStillSinks) {
  Mine().case_HP = -50;
  Bar().OnStep();
  Frames(2);
  EXPECT_TRUE(Mine().DEFEATED);
}

TEST_F(InfoBar, BlowsThatFollowEachOtherAreShownAsOneLossForAMoment) {
  // Losses of 40 and 60, ten frames apart, add up to 100, while the trail still stands where it
  // was before the first.
  for (int hull : {560, 500}) {
    Mine().case_HP = hull;
    Frames(10);
  }
  EXPECT_EQ(Hull().Loss->Text(), "-100");
  EXPECT_EQ(Hull().Trail->fill, 1);
  EXPECT_TRUE(IsLit(Hull()));
  EXPECT_FALSE(IsLit(*Bar().HP_paru->Get<PoolGauge>()));

  Frames(120);
  EXPECT_EQ(Hull().Loss->Get<CanvasGroup>()->alpha, 0);
  EXPECT_NEAR(Hull().Trail->fill, Bar().HP_case->Value(), 0.01f);
  EXPECT_FALSE(IsLit(Hull()));
}

TEST_F(InfoBar, ASmallerMaximumIsNoBlowButANearlyEmptyPoolAlarms) {
  Mine().Max_HP_case = 400;
  Frames(3);
  EXPECT_FALSE(IsLit(Hull()));
  // 99 is just under a quarter of 400. After 300 frames the alarm of the blow itself is long over,
  // so what is lit is the low pool.
  Mine().case_HP = 99;
  Frames(300);
  EXPECT_TRUE(IsLit(Hull()));
}

TEST_F(InfoBar, TheAlertBlinksForLessThanTwoSeconds) {
  Events::FightBAR_shadowAlpha = 1;
  Bar().AlertAF = 0.1f;
  // At 60 frames a second the alert still shows after 1.67 seconds and is gone by 1.83.
  Frames(100);
  EXPECT_TRUE(Bar().AlertAutoFight->Owner().IsActive());
  EXPECT_EQ(Events::FightBAR_shadowAlpha, 0);
  Frames(10);
  EXPECT_FALSE(Bar().AlertAutoFight->Owner().IsActive());
  EXPECT_EQ(Bar().AlertAF, 0);
}
