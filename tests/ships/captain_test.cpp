// The computer at the helm, and in a tower.

#include "engine/data/files.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/ships/aditional_canons.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship.h"
#include "game/ships/tactics.h"
#include "game/ships/telegraph.h"
#include "game/ui/v_notify.h"
#include "tests/ships/fleet_test.h"

namespace {

// Positions are on a plane with the enemy at the origin and the captain at z = distance. Around 4
// the course lies square to the enemy. For id 5 one unit more turns him 25 degrees inwards, one
// less 25 outwards: 65 at 5, 90 at 4, 115 at 3. Near 8 he points almost at the enemy under full
// sail.
TEST(Tactics, EachRoleShowsItsSideWhenNearAndComesUpWhenFar) {
  V_math table;
  table.OnCreated();
  // The enemy lies due south, at the heading 0; the captain's own side is east.
  struct {
    int id;
    float distance, comes, heading, sails;
  } cases[] = {
      // Coming straight on, and near enough to keep abeam: neither nearer nor farther.
      {0, 4, 0, -90, 0.75f},
      {1, 4, 0, 90, 0.42f},
      // He shows the side that lies there already, edges nearer, and makes room.
      {5, 4, 80, 90, 0.52f},
      {5, 5, 80, 65, 0.52f},
      {5, 3, 80, 115, 0.52f},
      {0, 7.8f, 0, 12.3f, 1},
      {1, 8.2f, 0, 9.7f, 1},
      {5, 7.9f, 0, -8.6f, 1},
  };
  for (auto [id, distance, comes, heading, sails] : cases) {
    Tactics::Course course =
        Tactics::Attack(*Tactics::RoleOf(id), {{0, distance}, {0, 0}, comes * DegToRad, 1.4f, Pi / 2});
    EXPECT_NEAR(course.heading * RadToDeg, heading, 0.2) << id << " at " << distance;
    EXPECT_EQ(course.sails, sails) << id << " at " << distance;
  }
  // An id below zero has no role, so whoever dereferences the result must have a valid id.
  EXPECT_FALSE(Tactics::RoleOf(-1));
}

// The enemy starts 10 away and moves sideways at the given pace. The lead is the arc tangent of
// that pace: 0.8 gives 38.7 degrees and 1.2 gives 50.2. A pace of 0.2 gets no lead. A reach of 12
// covers the 10 between them and eases 50.2 to 40, while a reach of 9 falls short and changes
// nothing.
TEST(Tactics, WhoeverSailsOnHeHeadsOffAndFiresAtWhomHeCannotCatchFromAfar) {
  V_math table;
  table.OnCreated();
  struct {
    float pace, reach, heading;
  } cases[] = {{0.2f, 12, 0}, {0.8f, 12, 38.7f}, {1.2f, 0, 50.2f}, {1.2f, 12, 40}, {1.2f, 9, 50.2f}};
  for (auto [pace, reach, heading] : cases) {
    Tactics::Encounter encounter{.ship = {0, 10}, .enemy = {0, 0}, .velocity = {-pace, 0}, .reach = reach};
    EXPECT_NEAR(Tactics::Attack({.closeWithin = 60, .sheer = -1}, encounter).heading * RadToDeg, heading, 0.2)
        << pace << " " << reach;
  }
}

// Guns are silent unless a test turns isDisabledEnemyFiring off again, so the other tests see pure
// sailing.
class Captains : public FleetTest {
 protected:
  static constexpr int Friend = 0, Foe = 105;

  // Away from the islets.
  void SetUp() override {
    FleetTest::SetUp();
    Me().Owner().SetPosition({200, 0, 0});
    Ship::isDisabledEnemyFiring = AditionalCanons::isDisabledAdditionalCannons = true;
  }

  // hasCaptain hands the helm to the computer. A ship from plain Spawn is left without it and
  // serves as a passive target.
  static Ref<Ship> Manned(const char* id, int flag, float x, float z, float heading = 0) {
    Ref<Ship> ship =
        Spawn(Class(id), {.Flag = flag, .SpounX = x, .SpounY = z, .Angle = heading, .TargetSpped = 0.7f});
    ship->hasCaptain = true;
    return ship;
  }
  // The flag is set on the copy, not on the loaded template, so each tower can take its own side.
  static Ref<Ship> Tower(int flag, float x, float z) {
    Ref<Ship> tower =
        World::Copy(*Assets::Load<Template>("Ships/tower"), Pose{Beside(x, z), {}})->Get<Ship>();
    tower->FlagIndex = flag;
    return tower;
  }

  static float Distance(const Ship& a, const Ship& b) {
    return (a.Owner().Position() - b.Owner().Position()).Length();
  }
  // In long frames, which sail like short ones.
  static void Seconds(int count) { Frames(count * 20, 0.05); }
  // Checks before each frame and once more at the end, so a condition that already holds costs no
  // time. It runs twice on success and must bear being repeated.
  template <class Condition>
  static bool Within(int seconds, Condition holds) {
    for (int frame = 0; frame < seconds * 20 && !holds(); ++frame) Frames(1, 0.05);
    return holds();
  }
};

TEST_F(Captains, EveryRoleComesFromAfarAndKeepsTheEnemyAbeamAtItsDistance) {
  for (int role : {3, 4, 5}) {
    SCOPED_TRACE(role);
    Ref<Ship> brig = Manned("Brig", Foe, 0, 20, 90);
    // The role is picked through the id, as with RoleOf in the first test.
    brig->UniqueID = role;
    ASSERT_TRUE(Within(70, [&] { return Distance(*brig, Me()) < 6.5f; }));
    int abeam = 0;
    for (int second = 0; second < 40; ++second) {
      Seconds(1);
      ASSERT_GT(Distance(*brig, Me()), 0.8f);
      ASSERT_LT(Distance(*brig, Me()), 10);
      // Her place in the brig's own axes: x is to the side, z along the keel. A second counts as
      // abeam when she is more than about 35 degrees off the keel line: 3 aside and 4 along
      // counts, as 3 > 2.8.
      Vec3 way = brig->Owner().ToLocal(Me().Owner().Position());
      abeam += std::fabs(way.x) > 0.7f * std::fabs(way.z);
    }
    EXPECT_GT(abeam, 15);
    // The next role must meet the player alone, without the last brig about.
    Ship::ClearShips();
  }
}

// Or both would sail round each other, and nobody could fire.
TEST_F(Captains, HeComesStraightFromAfar) {
  // He starts broadside on, once to each side, so he has to turn towards her first.
  for (float heading : {90.0f, 270.0f}) {
    Ref<Ship> brig = Manned("Brig", Foe, 0, 24, heading);
    float offBow = 0;
    for (int second = 0; Distance(*brig, Me()) > 12; ++second) {
      ASSERT_LT(second, 60);
      Seconds(1);
      Vec3 way = brig->Owner().ToLocal(Me().Owner().Position());
      // Ahead is negative z, hence the sign: 1 aside and 10 ahead gives 5.7 degrees. Each second
      // overwrites the value, so what is judged is the last reading, taken as he passes 12.
      offBow = std::atan2(std::fabs(way.x), -way.z) * RadToDeg;
    }
    EXPECT_LT(offBow, 25) << heading;
    EXPECT_EQ(brig->Ship_TargetSpeed, 1);
    Ship::ClearShips();
  }
}

TEST_F(Captains, HeStaysWithHisEnemyUntilThatOneIsOutOfTheFight) {
  Ref<Ship> ally = Manned("Brig", Friend, 5, 0), first = Spawn(Foe, 12, 0), second = Spawn(Foe, 14, 0);
  // These frames let the ally choose the first foe, 7 away, before the two foes change places.
  Frames(2);
  // Now the second foe is 3 from the ally and the first is 10, so choosing simply by distance
  // would switch.
  second->Owner().SetPosition(Beside(8, 0));
  first->Owner().SetPosition(Beside(15, 0));
  Frames(1);
  EXPECT_EQ(ally->NearestEnemyShip, first);
  // The field holds the squared distance: 10 away gives 100.
  EXPECT_NEAR(ally->NearestEnemyShip_dst, 100, 2);

  first->ESC_SURREND = true;
  Frames(1);
  EXPECT_EQ(ally->NearestEnemyShip, second);

  // With nothing left to do he sails away.
  second->DEFEATED = true;
  Seconds(40);
  EXPECT_GT(Distance(*ally, Me()), 15);
}

TEST_F(Captains, ABeatenCaptainFleesAndGivesUpOnlyWhenHeHasGotAway) {
  Ref<Ship> brig = Manned("Brig", Foe, 6, 0), stubborn = Manned("Brig", Foe, -6, 0);
  Seconds(1);
  // With hulls at 99, a threshold of 100 makes the brig give up the fight, and 0 keeps the
  // stubborn one in it.
  brig->AI_surrender_value = 100;
  stubborn->AI_surrender_value = 0;
  brig->case_HP = stubborn->case_HP = 99;
  brig->parus_HP = brig->Max_HP_parus.Get() * 3 / 4;
  // A reference to the live colour, so that the later check sees the change. The old red has to be
  // copied before the surrender.
  const Color& bar =
      brig->MyMarker->Get<SeaMarker>()->HullBar->Owner().Child(0)->Child(0)->Get<Image>()->color;
  float red = bar.r;

  Frames(1);
  EXPECT_FLOAT_EQ(brig->Ship_TargetSpeed, 0.12f) << "most of her men are at the pumps";
  ASSERT_TRUE(Within(90, [&] { return brig->ESC_SURREND; }));
  // He strikes just after leaving the radius of the player's broadside, not while he can still be
  // hit.
  EXPECT_GT(Distance(*brig, Me()), Me().left.Telegraph_->Radius);
  EXPECT_LT(Distance(*brig, Me()), Me().left.Telegraph_->Radius + 2);
  Seconds(1);
  EXPECT_FLOAT_EQ(brig->Ship_TargetSpeed, 0.8f);
  // The red is averaged with white and then halved: 1 would become 0.5, and 0 would become 0.25.
  EXPECT_FLOAT_EQ(bar.r, (red + 1) / 4);
  EXPECT_EQ(V_Notify::singletone->NotifyIcon[0]->GetSprite(), V_Notify::singletone->Escape);
  EXPECT_FALSE(stubborn->ESC_SURREND);
  EXPECT_TRUE(Within(30, [&] { return Distance(*stubborn, Me()) < 9; }));
}

TEST_F(Captains, HeRushesAPlayerWhoseSailsAreInRags) {
  Ref<Ship> brig = Manned("Brig", Foe, 0, 8);
  Me().debuf_P_freez = true;
  Ship::isDisabledAbordage = false;
  // Captains who fight with guns hold off at about 4, so 2.5 shows that he has come for something
  // else.
  ASSERT_TRUE(Within(30, [&] { return Distance(*brig, Me()) < 2.5f; }));
  EXPECT_EQ(brig->Ship_TargetSpeed, 0.5f);
  // Neither side has its alarm running, so he is not preparing a broadside as he closes.
  EXPECT_LE(std::max(brig->AlarmSygnal_L_2sec, brig->AlarmSygnal_R_2sec), 0);
}

// He would wait for minutes until she has sunk him.
TEST_F(Captains, HeSoonBoardsWhoeverHasNeitherSailsNorShot) {
  // Takes out the whole count of each kind, which leaves the hold without any of the three.
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02"})
    Profile().DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id),
                                Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold),
                                SaveDataProfile::Hold);
  Ship::isDisabledAbordage = false;
  for (const char* id : {"Cutter", "Galleon"}) {
    Ref<Ship> enemy = Manned(id, Foe, 2, 14, 160);
    Frames(1);
    enemy->team_HP = enemy->Max_HP_team / 2;
    Me().parus_HP = 0;
    Me().debuf_P_freez = true;
    EXPECT_TRUE(Within(50, [&] { return Me().UnderAbordage == enemy; })) << id;
    // Cleared before the ships go, or the next round would begin with a boarding already under
    // way.
    Me().UnderAbordage = nullptr;
    Ship::ClearShips();
  }
}

TEST_F(Captains, HeSailsRoundAnIsletThatLiesBetweenHimAndHisEnemy) {
  constexpr Vec3 islet{24, 0, 20};
  PutIslet(islet)->SetLocalScale({1.3f, 1.3f, 1.3f});
  Me().Owner().SetPosition(islet - Forward * 10);
  // Slightly to one side, dead in line and slightly to the other, so that he has to find a way
  // round from each.
  for (float x : {-1.0f, 0.0f, 1.5f}) {
    Ref<Ship> galleon = Manned("Galleon", Foe, x, 22);
    float nearest = 100;
    // The condition also records the closest approach to the islet's centre on each frame. Taking
    // a minimum is harmless when Within repeats it.
    EXPECT_TRUE(Within(120, [&] {
      nearest = std::min(nearest, (galleon->Owner().Position() - islet).Length());
      return Distance(*galleon, Me()) < 6.5f;
    })) << x;
    EXPECT_GT(nearest, 2.9f) << x;
    Ship::ClearShips();
  }
}

TEST_F(Captains, HeFendsOffAHullThatDriftsIntoHis) {
  Ref<Ship> his = Manned("Brig", Friend, 5, 0), hulk = Spawn(Friend, 5.6f, 0);
  Frames(2);
  constexpr float drifts = 0.15f;
  float fastest = 0;
  for (int frame = 0; frame < 180; ++frame) {
    // His own way is stopped each frame and the hulk is pushed at him anew, so sideways speed is
    // what remains to be measured.
    his->Ship_CurrentSpeed = 0;
    hulk->rigidBody->velocity.x = -drifts;
    Frames(1);
    fastest = std::max(fastest, -his->rigidBody->velocity.x);
  }
  // A hull that is merely shoved would not outrun the 0.15 of the hulk. Passing 0.18 means that he
  // moves off by himself.
  EXPECT_GT(fastest, 1.2f * drifts) << "faster than he is pushed";
}

TEST_F(Captains, ArtefactsAreUsedInSeriesSlotAfterSlotUntilTheUsesRunOut) {
  // The brig is given the addresses of these two, so they have to outlive the frames below.
  Tovar quick, slow;
  quick._ArtefCulldown = 30;
  slow._ArtefCulldown = 100;
  Ref<Ship> brig = Manned("Brig", Foe, 0, 8);
  Frames(2);
  brig->ArtefactsLimit = 3;
  // Slots 0 and 2 are filled and slot 1 is empty.
  brig->ArtefactOnBoard = {{1, 0, 2, 0}};
  brig->ArtefactTovar = {{&quick, nullptr, &slow, nullptr}};
  brig->ArtefUseCount = 8;

  // After each attempt: the next slot, the uses that are left, and the least and most seconds to wait.
  struct {
    int slot, uses;
    float least, most;
  } steps[] = {{0, 7, 6, 6},  {0, 6, 6, 6},    {0, 5, 13, 22}, {0, 4, 6, 6},   {0, 3, 6, 6},
               {1, 2, 9, 15}, {2, 2, 1.9f, 4}, {2, 1, 22, 24}, {0, 0, 22, 24}, {0, 0, 0, 0}};
  for (auto [slot, uses, least, most] : steps) {
    // Ends the wait, so the next frame makes the next attempt.
    brig->ArtefUseTimer = 0;
    Frames(1);
    EXPECT_EQ(std::pair(brig->ArtefUse, brig->ArtefUseCount), std::pair(slot, uses));
    EXPECT_GE(brig->ArtefUseTimer, least);
    EXPECT_LE(brig->ArtefUseTimer, most);
    EXPECT_EQ(brig->NearestEnemyShip, B_Core::MyShip);
  }
}

TEST_F(Captains, TwoSidesFightToAnEnd) {
  Ship::isDisabledEnemyFiring = false;
  Ship::isLockedMyShipHP = true;
  Random::Seed(7);
  List<Ref<Ship>> friends{Manned("Xebec", Friend, -9, 6, 270), Manned("Brigantine", Friend, -9, 9, 270)};
  List<Ref<Ship>> foes{Manned("Xebec", Foe, 6, 14, 90), Manned("Brigantine", Foe, 6, 17, 90)};
  // A ship may have been destroyed by now, so the reference is tested before its fields are read.
  auto isOut = [](const Ref<Ship>& ship) { return !ship || ship->DEFEATED || ship->ESC_SURREND; };
  EXPECT_TRUE(
      Within(400, [&] { return std::ranges::all_of(friends, isOut) || std::ranges::all_of(foes, isOut); }));
}

TEST_F(Captains, WhatOnlyShowsHasNoSayInAFight) {
  // Plays the same fight from the same seed after wiping the engine and the saved data. Each call
  // starts afresh, so it does not matter which of the two runs first.
  auto fight = [&](bool isShowy) {
    Engine::Reset();
    Files::Delete(data.Path());
    SetUp();
    Ship::isDisabledEnemyFiring = false;
    Random::Seed(7);
    Ref<Ship> friendly = Manned("Xebec", Friend, -3, 9, 180), hostile = Manned("Xebec", Foe, 3, 9);
    for (int frame = 0; frame < 800; ++frame) {
      // Extra draws from the generator for show. If they shared their sequence with the fight,
      // hulls and positions would drift apart.
      if (isShowy) Chance::show.Range(0, 2);
      Frames(1, 0.05);
    }
    // Without real damage the two results would be equal for no good reason.
    EXPECT_LT(hostile->case_HP, hostile->Max_HP_case);
    return std::tuple(friendly->case_HP.Get(), hostile->case_HP.Get(), hostile->Owner().Position());
  };
  EXPECT_EQ(fight(false), fight(true));
}

TEST_F(Captains, ATowerAimsForTwoSecondsFiresIsFiredAtAndFalls) {
  Ship::isDisabledEnemyFiring = false;
  Ref<Ship> tower = Tower(Foe, 7, 0);
  Frames(2);
  Broadside& guns = tower->left;
  guns.AUTO_reload = 0;
  Frames(1);  // the tower may have been loaded, and hides its cone now
  ASSERT_TRUE(Within(7, [&] { return guns.Telegraph_->GetVisiblity; }));
  // The reload is already full when the cone appears, so it starts with the aiming and not with
  // the shot.
  EXPECT_NEAR(guns.AUTO_reload, tower->ParamsLink->Base_Reload, 0.1);
  ASSERT_TRUE(Within(3, [&] { return guns.Zalp > 0; }));
  // By the time of the shot the cone has narrowed to a fifth of its base width.
  EXPECT_NEAR(guns.Telegraph_->WideGrad, tower->ParamsLink->Base_Width / 5.0, 0.1);
  EXPECT_FALSE(guns.Telegraph_->GetVisiblity);
  EXPECT_TRUE(Within(30, [] { return Me().case_HP < Me().Max_HP_case; }));

  tower->case_HP = 60;
  Settings().autoshoot = true;
  Me().Owner().SetRotation({});
  ASSERT_TRUE(Within(60, [&] { return tower->DEFEATED; }));
  // Balls fired before the tower fell may still land, so the hull is noted after they have had
  // time to.
  Seconds(3);
  int hull = Me().case_HP.Get();
  Seconds(20);
  EXPECT_GE(Me().case_HP, hull);
}

}  // namespace
