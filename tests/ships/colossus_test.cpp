/*
 * Tests the sea monster that hunts the player near the edge of the map. ColossusAttack decides
 * when a strike is due and keeps the count and the timer, while Colossus carries out a single
 * strike: it shows a telegraph first, then rises and hits what is in its zone. Tests either drive
 * the hunt through its timer or call the creature directly, then run frames until attacking goes
 * false. They check the trigger, the warning, the damage and the clean end of a strike.
 */
#include "game/ships/monsters/colossus.h"

#include "engine/physics/body.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/events/micro_event.h"
#include "game/online/v_network.h"
#include "game/save/achievement.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/telegraph.h"
#include "game/world/new_global_map.h"
#include "game/world/weather_controller.h"
#include "tests/ships/battered_test.h"

class ColossusTest : public BatteredTest {
 protected:
  void SetUp() override {
    BatteredTest::SetUp();
    Ship::isDisabledAutoShoot = true;
    // No camera of its own by default. The test of the camera sets a long duration instead.
    Settings().cinematicCameraDuration = 0;
  }

  static ColossusAttack& Hunt() { return *ColossusAttack::Instance; }
  static Colossus& Creature() { return *Hunt().colosus; }
  // The frame length is a parameter so that a strike can be played at a coarse rate. It gives up
  // after 1000 frames without complaint, so the checks that follow must notice a strike that has
  // not ended.
  static void ToTheEnd(double frame = 1 / 20.0) {
    for (int frames = 0; Creature().attacking && frames < 1000; ++frames) Frames(1, frame);
  }
  static int Standing() { return SavesManager::Fractions().fractionToPlayer[2]; }
};

TEST_F(ColossusTest, HuntsOnlyAtTheEdgeOfTheMap) {
  bool nothing = false;
  // Each row begins with one strike pending. A result of 2 means that the place adds one, 1 that
  // it is left as it was, 0 that it is called off. The flag in alsoTrue is raised for that row
  // alone, and nothing is a dummy for rows without one.
  const struct {
    float x, z;
    int sea;
    bool* alsoTrue;
    int count;  // after one was pending
  } cases[] = {{750, 370, 0, &nothing, 1},
               {0, -390, 0, &nothing, 2},
               {-770, 0, 1, &nothing, 2},
               {880, 0, 1, &nothing, 2},
               {800, 0, 2, &nothing, 2},
               {880, 0, 2, &nothing, 0},
               {0, 390, 3, &nothing, 0},
               {0, 390, 0, &Events::InTown, 0},
               {0, 390, 0, &NewGlobalMap::MapShowed, 0},
               {0, 390, 0, &V_Network::TournamentSpectator, 1},
               {0, 390, 0, &MicroEvent::ANY_MICRO_EVENT, 2},
               {0, 0, 0, &MicroEvent::ANY_MICRO_EVENT, 0}};
  for (const auto& c : cases) {
    // Chosen so that her position plus the offset gives the place in the table, without moving the
    // ship.
    NewGlobalMap::OFFSET = Vec3{c.x, 0, c.z} - Me().Owner().Position();
    Profile().map.currentMapNumber = c.sea;
    ColossusAttack::AttackCount = 1;
    WeatherController::RAIN = false;
    *c.alsoTrue = true;
    Hunt().OnFrame();
    *c.alsoTrue = false;
    EXPECT_EQ(ColossusAttack::AttackCount, c.count) << &c - cases;
    // Rain goes with pending strikes, and was switched off before the row.
    EXPECT_EQ(WeatherController::RAIN, c.count > 0) << &c - cases;
  }
}

TEST_F(ColossusTest, EveryStrikeWarnsFirstAndIsCountedOnce) {
  Ready(Bare(0, true, 30));
  Ship::isLockedMyShipHP = true;
  ColossusAttack::AttackCount = 3;
  for (int left : {2, 1, 0}) {
    // The last strike comes after an unload and a new preload, which must not lose the count.
    if (left == 0) {
      Hunt().Unload();
      Hunt().Preload();
    }
    Me().SetFullHP(600, 500, 300);
    // The lot may fall on the tower, which costs a frame each time.
    ColossusAttack::collosus_attack_timer = 0;
    for (int frames = 0; !Creature().attacking && frames < 30; ++frames) Frames(1);
    // Almost three seconds in, there is still just the warning and no body to be seen.
    Seconds(2.9);
    ASSERT_TRUE(Creature().attacking && Creature().AttackMe);
    EXPECT_TRUE(Creature().MyTelegraph->GetVisiblity);
    EXPECT_FALSE(Creature().MyCollosus->IsActive());
    ToTheEnd();
    EXPECT_EQ(ColossusAttack::AttackCount, left);
    EXPECT_GT(ColossusAttack::collosus_attack_timer, 14);
  }
}

TEST_F(ColossusTest, HitsWhatIsInItsZoneOnceAtAnyFrameRate) {
  Ship &near = Foe(1), &far = Foe(6);
  // At three frames a second a whole phase may pass in one step, yet the blow has to land exactly
  // once.
  for (double frame : {1 / 60.0, 1 / 3.0}) {
    for (Ship* ship : {&near, &far}) ship->SetFullHP(2000, 2000, 2000);
    Me().SetFullHP(500, 300, 300);
    near.Owner().SetPosition(Beside(1, 0));
    // The blow of the round before has set both ships moving.
    near.rigidBody->velocity = Me().rigidBody->velocity = {};
    near.lastHitedBy = Me();
    int standing = Standing();
    Hunt().PutCollosus(Beside(0.5f, 0));
    ToTheEnd(frame);
    // The men that he has lost take a few more points with them.
    EXPECT_NEAR(Me().case_HP.Get(), 500 - 325, 40);
    // Hull, sails and crew lose 175, 100 and 75. A second blow would double this.
    EXPECT_EQ(PoolsOf(near), (Pools{1825, 1900, 1925}));
    EXPECT_EQ(PoolsOf(far), (Pools{2000, 2000, 2000}));
    EXPECT_EQ(near.lastHitedBy, B_Core::MyShip);
    // They lay 1 apart with the colossus between them, so it has pushed them away from each other.
    EXPECT_GT((near.Owner().Position() - Me().Owner().Position()).Length(), 1.2f);
    EXPECT_EQ(Standing(), standing + 5);
    // The colossus was another player's.
    EXPECT_EQ(ColossusAttack::AttackCount, 0);
  }
}

TEST_F(ColossusTest, MissesWhoHasLeftItsZone) {
  int hull = Me().case_HP;
  Creature().Atack(true, Beside(0, 0));
  // Late in the warning but before the blow. Who is hit depends on where she is when it falls, not
  // on where she was when it began.
  Seconds(4.5);
  Me().Owner().SetPosition(Beside(2, 0));
  ToTheEnd();
  EXPECT_EQ(Me().case_HP.Get(), hull);
}

TEST_F(ColossusTest, CountsThePlayersDeathAndLeavesClaws) {
  auto deaths = [] {
    return Profile().achievements.achievementValues[static_cast<int>(Achievement::LeviathanDeaths)].Get();
  };
  for (int strikes = 0; strikes < 6; ++strikes) {
    // Refilled before each strike, so she survives all six and no death may be counted.
    Me().SetFullHP(500, 300, 300);
    Creature().Atack(true, Beside(0, 0));
    ToTheEnd(0.25);
  }
  EXPECT_GT(InHold("leviatans_claw"), 0);
  EXPECT_EQ(deaths(), 0);
  Me().case_HP = 10;
  Creature().Atack(true, Beside(0, 0));
  Seconds(6);
  EXPECT_EQ(deaths(), 1);
}

TEST_F(ColossusTest, GoesAtOnceWithItsCameraWhenTheMapIsShown) {
  // Long enough for the camera still to be running when the map opens.
  Settings().cinematicCameraDuration = 100;
  ColossusAttack::AttackCount = 2;
  Hunt().StartAtack();
  Seconds(4);
  ASSERT_TRUE(Auto_camera::Rakurs);
  Hunt().PutCollosus({});
  EXPECT_GE(ColossusAttack::collosus_attack_timer, 25);

  // One frame has to end the strike, its camera and the pending count of 2 together, and leave the
  // map's camera in charge.
  NewGlobalMap::MapShowed = true;
  Frames(1);
  EXPECT_FALSE(Creature().attacking || Creature().Owner().IsActive() || Auto_camera::Rakurs);
  EXPECT_EQ(ColossusAttack::AttackCount, 0);
  EXPECT_EQ(V_camera::CurCamera->Owner().Name(), V_camera::MapCamera);
}
