/*
 * Checks the flight of a ball, the damage it does on arrival, the shield that stops it and the
 * delayed hit that needs no ball. A test sets up a still ship, fires from a chosen distance to the
 * west and runs frames until the ball is gone, then compares what the ship has lost. The damage
 * comes with the arrival, so losses are read after that.
 */
#include "game/ships/canon_ball.h"
#include "game/ships/buoyancy.h"

#include "engine/scene/template.h"
#include "game/catalogue/tovar.h"
#include "game/events/journal.h"
#include "game/ships/delay_damage_proc.h"
#include "game/ships/ship.h"
#include "tests/ships/fleet_test.h"

namespace {

using Pools = std::array<int, 3>;

class Balls : public FleetTest {
 protected:
  // Three different numbers, so that a mix-up of hull, sails and crew shows.
  Balls() { shot._damage_case = 4, shot._damage_parus = 11, shot._damage_team = 7; }

  // The butt stands still, too far away to begin a fight, and has no defence.
  static Ref<Ship> Butt(bool isTower = false) {
    Ref<Ship> ship = Bare(0, isTower, 25, 0);
    Frames(1);
    // After one frame, so that the ship has had her first run. From then on neither she, the waves
    // nor the physics move her.
    ship->SetEnabled(false);
    if (Ref<Buoyancy> buoyancy = ship->Get<Buoyancy>()) buoyancy->SetEnabled(false);
    ship->Get<Body>()->kinematic = true;
    ship->SetFullHP(100, 100, 100);
    ship->DefenceCase = ship->DefenceParus = ship->DefenceTeam = 0;
    return ship;
  }
  static Pools Lost(const Ship& ship) {
    return {100 - ship.case_HP.Get(), 100 - ship.parus_HP.Get(), 100 - ship.team_HP.Get()};
  }
  static void Remove(Ref<Ship> ship) { World::DestroyNow(Ref<Object>(ship->Owner())); }

  // From the west.
  Ref<CanonBall> Fire(Ship& owner, Ship& target, float distance, bool hits = true) {
    Ref<CanonBall> ball = CanonBall::Load(*B_Core::MySelf->AllSnarTypeList[0], owner, &shot);
    hits ? ball->AimToHit(target) : ball->AimToMiss(target);
    ball->Leave(target.Owner().Position() - Right * distance, {});
    return ball;
  }
  // The reference turns false when its object is destroyed. The limit of 600 frames makes a thing
  // that never goes fail the test instead of hanging it.
  template <class T>
  static int FramesUntilGone(const Ref<T>& thing) {
    int frames = 0;
    for (; thing && frames < 600; ++frames) Frames(1);
    return frames;
  }

  Tovar shot;
};

}  // namespace

TEST_F(Balls, FlyInAnArcAndHurtWhenTheyArrive) {
  Ref<Ship> butt = Butt();
  Ref<CanonBall> ball = Fire(Me(), *butt, 19);
  Frames(60);
  // Half of the flight: 19 units take about 120 frames, so after 60 the ball is 9.5 away, and
  // nothing is hurt yet.
  EXPECT_LT((ball->Owner().Position() - butt->Owner().Position() - Vec3{-9.5f, 0.38f, -0.38f}).Length(),
            0.01f);
  EXPECT_EQ(Lost(*butt), Pools{});
  EXPECT_NEAR(FramesUntilGone(ball), 60, 1);
  EXPECT_EQ(Lost(*butt), (Pools{4, 11, 7}));
  EXPECT_EQ(butt->lastHitedBy, B_Core::MyShip);
}

TEST_F(Balls, DamageDependsOnWhoFiresAtWhom) {
  enum Gunner { Player, Spider, Computer, Mirror };
  struct {
    Gunner gunner;
    bool atTower;
    const char* name;
    Pools lost;
  } cases[] = {{Player, false, "Anne", {4, 11, 7}},
               {Player, true, "", {11, 0, 0}},
               {Spider, false, "", {4, 22, 7}},
               {Spider, true, "", {11, 0, 0}},
               {Computer, false, "Ян", {4, 11, 7}},
               {Computer, false, "Ann", {}},
               {Computer, true, "Fort", {4, 11, 7}},
               {Mirror, false, "", {4, 11, 7}},
               {Mirror, true, "", {}}};
  for (auto& c : cases) {
    Ref<Ship> butt = Butt(c.atTower), stranger = Butt();
    butt->MultiplayerName = c.name;
    stranger->is_AI = c.gunner == Computer;
    // Set in each round, for it is static and would carry over from the one before.
    Journal::spider = c.gunner == Spider ? 100 : 99;
    // Relies on the order of Gunner: Player and Spider fire from the player's ship, the two after
    // them from the stranger.
    Ref<CanonBall> ball = Fire(c.gunner <= Spider ? Me() : *stranger, *butt, 1);
    EXPECT_EQ(ball->DamageCase(), c.atTower ? 11 : 4);
    FramesUntilGone(ball);
    EXPECT_EQ(Lost(*butt), c.lost) << &c - cases;
    Remove(butt), Remove(stranger);
  }
}

TEST_F(Balls, NoneHangsInTheAirWhateverBecomesOfTargetAndOwner) {
  enum Fate { ComesNearer, LiesAtTheMuzzle, TargetGoes, OwnerGoes };
  for (bool hits : {true, false})
    for (Fate fate : {ComesNearer, LiesAtTheMuzzle, TargetGoes, OwnerGoes}) {
      Ref<Ship> butt = Butt(), owner = Butt();
      Ref<CanonBall> ball = Fire(*owner, *butt, fate == LiesAtTheMuzzle ? 0 : 9.5f, hits);
      // Half of a flight of 9.5 units. A target that then comes 6 nearer lies behind the ball,
      // which must end within a frame. Only when the owner goes does it fly its remaining 30 or
      // so.
      Frames(30);
      if (fate == ComesNearer) butt->Owner().SetPosition(butt->Owner().Position() - Right * 6);
      if (fate == TargetGoes) Remove(butt);
      if (fate == OwnerGoes) Remove(owner);
      EXPECT_LE(FramesUntilGone(ball), fate == OwnerGoes ? 31 : 1) << fate << hits;
      // There is no target left whose losses could be read.
      if (fate == TargetGoes) continue;
      EXPECT_EQ(Lost(*butt)[0], hits ? 4 : 0) << fate << hits;
    }
}

TEST_F(Balls, AShieldTakesWhatComesNearTheShipsMiddle) {
  // The first point is stopped with a shimmer, the second stopped without one, and the third lies
  // outside the shield and hurts.
  struct {
    Vec3 hitPoint;
    bool hurts, shimmers;
  } cases[] = {
      {{0, 0.1f, 0.3f}, false, true}, {{0, 0.7f, 0.7f}, false, false}, {{0, 0.3f, 0.9f}, true, false}};
  for (auto& c : cases) {
    Ref<Ship> butt = Butt();
    butt->Artef_Shld = 5;
    // Moves the point at which the ball is aimed, so it has to be done before Fire.
    butt->MyShootTargets->Child(0)->SetLocalPosition(c.hitPoint);
    FramesUntilGone(Fire(Me(), *butt, 3));
    EXPECT_EQ(Lost(*butt) != Pools{}, c.hurts) << &c - cases;
    Ref<Object> shimmer = World::Find("shield-hit(Clone)");
    ASSERT_EQ(static_cast<bool>(shimmer), c.shimmers) << &c - cases;
    if (!shimmer) continue;
    EXPECT_LT(shimmer->Position().x, butt->Owner().Position().x - 0.4f) << "on the side from which it came";
    EXPECT_LT(shimmer->ForwardAxis().x, -0.7f);
    EXPECT_LT(FramesUntilGone(shimmer), 120);
  }
}

TEST_F(Balls, ADelayedHitComesOnTimeUnlessItsTargetHasGone) {
  auto send = [](Ref<Ship> owner, Ref<Ship> target) {
    Ref<DelayDamageProc> hit = World::Copy(*B_Core::MySelf->DelayAttak)->Get<DelayDamageProc>();
    hit->OwnerShip = owner, hit->TargetShip = target;
    hit->DAMAGE_case = 30, hit->DAMAGE_parus = 20, hit->DAMAGE_team = 10;
    hit->Timer = 0.49f;
    return hit;
  };
  Ref<Ship> butt = Butt(), owner = Butt();
  // At 60 frames a second 0.49 seconds are 29.4 frames, so the hit comes on the 30th.
  EXPECT_EQ(FramesUntilGone(send(owner, butt)), 30);
  EXPECT_EQ(Lost(*butt), (Pools{30, 20, 10}));
  EXPECT_EQ(butt->lastHitedBy, owner);

  // One ship is owner of the first hit and target of the second, so removing her tests both.
  Ref<DelayDamageProc> orphan = send(owner, butt), aimless = send(butt, owner);
  Frames(5);
  Remove(owner);
  // Without its target a hit goes at once and does not wait for its time.
  EXPECT_EQ(FramesUntilGone(aimless), 1);
  FramesUntilGone(orphan);
  // The hit without an owner still counts: another 30, 20 and 10 on top of the first.
  EXPECT_EQ(Lost(*butt), (Pools{60, 40, 20}));
}
