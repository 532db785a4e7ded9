/*
 * Tests the guns at bow and stern, which aim and fire by themselves. The fixture silences the
 * broadsides, so each ball in the world can be put down to these guns. Tests place ships ahead of
 * the player and let Watch run the frames and record when balls leave and whom they are meant for.
 * From this they check the aiming time, the spacing of a salvo, the reload and the reasons to hold
 * fire or stop.
 */
#include "game/core/log.h"
#include "game/ships/aditional_canons.h"
#include "game/ships/canon_ball.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "tests/ships/fleet_test.h"

namespace {

class Chasers : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    Ship::isDisabledEnemyFiring = Ship::isDisabledAutoShoot = true;
    // The bow looks south.
    Me().Owner().SetRotation({});
  }

  // The ship must carry a child of this name with such guns on it, since the result is
  // dereferenced unchecked.
  static AditionalCanons& GunsOf(const Ship& ship, const char* name = "BowChasers") {
    return *ship.Owner().Child(name)->Get<AditionalCanons>();
  }
  // A cutter has no such guns.
  static Ref<Ship> Cutter(int flag, float x, float z) {
    return Spawn(Class("Cutter"), {.Flag = flag, .SpounX = x, .SpounY = z});
  }

  // The frame counts from the start of the Watch call, and hits is the target that the ball had
  // when first seen.
  struct Shot {
    int frame;
    Ref<Ship> hits;
  };
  // The balls that leave within so many frames.
  static std::vector<Shot> Watch(int frames) {
    // Looks at the balls after each frame. One stays in the air for many frames, so those already
    // seen are remembered and count once.
    std::vector<Shot> shots;
    List<Ref<CanonBall>> seen;
    for (int frame = 0; frame < frames; ++frame) {
      Frames(1);
      for (CanonBall& ball : World::All<CanonBall>()) {
        if (seen.Contains(ball)) continue;
        seen.push_back(ball);
        shots.push_back({frame, ball.targetAsShip});
      }
    }
    return shots;
  }
};

}  // namespace

TEST_F(Chasers, AimForTwoSecondsFirePastAFriendAndReloadForTen) {
  Cutter(5, 0, -3);
  Ref<Ship> enemy = Cutter(105, 0, -6);
  Frames(1);
  // Enough of everything to outlast the salvo, or it would be cut short.
  enemy->SetFullHP(500, 500, 500);
  std::vector<Shot> shots = Watch(240);
  ASSERT_EQ(shots.size(), 4u);
  // Two seconds of aiming are 120 frames at 60 a second.
  EXPECT_GT(shots[0].frame, 120);
  EXPECT_NEAR(shots[3].frame - shots[0].frame, 46, 2);
  for (size_t i = 0; i < 4; ++i)
    EXPECT_EQ(shots[i].hits, i < 3 ? enemy : nullptr) << "the last one falls short";
  EXPECT_FALSE(GunsOf(Me()).MyTeleg->GetVisiblity);
  Frames(60);
  EXPECT_LT(enemy->parus_HP, enemy->Max_HP_parus);
  // The ten seconds run from the first ball, over 240 + 60 frames. If it left at frame 125, 175
  // frames or 2.92 seconds have passed and 7.08 are left.
  EXPECT_NEAR(GunsOf(Me()).Reload, 10 - (300 - shots[0].frame) / 60.0, 0.05);
}

TEST_F(Chasers, SternGunsLookAsternAndFireThreeBalls) {
  AditionalCanons& mine = GunsOf(Me());
  // Her bow guns bear on the galleon ahead, and their balls would be counted too.
  mine.SetEnabled(false);
  Ref<Ship> runner = Spawn(Class("Galleon"), {.Flag = 105, .SpounY = -5});
  std::vector<Shot> shots = Watch(240);
  ASSERT_EQ(shots.size(), 3u);
  EXPECT_EQ(shots[0].hits, B_Core::MyShip);
  EXPECT_GT(GunsOf(*runner, "SternChasers").Reload, 0);
}

TEST_F(Chasers, HoldTheirFireInALessonAndBeginToAimAnewWhenTheEnemySlipsOut) {
  Ref<Ship> enemy = Cutter(105, 0, -5);
  AditionalCanons& guns = GunsOf(Me());
  AditionalCanons::isDisabledAdditionalCannons = true;
  // Eight seconds would outlast the 180 frames here and the 60 below, yet the guns are aiming by
  // then: an old reload does not hold them back after a lesson.
  guns.Reload = 8;
  EXPECT_TRUE(Watch(180).empty());
  EXPECT_FALSE(guns.MyTeleg->GetVisiblity);

  AditionalCanons::isDisabledAdditionalCannons = false;
  Frames(60);
  EXPECT_TRUE(guns.MyTeleg->GetVisiblity);
  EXPECT_NEAR(guns.PrecisProc, 1, 0.02);
  // Two aside and five ahead is about 22 degrees off the bow, which is out of the cone, and the
  // aim gathered so far is lost.
  enemy->Owner().SetPosition(Beside(2, -5));
  Frames(20);
  EXPECT_EQ(guns.PrecisProc, 0);
}

TEST_F(Chasers, SpareWhomTheirShipCanBoard) {
  Ref<Ship> prize = Cutter(105, 0, -3);
  Frames(1);
  prize->debuf_P_freez = true;
  EXPECT_TRUE(Watch(180).empty());
  World::DestroyNow(Ref<Object>(prize->Owner()));
  // The same guns do fire at a ship that still has her sails, so the silence before was not for
  // want of readiness.
  Cutter(105, 0, -5);
  EXPECT_FALSE(Watch(180).empty());
}

TEST_F(Chasers, ASalvoEndsWithItsTargetAndSaysSoOnce) {
  Log::SetupLogger("std", "");
  Ref<Ship> enemy = Cutter(105, 0, -5);
  AditionalCanons& guns = GunsOf(Me());
  // Stops on the frame in which the salvo begins, so that its target vanishes with three balls
  // outstanding.
  for (int frame = 0; frame < 240 && guns.shoots == 0; ++frame) Frames(1);
  ASSERT_EQ(guns.shoots, 3);
  World::DestroyNow(Ref<Object>(enemy->Owner()));
  EXPECT_TRUE(Watch(60).empty());
  EXPECT_EQ(guns.shoots, 0);
  std::string log = Log::GetLogStrings(false, false), line = "TargetLinkSeconShoot is null";
  EXPECT_NE(log.find(line), std::string::npos);
  // The first and the last find agree, so the line was logged once and not on each frame.
  EXPECT_EQ(log.find(line), log.rfind(line));
}
