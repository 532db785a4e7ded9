/*
 * Sea monsters with arms are spawned here beside real ships and watched over game time: the kraken
 * that rises, strikes and dies, and the octopus that clings to a victim. A kraken is reached
 * through its host, an ordinary Ship that takes the damage and is aimed at, while the
 * Octopus_kraken beside it holds head, arms and strike zone. Most tests change distance or health,
 * let seconds pass and then look at what is up. Those times follow the monsters' own rhythm and
 * must change with it.
 */
#include "game/ships/monsters/octopus_kraken.h"

#include "engine/physics/query.h"
#include "engine/picture/skin_renderer.h"
#include "engine/scene/animation.h"
#include "engine/scene/template.h"
#include "engine/sound/source.h"
#include "game/control/new_controlling.h"
#include "game/ships/artefacts/octopus.h"
#include "game/ships/canon_ball.h"
#include "game/ships/sea_marker.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/telegraph.h"
#include "tests/ships/battered_test.h"

namespace {

class Kraken : public BatteredTest {
 protected:
  // Abeam of the player.
  static Ref<Octopus_kraken> Lurking(float distance, const char* kind = "SYS_kraken") {
    // Two frames have to pass before the beast can be used, as its parts are set up only once it
    // runs.
    Ref<Ship> host = SeaMonsters::Spawn(kind, Beside(distance, 0));
    Frames(2);
    return host->Get<Octopus_kraken>();
  }
  static int RaisedArms(const Octopus_kraken& beast) {
    return static_cast<int>(
        std::ranges::count_if(beast.Laps, [](const Ref<Object>& arm) { return arm->IsActive(); }));
  }
  static bool IsInALane(const Octopus_kraken& beast) {
    return Me().left.AimedAt() == beast.MyShip || Me().right.AimedAt() == beast.MyShip;
  }
  // Casts a ray through the beast's place along z, from 3 in front to 3 behind, leaving out the
  // player's own ship. It answers whether something solid is there.
  static bool BarsTheWay(const Octopus_kraken& beast) {
    return Physics::RayHits({beast.Owner().Position() + Forward * 3, -Forward}, 6, Physics::RayLayers,
                            Me().Owner());
  }
};

class OctopusArms : public BatteredTest {
 protected:
  // Does by hand what the artefact would: the octopus knows its victim and the victim its octopus.
  // A second call replaces the victim's reference but leaves the first octopus in the world.
  static Ref<Octopus> Seize(Ship& victim, float seconds) {
    Ref<Octopus> octopus =
        World::Copy(*B_Core::MySelf->Octopus_, Pose{victim.Owner().Position()})->Get<Octopus>();
    octopus->AttachTo = victim.Owner();
    octopus->GoAway = seconds;
    return victim.OctoOnMe = octopus;
  }
};

}  // namespace

TEST_F(Kraken, ComesUpForAShipWithinReachAndDivesWhenThatLeaves) {
  // The guns must be loaded for the lanes to have a target, or IsInALane would be false for the
  // wrong reason.
  Me().left.AUTO_reload = Me().right.AUTO_reload = 100;
  Octopus_kraken& beast = *Lurking(6.5f);
  Seconds(2);
  // At 6.5 it already counts as the enemy near the player, although nothing of it is up yet.
  EXPECT_EQ(NewControlling::EnemyInAGR, beast.MyShip);
  EXPECT_FALSE(beast.Head->IsActive() || IsInALane(beast) || BarsTheWay(beast));
  EXPECT_EQ(RaisedArms(beast), 0);

  // 6 is within its reach and 6.5 was not. Moving the host moves the whole beast.
  beast.Owner().SetPosition(Beside(6, 0));
  Seconds(8);
  EXPECT_GT(beast.Head->LocalPosition().y, -0.02f);
  EXPECT_TRUE(IsInALane(beast) && BarsTheWay(beast) && beast.CrabSound->IsPlaying());
  EXPECT_EQ(RaisedArms(beast), 3);
  // It lies to the player's right, so facing her means looking to the left.
  EXPECT_GT(Dot(beast.Head->ForwardAxis(), -Right), 0.95f);

  beast.Owner().SetPosition(Beside(7, 0));
  Seconds(13);
  EXPECT_FALSE(beast.Head->IsActive() || IsInALane(beast) || BarsTheWay(beast) ||
               beast.CrabSound->IsPlaying());
  EXPECT_EQ(RaisedArms(beast), 0);
}

TEST_F(Kraken, FollowsOnlyWhoeverHasWoundedIt) {
  // Both run the same course, so the wound is the one difference: at 12 an unhurt kraken has dived
  // and a wounded one is still up and in the lane.
  for (bool isWounded : {false, true}) {
    Ref<Octopus_kraken> beast = Lurking(4);
    Seconds(6);
    if (isWounded) Hit(*beast->MyShip, {10, 0, 0}, true);
    beast->Owner().SetPosition(Beside(12, 0));
    Seconds(12);
    EXPECT_EQ(beast->Head->IsActive(), isWounded);
    EXPECT_EQ(IsInALane(*beast), isWounded);
    // Destroyed at once, so that the next beast does not share the sea with it.
    World::DestroyNow(Ref<Object>(beast->Owner()));
  }
}

TEST_F(Kraken, StrikesEverySixSecondsWithOneArmAfterTheOther) {
  Ship& prey = Foe(-30);
  // Much health, so that the prey outlives every strike; it is refilled after each one to keep the
  // losses comparable. Prey and beast are far from the player, who would otherwise be attacked
  // too.
  prey.SetFullHP(1000, 1000, 1000);
  Octopus_kraken& beast = *Lurking(-34);
  Seconds(4.3);
  // The seventh is the first arm again.
  for (int strike = 0; strike < 7; ++strike) {
    SCOPED_TRACE(strike);
    // The arms that strike are the odd ones: 1, 3, 5, 7, 9, 11, and then 13 % 12 = 1 again. The
    // arm must stand in the middle of its zone.
    Vec3 gap = beast.Laps[(2 * strike + 1) % 12]->Position() - beast.Attack->Owner().Position();
    EXPECT_NEAR(std::hypot(gap.x, gap.z), 0, 0.001f);
    EXPECT_TRUE(beast.Attack->GetVisiblity);
    // The harm comes between 2.4 and 4 seconds after the zone was seen, and takes 70, 30 and 30.
    Seconds(2.4);
    EXPECT_EQ(prey.case_HP, 1000);
    Seconds(1.6);
    EXPECT_EQ(PoolsOf(prey), (Pools{930, 970, 970}));
    EXPECT_TRUE(World::Find("splash-epic(Clone)"));
    EXPECT_FALSE(beast.Attack->GetVisiblity);
    prey.SetFullHP(1000, 1000, 1000);
    Seconds(2.1);  // each pause is a frame too long
  }
  // Its own strikes, so close by, do not hurt the host.
  EXPECT_EQ(beast.MyShip->case_HP, beast.MyShip->Max_HP_case);
}

TEST_F(Kraken, OfAnySizeAimsAtWhereItsPreyWillBe) {
  for (const char* kind : {"SYS_kraken_child", "SYS_kraken_qween"}) {
    SCOPED_TRACE(kind);
    Ref<Octopus_kraken> beast = Lurking(4, kind);
    // Picks the arm and lets the strike fall due at once, instead of waiting for the rhythm.
    beast->AttackWithLap = 1;
    beast->TimeToHit = 0;
    Me().rigidBody->velocity = Forward;
    Frames(2);
    for (Vec3 place : {beast->Attack->Owner().Position(), beast->Laps[1]->Position()}) {
      // The ship makes 1 a second along z, so a strike aimed 3.2 ahead is meant for where she will
      // be in 3.2 seconds. Zone and arm must both go there.
      EXPECT_NEAR(place.x, Beside(0, 3.2f).x, 0.4f);
      EXPECT_NEAR(place.z, Beside(0, 3.2f).z, 0.45f);
    }
    World::DestroyNow(Ref<Object>(beast->Owner()));
  }
}

TEST_F(Kraken, BleedsWhereItIsHitUnderItsMarker) {
  Octopus_kraken& beast = *Lurking(4);
  Seconds(6);
  Ship& host = *beast.MyShip;
  Ref<CanonBall> ball = CanonBall::Load(*B_Core::MySelf->AllSnarTypeList[0], Me(),
                                        &TowarListLoad::singletone->Tovars[Goods("AmmoB02")]);
  ball->AimToHit(host);
  // The aim has to lie on the body, above the water and clear of the marker over it.
  EXPECT_LT(ball->FlyTo->Position().y, host.MyMarker->Get<SeaMarker>()->height - 0.2f);
  EXPECT_GT(ball->FlyTo->Position().y, 0.1f);
  ball->Leave(Me().Owner().Position(), {});
  while (ball) Frames(1);
  EXPECT_LT(host.case_HP, host.Max_HP_case);
  EXPECT_TRUE(World::Find("hit-flesh(Clone)"));
  EXPECT_FALSE(World::Find("hit(Clone)"));
}

TEST_F(Kraken, IsPaidForStrikesNoMoreAndLeavesNothingBehind) {
  // Counted before the beast comes, so that a zone it forgets to take along would show at the end.
  int zones = CountOf<Telegraph>(), gold = Profile().piastresAmount;
  Ref<Octopus_kraken> beast = Lurking(4);
  Seconds(6);
  // A strike must be on its way when the beast dies, or the unhurt player below would prove
  // nothing.
  ASSERT_TRUE(beast->Attack->GetVisiblity);
  Hit(*beast->MyShip, {10000, 0, 0}, true);
  Seconds(3);
  EXPECT_EQ(beast->DeathSound->Starts(), 1);
  EXPECT_FALSE(beast->CrabSound->IsPlaying() || BarsTheWay(*beast) || NewControlling::EnemyInAGR);
  EXPECT_EQ(Me().case_HP, Me().Max_HP_case);
  EXPECT_EQ(Profile().statistics.monstersKilled, 1);
  EXPECT_GT(Profile().piastresAmount, gold);

  // It is 13.5 seconds dead now and still there, though sunk; a second later it is gone for good.
  Seconds(10.5);
  EXPECT_FALSE(beast->Head->IsActive());
  EXPECT_EQ(RaisedArms(*beast), 0);
  Seconds(1);
  EXPECT_FALSE(beast);
  EXPECT_EQ(CountOf<Telegraph>(), zones);
}

TEST_F(OctopusArms, RiseAroundTheirVictimGoAlongAndSinkWhereTheyLetGo) {
  Ship& victim = Foe();
  Ref<Octopus> octopus = Seize(victim, 8);
  // Just before the eight seconds are over the victim is moved far off, and one frame must be
  // enough for the arms to follow.
  Seconds(7.9);
  victim.Owner().SetPosition(Beside(9, 2));
  Frames(1);
  for (const Ref<Animation>& arm : octopus->Tentacles) {
    EXPECT_EQ(arm->Owner().LocalPosition().y, 0);
    EXPECT_LT((arm->Owner().Position() - victim.Owner().Position()).Length(), 0.7f);
    EXPECT_GT(arm->Owner().GetBelow<SkinRenderer>()->WorldBounds().Max().y,
              victim.Owner().Position().y + 0.2f);
  }
  // Now it has let go, and both references are cleared. The arms still need some seconds to sink
  // before the octopus is destroyed.
  Seconds(0.3);
  EXPECT_FALSE(victim.OctoOnMe || octopus->AttachTo);
  Seconds(7.2);
  EXPECT_FALSE(octopus);
}

TEST_F(OctopusArms, LeaveTheirVictimToALaterOneAndOutliveIt) {
  Ship& victim = Foe();
  Seize(victim, 1);
  Ref<Octopus> later = Seize(victim, 100);
  // The first lets go after one second and must not clear a reference that by now belongs to the
  // later one.
  Seconds(2);
  EXPECT_EQ(victim.OctoOnMe, later);

  // The later one had far more than 90 seconds left. Losing its victim has to end it too.
  World::Destroy(Ref<Object>(victim.Owner()));
  Seconds(8);
  EXPECT_EQ(CountOf<Octopus>(), 0);
}
