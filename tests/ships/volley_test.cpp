/*
 * Checks volleys from aiming to the hit, for the player's guns and the computer's. CTRL_Shoot
 * settles a volley at once: it fills canonBalls on the firing side, with hit or miss already fixed
 * in each ball, and sets Zalp to the number still waiting. The balls then leave one by one over
 * the next frames, from the end of the list, and the player's cost a piece of the stock each. So
 * tests read precision and hits straight after the call, but step frames before they look at
 * stock, damage or recoil.
 */
#include "engine/base/text.h"
#include "engine/interface/canvas.h"
#include "game/control/auto_camera.h"
#include "game/core/in_game_events.h"
#include "game/ui/v_ui_popup_text.h"
#include "game/world/weather_controller.h"
#include "tests/ships/guns_test.h"

namespace {

int heard = 0;
void Hear(InGameEventValue) { ++heard; }

class Volleys : public GunsTest {
 protected:
  // A negative precision or number of balls means that none is given and CTRL_Shoot finds its own.
  static int Shoot(bool left, bool right, float precision = -1, int balls = -1) {
    return Me().CTRL_Shoot(*NewControlling::SelectedAmunition, left, right, 1, true, precision, balls);
  }
  static int Hits(const Broadside& side) {
    return static_cast<int>(
        std::ranges::count_if(side.canonBalls, [](const Ref<CanonBall>& ball) { return !ball->ToWater; }));
  }
};

// ---- firing

TEST_F(Volleys, TheAnswerTellsWhichSidesFired) {
  Ship &port = Abeam(Me().left, 3), &starboard = Abeam(Me().right, 3);
  heard = 0;
  InGameEventManager::Subsribe(InGameEvents::OnPlayerShoot, Hears<&Hear>());
  EXPECT_EQ(Shoot(true, false), 1);
  // The left side answers 1, the right -1 and none 0; when both fire, the -1 of the right stands.
  EXPECT_EQ(Shoot(true, true), -1);

  starboard.FracIndex = Me().FracIndex + 50;
  EXPECT_EQ(Shoot(false, true), 0);
  ++starboard.FracIndex;
  EXPECT_EQ(Shoot(false, true), -1);
  port.DEFEATED = true;
  EXPECT_EQ(Shoot(true, false), 0);
  // Raised once for each call, also for the two that fired nothing.
  EXPECT_EQ(heard, 5);
  port.DEFEATED = false;

  Tovar unknown = Goods("AmmoB02");
  for (int look : {-1, B_Core::MySelf->AllSnarTypeList.Count()}) {
    unknown._UnvrsalSysIndex = look;
    EXPECT_EQ(Me().CTRL_Shoot(unknown, true, true, 1, true), 0);
  }

  Me().left.Zalp = Me().right.Zalp = 0;
  Me().UnderAbordage = starboard;
  EXPECT_EQ(Shoot(true, true), 0);
  // The answer is 0 and yet the left side is loaded: only the side towards the ship in
  // UnderAbordage holds its fire.
  EXPECT_GT(Me().left.Zalp, 0);
  EXPECT_EQ(Me().right.Zalp, 0);
}

TEST_F(Volleys, PrecisionFollowsRangeTargetAndWeatherAndIsCounted) {
  ShipParams slim = Class("Galleon");
  slim._PrecissionOnUs = 50;
  Abeam(Me().left, Me().left.Telegraph_->Radius * 0.85f, slim);
  Me().ShootPrecission_z = 130;
  WeatherController::WEA_PrecissinOffset = 0.8f;
  Me().CTRL_Shoot(Goods("AmmoK02"), true, false, 0.5f, true, -1, 10);
  EXPECT_FLOAT_EQ(Me().left.Zalp_Precission, 20);
  Me().CTRL_Shoot(Goods("AmmoP01"), true, false, 0.5f, true, 75, 4);
  // A given precision is taken as it is, though range, target and weather had brought the reckoned
  // one down to 20.
  EXPECT_EQ(Me().left.Zalp_Precission, 75);

  const SaveDataStatistics& counted = Profile().statistics;
  EXPECT_EQ(counted.canonballsShoot, 14);
  EXPECT_EQ(counted.HAWK_far_shoot, 14);
  EXPECT_EQ(counted.SPIDER_knipp_canonb, 10);
  EXPECT_EQ(counted.SNAKE_pois_canonb, 4);
  EXPECT_EQ(counted.canonballsMiss, 2 + 3);
}

TEST_F(Volleys, EachBallIsDecidedAtOnce) {
  Ship& foe = Abeam(Me().left, 3);
  Shoot(true, false, 100, 50);
  EXPECT_EQ(Hits(Me().left), 50);
  for (const Ref<CanonBall>& ball : Me().left.canonBalls)
    EXPECT_EQ(ball->FlyTo->Parent(), foe.MyShootTargets);

  foe.Spoted_weak_areas = true;
  // At 85 alone the odds of fifty hits in a row are about 0.0003, so the spotted weak areas must
  // add the missing 15.
  Shoot(true, false, 85, 50);
  EXPECT_EQ(Hits(Me().left), 50);
  Me().BlindTimer = 5;
  Shoot(true, false, 100, 50);
  EXPECT_LT(Hits(Me().left), 7);
}

// ---- releasing

TEST_F(Volleys, BallsLeaveTheirSideOneByOneAndEachCostsAPiece) {
  for (Broadside* side : {&Me().left, &Me().right}) {
    Abeam(*side, 4);
    int stock = Stock(), frames = 0;
    Shoot(side->isLeft, !side->isLeft, 50, 8);
    for (int waiting = 8; waiting > 0 && frames < 90; ++frames) {
      Frames(1);
      if (Waiting(*side) == waiting) continue;
      // Just one ball may leave in a frame; two at once would make the count differ from the next
      // lower one.
      ASSERT_EQ(Waiting(*side), --waiting);
      EXPECT_EQ(Me().Owner().ToLocal(side->CurrentBall()->Owner().Position()).x > 0, side->isLeft);
    }
    EXPECT_GT(frames, 7 * 2);
    EXPECT_EQ(Stock(), stock - 8);
    EXPECT_EQ(Helm().SelectedAmunText->Text(), Stock().ToString());
  }
}

TEST_F(Volleys, TheLastPieceCutsBothVolleysAndAnotherKindIsLoaded) {
  const Tovar* fired = NewControlling::SelectedAmunition;
  Abeam(Me().left, 4);
  Abeam(Me().right, 4);
  Stock() = 3;
  Shoot(true, true, 50, 8);
  Frames(100);
  EXPECT_EQ(Waiting(Me().left) + Waiting(Me().right), 16 - 3);
  EXPECT_TRUE(NewControlling::SelectedAmunition);
  EXPECT_NE(NewControlling::SelectedAmunition, fired);
}

TEST_F(Volleys, WhatWaitsLeavesBeforeTheNextVolleyAndCostsItsOwnKind) {
  Profile().AddTovarUNIVERSAL(Goods("AmmoK02")._SysIndex, 30, SaveDataProfile::Hold, false, false);
  Abeam(Me().left, 5);
  Abeam(Me().right, 5);
  auto inHold = [](const char* id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); };
  std::string first = NewControlling::SelectedAmunition->_ID;
  int round = inHold(first.c_str()), chain = inHold("AmmoK02");
  Shoot(true, false, 50, 8);
  Frames(1);
  Ref<CanonBall> last = Me().left.canonBalls[0];
  Helm().ChooseAmunition(StackOf("AmmoK02"));
  Shoot(false, true, 50, 8);
  Frames(1);
  EXPECT_FALSE(last->Owner().IsActive());
  // The new volley sends off what still waits on the left within the call, so the last ball is out
  // before another frame runs. Those eight cost the old kind; the volleys fired after the change
  // cost the new one, 8 + 4 = 12.
  Shoot(true, false, 50, 4);
  EXPECT_TRUE(last->Owner().IsActive());
  EXPECT_EQ(inHold(first.c_str()), round - 8);
  Frames(90);
  EXPECT_EQ(inHold("AmmoK02"), chain - 12);
}

TEST_F(Volleys, GreatShipsHaveFiredBeforeTheyAreLoadedAgain) {
  Abeam(Me().left, 5);
  Stock() = 100;
  Shoot(true, false, 50, 60);
  Frames(60);
  EXPECT_GT(Waiting(Me().left), 20);
  Frames(80);
  EXPECT_EQ(Waiting(Me().left), 0);
}

TEST_F(Volleys, ShipsAndBallsMayGoInTheMiddleOfOne) {
  Ship& foe = Abeam(Me().left, 4);
  Ref<Object> gone = foe.Owner();
  foe.right.Telegraph_->MyTargets[0] = Me();
  ASSERT_EQ(foe.CTRL_Shoot(Goods("AmmoB02"), false, true, 1, true), -1);
  Shoot(true, false, 50, 12);
  World::DestroyNow(Ref<Object>(Me().left.canonBalls[10]->Owner()));
  // The count now runs past the list of 12 and the ball at 10 is gone, so the release has to get
  // over places 13, 12 and 10 before it comes to 8.
  Me().left.Zalp = 14;
  ASSERT_TRUE(Until([] { return Me().left.Zalp == 8; }));
  World::DestroyNow(gone);
  Frames(90);
  EXPECT_EQ(Me().left.Zalp, 8);
  EXPECT_EQ(CountOf<CanonBall>(), 8);
}

TEST_F(Volleys, FromTheDeckItsGunsFireFirstAndRecoil) {
  Abeam(Me().left, 4);
  Auto_camera::FirstPerson = true;
  Shoot(true, false, 50, 5);
  for (int gun : {3, 4, 5}) {
    EXPECT_EQ(Me().Otbros[gun], 0);
    // With five balls, gun 3 has fired when 4 wait, gun 4 at 3 and gun 5 at 2. The recoil is read
    // in that very frame, before it can ease off.
    ASSERT_TRUE(Until([&] { return Me().left.Zalp == 7 - gun; }));
    EXPECT_LT(Me().Otbros[gun], -0.5f);
  }
  Frames(30);
  EXPECT_EQ(Me().Otbros[0], 0);
}

TEST_F(Volleys, TheFirstHitTellsTheDamageOfAll) {
  Ship& foe = Abeam(Me().left, 4);
  int hull = foe.case_HP, blow = foe.GetDmgCaseWithDefence(NewControlling::SelectedAmunition->_damage_case);
  Shoot(true, false, 100, 5);
  auto number = [&] { return foe.MyMarker->GetBelow<V_UI_popup_text>(); };
  ASSERT_TRUE(Until([&] { return foe.case_HP < hull; }));
  ASSERT_TRUE(number());
  // The number sums up the five hits at the first of them, while her hull has lost just one blow
  // so far.
  EXPECT_EQ(number()->Get<Label>()->Text(), ToText(5 * blow));
  EXPECT_EQ(foe.case_HP, hull - blow);
}

// A first evening's fights would be over before they begin.
TEST_F(Volleys, NobodyIsBeatenByTheFirst) {
  Ship& foe = Abeam(Me().left, 4, Class("Cutter"));
  for (bool isBeaten : {false, true}) {
    Shoot(true, false, 100, 40);
    Until([] { return Me().left.Zalp == 0; });
    Frames(90);
    EXPECT_EQ(foe.DEFEATED, isBeaten);
  }
}

// ---- aiming

TEST_F(Volleys, AimBuildsUpByRangeAndFadesWithoutATarget) {
  NewControlling::PrecissionShootTime = 100;
  Broadside& side = Me().right;
  for (auto [share, pace] : {std::pair{0.25f, 4.0f}, {0.5f, 2.0f}, {0.85f, 1.4f}}) {
    Ship& foe = Abeam(side, side.Telegraph_->Radius * share);
    side.PrecissionTime = 10;
    Frames(30);
    // Half a second at pace 4 brings 10 to 12. Fading goes at three quarters of the pace, so the
    // same time takes 10 down to 8.5.
    EXPECT_NEAR(side.PrecissionTime, 10 + pace / 2, 0.01);
    foe.canBeTargeted = false;
    ASSERT_TRUE(Until([&] { return !side.AimedAt(); }));
    side.PrecissionTime = 10;
    Frames(30);
    EXPECT_NEAR(side.PrecissionTime, 10 - pace * 0.75f / 2, 0.01);
  }
}

TEST_F(Volleys, TheRingOnTheTargetIsSteadyAndGoesWithTheAim) {
  Ship& foe = Abeam(Me().left, 2);
  Image& ring = *foe.PrecisionImage();
  auto told = [&] { return ring.Owner().Child(1)->Get<Label>()->Text(); };
  // Looked at in each of 120 frames, as a flicker would be missed by a single look at the end.
  for (int frame = 0; frame < 120; ++frame, Frames(1)) ASSERT_TRUE(ring.Owner().IsActive()) << frame;
  EXPECT_EQ(ring.fill, 1);

  for (auto [precision, chance] : {std::pair{-40, "0%"}, {300, "100%"}}) {
    ConfigPanel::__ShootZone_Precis = precision;
    Frames(2);
    EXPECT_EQ(told(), chance);
  }

  foe.canBeTargeted = false;
  // A lost target leaves the ring fading with no number in it; it is hidden a frame after the
  // ammunition is taken away.
  ASSERT_TRUE(Until([&] { return ring.fill < 1; }));
  EXPECT_TRUE(ring.Owner().IsActive());
  EXPECT_EQ(told(), "");
  EXPECT_LT(ring.Get<CanvasGroup>()->alpha, 1);
  NewControlling::SelectedAmunition = nullptr;
  Frames(1);
  EXPECT_FALSE(ring.Owner().IsActive());
}

TEST_F(Volleys, TheRingTellsTheChanceByWhichTheBallsAreDecided) {
  ShipParams slim = Class("Galleon");
  slim._PrecissionOnUs = 80;
  Ship& foe = Abeam(Me().left, Me().left.Telegraph_->Radius * 0.85f, slim);
  WeatherController::WEA_PrecissinOffset = 0.8f;
  Frames(30);
  std::string told = foe.PrecisionImage()->Owner().Child(1)->Get<Label>()->Text();
  Helm().Manual_Shoot();
  EXPECT_EQ(told, ToText(RoundEven(Me().left.Zalp_Precission)) + "%");
}

TEST_F(Volleys, ThePlayersGunsFireByThemselvesAtFullAim) {
  Settings().autoshoot = Ship::isDisabledAutoShoot = true;
  Broadside& side = Me().left;
  Abeam(side, 4);
  // Three seconds bring full aim and still no shot: isDisabledAutoShoot wins over the autoshoot
  // setting.
  Frames(180);
  EXPECT_EQ(side.PrecissionTime, NewControlling::PrecissionShootTime);
  EXPECT_FALSE(side.Target);

  Ship::isDisabledAutoShoot = false;
  // From no aim, ten frames are too few, so the side must first aim anew.
  side.PrecissionTime = 0;
  Frames(10);
  EXPECT_FALSE(side.Target);
  ASSERT_TRUE(Until([&] { return side.Zalp > 0; }));
  EXPECT_EQ(side.ZalpMAX, ConfigPanel::__CanonsShootCount);
  EXPECT_EQ(side.AUTO_reload, 0);
  EXPECT_FALSE(side.IsZoneShown());
}

TEST_F(Volleys, TheComputerFiresWhenLoadedAndAimedWithWhatItHas) {
  ShipParams chainOnly = Class("Brig"), unarmed = chainOnly;
  chainOnly.Amunition_case = chainOnly.Amunition_team = nullptr;
  unarmed.Amunition_case = unarmed.Amunition_paru = unarmed.Amunition_team = nullptr;
  Ship &foe = Abeam(Me().left, 3, chainOnly), &harmless = Abeam(Me().right, 4, unarmed);
  Ship::isDisabledEnemyFiring = false;
  // AUTO_reload counts up and is one second short: at 55 frames the zone is hidden, at 145 it
  // shows without a target yet, and ten frames later the volley is ordered.
  foe.right.AUTO_reload = static_cast<float>(chainOnly.Base_Reload) - 1;
  foe.right.PrecissionTime = 0;
  harmless.left.AUTO_reload = 100;

  Frames(55);
  EXPECT_FALSE(foe.right.IsZoneShown());
  Frames(90);
  EXPECT_TRUE(foe.right.IsZoneShown());
  EXPECT_FALSE(foe.right.Target);
  Frames(10);
  EXPECT_EQ(foe.right.Target, &Me().Owner());
  EXPECT_EQ(foe.right.Zalp_CANON_TOVAR, chainOnly.Amunition_paru);
  EXPECT_EQ(foe.right.canonBalls.Count(), chainOnly.Base_Shoot_count);
  EXPECT_GT(B_Core::AlarmBellT, 0);
  EXPECT_FALSE(foe.right.IsZoneShown());
  EXPECT_FALSE(harmless.left.Target);
}

TEST_F(Volleys, ALockedShipTurnsItsGunsToTheTarget) {
  Ref<Object> mark = Object::Create("Mark");
  struct Case {
    bool isLeft;
    Vec3 place;  // the bow looks along -z
    float turn;
  };
  for (Case c :
       {Case{true, {5, 0, -2}, 1}, {true, {5, 0, 2}, -1}, {false, {-5, 0, -2}, -1}, {false, {-5, 0, 2}, 1}}) {
    mark->SetPosition(Me().Owner().ToWorld(c.place));
    // In the left cases both sides have the mark, so the left one must win; its turn is the
    // opposite of the right's.
    Me().left.Target = c.isLeft ? mark : nullptr;
    Me().right.Target = mark;
    Me().LockOnTarget();
    // The mark stands 2 along for 5 abeam, and atan(2/5) is 21.8 degrees off the beam.
    EXPECT_NEAR(Me().Ship_RotationChange, c.turn * 21.8f * 45 / 60, 0.3);
  }
}

}  // namespace
