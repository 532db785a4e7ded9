/*
 * Puts single fighters on a plain beside the player's ship and lets the game's frames move them,
 * to see how they find, fight, shoot and kill each other. The fixture switches the judge of the
 * fight off, so a fight is not ended from outside, and enters each fighter by hand in the list of
 * people that all share. Tests write a fighter's fields to bring about a moment, hit him or wait,
 * and read the same fields back. The modes are static, so they have to be put back for later
 * tests.
 */
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/picture/burst.h"
#include "engine/scene/animation.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/crew.h"
#include "game/onfoot/bone_fly.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/fitted_ship.h"
#include "tests/ships/fleet_test.h"

namespace {

constexpr bool Ours = true, Theirs = false;

// Fighters on a plain, beside the player's ship.
class Fighters : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    FittedShip::__Def_team = 0;
    Explore::AbordageMode = true;
    Explore::Singletone->SetEnabled(false);  // nobody judges the fight
    // The radius against which the distances in SeeAsFarAsTheirSideDoes are chosen: 0.4 lies just
    // inside it and 0.45 just outside.
    Explore::AgrRadius = 0.42f;
  }
  void TearDown() override { Explore::AbordageMode = false; }

  static Skeleton& Put(bool isOurs, float x, const char* kind = "People/crew-1") {
    // All fighters stand on one line, x apart. The 5 keeps them clear of the ship.
    Ref<Skeleton> unit =
        World::Copy(*Assets::Load<Template>(kind), Pose{Beside(5 + x, 0), {}})->Get<Skeleton>();
    unit->Allay = isOurs;
    unit->HP = 100;
    unit->ImOnlyWalk = unit->IsCrabe;
    // Without shots they fight hand to hand, unless a test loads them.
    unit->Shoots = 0;
    Explore::AllEnemOrAllay.push_back(unit);
    return *unit;
  }
  static void Seconds(float seconds) { Frames(static_cast<int>(seconds * 60)); }
  static void Hit(Skeleton& unit, float value, bool isShot = false, Ref<Object> by = {}) {
    // A hit is either a shot or a blow, so the two flags are opposites.
    unit.DamageIt(value, isShot, !isShot, by, true);
  }
};

}  // namespace

TEST_F(Fighters, SeeAsFarAsTheirSideDoes) {
  struct Case {
    bool isOurs, isStroll;
    float distance;
    bool sees;
  };
  // Foes see as far as the radius of 0.42, and farther on a stroll. Our own see much farther:
  // their limit lies between 1.6 and 1.75, about four times the radius.
  for (const Case& c :
       {Case{Theirs, false, 0.4f, true}, Case{Theirs, false, 0.45f, false}, Case{Theirs, true, 0.8f, true},
        Case{Ours, false, 1.6f, true}, Case{Ours, false, 1.75f, false}}) {
    Explore::AllEnemOrAllay.clear();
    Explore::Singletone->FREE_EXPLORE = c.isStroll;
    Skeleton &watcher = Put(c.isOurs, 0), &foe = Put(!c.isOurs, c.distance);
    // Switched off, the foe stays where he is put and the distance remains what the case says.
    foe.SetEnabled(false);
    Seconds(1.1f);
    EXPECT_EQ(watcher.NearestTargArg == foe.Owner(), c.sees) << c.distance;
    // Both are removed, or the next watcher could find somebody left over from this case.
    World::DestroyNow(watcher.Owner());
    World::DestroyNow(foe.Owner());
  }
}

TEST_F(Fighters, GoToEachOtherAndOneFalls) {
  Skeleton &mine = Put(Ours, 0), &foe = Put(Theirs, 0.3f);
  for (int second = 0; second < 60 && mine.IsAlive() && foe.IsAlive(); ++second) Seconds(1);
  Seconds(1);
  // Exactly one is alive: the fight neither ran out of time nor killed both.
  EXPECT_NE(mine.IsAlive(), foe.IsAlive());
  Skeleton &winner = mine.IsAlive() ? mine : foe, &loser = mine.IsAlive() ? foe : mine;
  EXPECT_LT(winner.HP, 100);
  EXPECT_FALSE(winner.NearestTargArg || loser.IsEnabled());
}

TEST_F(Fighters, ParryBlowsAsOftenAsTheyCan) {
  struct Case {
    int chance;
    bool isShot;
    int least, most;  // of a hundred
  };
  // The number works against its name: at 0 nearly every blow is parried, at 100 none. Shots are
  // not parried even at 0.
  for (const Case& c :
       {Case{0, false, 95, 100}, Case{50, false, 35, 63}, Case{100, false, 0, 0}, Case{0, true, 0, 0}}) {
    Skeleton& unit = Put(Theirs, 0);
    unit.BlockChance = c.chance;
    int parried = 0;
    for (int i = 0; i < 100; ++i) {
      // Full health before each blow makes a parry easy to tell: nothing is missing afterwards.
      unit.HP = 100;
      Hit(unit, 10, c.isShot);
      parried += unit.HP == 100;
    }
    EXPECT_TRUE(parried >= c.least && parried <= c.most) << c.chance << ": " << parried;
  }
}

TEST_F(Fighters, ShootOnceAndLoseTheirAimWhenTheyAreHit) {
  Skeleton &gunner = Put(Theirs, 0), &target = Put(Ours, 0.35f);
  target.SetEnabled(false);
  gunner.DontMove = true;
  gunner.Shoots = 1;
  gunner.Shoot = 0.1f;
  // A parried hit might not disturb his aim, so he may not block.
  gunner.CanUseBlock = false;
  while (gunner.ShootAIM <= 0) Frames(1);
  Hit(gunner, 1);
  EXPECT_EQ(gunner.ShootAIM, 0);
  // The hit takes away his aim, makes him wait 5 to 10 seconds before the next try, and starts his
  // flinching. Sixteen seconds cover the longest wait and the aiming, after which his one shot is
  // spent.
  EXPECT_TRUE(gunner.Shoot >= 5 && gunner.Shoot <= 10 && gunner.DamageAction == 1);
  Seconds(16);
  EXPECT_TRUE(gunner.Shoots == 0 && gunner.Shoot == 0);
}

// A blow that begins in a pause would else begin, and be heard, in each of its frames.
TEST_F(Fighters, BeginNothingInAPause) {
  Skeleton& unit = Put(Theirs, 0);
  Frames(2);
  // Writes the very first moment of a blow. It has to stay at 1 while time stands still and move
  // on with the first frame that counts.
  unit.Attack = unit.DamageAction = 1;
  Time::SetScale(0);
  Frames(30);
  EXPECT_EQ(unit.DamageAction, 1);
  // Time is shared by the whole program, so it has to run again before the test ends.
  Time::SetScale(1);
  Frames(1);
  EXPECT_GT(unit.DamageAction, 1);
}

TEST_F(Fighters, WhoseManFallsCostsTheCaptainOneOfHisRank) {
  constexpr int rank = 3;
  using KOR_global::SlotType;
  SaveDataProfile& profile = Profile();
  profile.skills.healChance = 0;
  // Forty men of the rank are added, so that there are enough for the forty who fall.
  profile.AddTovarUNIVERSAL(TowarListLoad::TeamRank(SlotType::Team_Abordage, rank)->_SysIndex, 40, 0, false,
                            false);
  int boarders = Crew::Aboard(SlotType::Team_Abordage, rank),
      wounded = Crew::Aboard(SlotType::Team_wunded, rank);
  for (int i = 0; i < 40; ++i) {
    Skeleton& man = Put(Ours, 0);
    man.Rank = rank;
    Hit(man, 500, true);
    Hit(man, 500, true);  // the dead do not die again
  }
  EXPECT_EQ(Crew::Aboard(SlotType::Team_Abordage, rank), boarders - 40);
  // About half of the fallen are wounded instead of lost. That is left to chance, so 9 to 31 of 40
  // will do.
  EXPECT_NEAR(Crew::Aboard(SlotType::Team_wunded, rank) - wounded, 20, 11);
  EXPECT_FALSE(Explore::Singletone->NoDeaths);
}

TEST_F(Fighters, SkeletonsFallApartUnderASwordAndLieDownWhenShot) {
  // Held by Ref and not by reference, because the bodies are destroyed during the test and it asks
  // whether they still exist.
  Ref<Object> cut = Put(Theirs, 0, "People/skeleton").Owner(),
              shot = Put(Theirs, 0.1f, "People/skeleton").Owner();
  Ref<Object> hat = cut->Get<Skeleton>()->OldCloth[3];
  hat->SetActive(true);
  Hit(*cut->Get<Skeleton>(), 500);
  Hit(*shot->Get<Skeleton>(), 500, true);
  Seconds(1);
  EXPECT_TRUE(!cut && shot && !shot->Get<Skeleton>()->IsEnabled());
  EXPECT_FALSE(hat->Parent()) << "it has flown off, and would hang in the air with a bone";
  Seconds(60);
  EXPECT_FALSE(shot);
}

TEST_F(Fighters, FindTheirWayAroundAWall) {
  Skeleton &unit = Put(Theirs, 0), &foe = Put(Ours, 0.3f);
  foe.SetEnabled(false);
  Ref<Object> wall = Object::Create("Wall");
  // The wall stands across the straight line, between the unit at 5 and the foe at 5.3. Only a
  // detour brings the gap from 0.3 to below 0.07.
  wall->SetPosition(Beside(5.1f, 0));
  wall->Add<BoxCollider>()->SetSize({0.02f, 0.2f, 0.12f});
  auto gap = [&] { return (unit.Owner().Position() - foe.Owner().Position()).Length(); };
  for (int second = 0; second < 20 && gap() > 0.07f; ++second) Seconds(1);
  EXPECT_LT(gap(), 0.07f);
}

TEST_F(Fighters, CrabsComeSidewaysStrikeWithTheirClawAndFall) {
  Skeleton &crab = Put(Theirs, 0, "People/crab"), &foe = Put(Ours, 0.3f);
  foe.SetEnabled(false);
  foe.CanUseBlock = false;
  Vec3 start = crab.Owner().Position();
  Figure& body = *crab.MyAnim;
  for (int frame = 0; frame < 900 && foe.HP == 100; ++frame) {
    Vec3 before = crab.Owner().Position();
    Frames(1);
    Vec3 way = crab.Owner().Position() - before;
    if (body.Playing() == "CRAB_MOVE_LOOP") {
      // At most 0.4 of each step may go forwards or backwards, so the crab moves at least 66
      // degrees away from where it faces. The small addend forgives steps that are nearly nothing.
      EXPECT_LE(std::abs(Dot(way, crab.Owner().ForwardAxis())), way.Length() * 0.4f + 0.0001f);
    }
  }
  EXPECT_GT((crab.Owner().Position() - start).Length(), 0.15f);
  ASSERT_EQ(body.Playing(), "CRAB_Attack");
  // The loop stops in the frame in which the foe loses health, so the clip's time at that moment
  // is when the blow lands.
  EXPECT_NEAR(body.Progress() * body.Length(), 0.8f, 0.05f);  // when the claw is down
  Hit(crab, 500);
  Seconds(3);
  EXPECT_EQ(body.Playing(), "CRAB_DIE");
}

TEST_F(Fighters, AreSeenToComeOutOfTheGroundAndHeardOnce) {
  auto effects = [] {
    int count = 0;
    for ([[maybe_unused]] Burst& effect : World::All<Burst>()) ++count;
    return count;
  };
  Explore::SpounFX = Explore::SpounSFX = true;
  int before = effects();
  Put(Theirs, 0, "People/skeleton");  // on a deck there is no ground
  EXPECT_TRUE(effects() == before && Explore::SpounSFX);
  Explore::AbordageMode = false;
  for (int i = 0; i < 3; ++i) Put(Theirs, 0.1f, "People/skeleton");
  // Each newcomer has his own effect, but the first one uses up the flag for the sound, so three
  // together are heard once.
  EXPECT_TRUE(effects() == before + 3 && !Explore::SpounSFX);
  Explore::SpounFX = false;
}
