/*
 * Ships steered from another machine are tested here without a network: poses are handed straight
 * to ReceivePose and the ship is watched on its way there. Peer makes such a ship, and the tests
 * then vary what arrives: poses late, far off, broken or none at all. Once its owner has been
 * silent for a little over ten seconds the computer takes the helm, so longer tests must either
 * send poses or expect that. Places are compared without height, since the waves lift the ships.
 */
#include "game/core/chance.h"
#include "game/online/v_network.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/world/new_global_map.h"
#include "tests/ships/fleet_test.h"
#include "tools/drive/far_owner.h"

namespace {

class Mirror : public FleetTest {
 protected:
  static Ref<Ship> Peer(float x, float z, float heading = 0, int flag = 5) {
    Vec3 place = Beside(x, z);
    // The ship is fetched from LastSpounedShip, so nothing else may be spawned between these
    // lines. The name and the helm given to player 1 make it a captain's ship instead of a
    // computer's.
    B_Core::MySelf->InitShipAsPlayer(
        4, {.Flag = flag, .SpounX = place.x, .SpounY = place.z, .Angle = heading, .TargetSpped = 1});
    B_Core::LastSpounedShip->MultiplayerName = "Rival";
    B_Core::LastSpounedShip->GiveHelm(1, 0);
    return B_Core::LastSpounedShip;
  }
  // As the picture shows it.
  static Vec3 Place(const Ref<Ship>& ship) { return ship->Owner().Position() * Vec3{1, 0, 1}; }
  static float Yaw(const Ref<Ship>& ship) { return SignedDegrees(ship->Owner().Euler().y); }
  // A pose equal to what is shown: it renews the word from the owner without asking for any
  // movement.
  static void StayPut(const Ref<Ship>& ship) { ship->ReceivePose(Place(ship), Yaw(ship)); }
};

}  // namespace

class MirrorByChance : public Mirror, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Seeds, MirrorByChance, testing::Range(0, 5));

// Seeded by the parameter, so a failure comes back with the same seed.
TEST_P(MirrorByChance, OverAPoorLineItsSpeedNeverJumps) {
  Random::Seed(static_cast<uint64_t>(GetParam()));
  // Slower than this a ship lies still to the eye, and the waves move it as much as its owner.
  constexpr float atRest = 0.1f;
  struct Voyage {
    Ref<Ship> ship;
    FarOwner captain;
    Vec3 place = {};
    float speed = 0, sailed = 0;
  };
  std::vector<Voyage> voyages;
  // Each has room for its circle. Those that go straight sail away from all others.
  for (float latest : {0.0f, 0.1f, 0.3f, 0.5f}) {
    float z = -10;
    for (float turn : {40.0f, -25.0f, 0.0f}) {
      // Lateness sets the column, from x = -40 for 0 to x = 35 for 0.5. The rows are 15 apart at
      // -25, -40 and -55, and the last holds the straight course.
      Ref<Ship> ship = Peer(latest * 150 - 40, z -= 15);
      StayPut(ship);
      FarOwner captain{.place = Place(ship),
                       .speed = Chance::encounters.Range(0.3f, 1.3f),
                       .turn = turn,
                       .latest = latest};
      voyages.push_back({ship, captain});
    }
  }
  Frames(120);  // until they have settled in the water
  for (Voyage& voyage : voyages) {
    voyage.place = Place(voyage.ship);
    // The first pose is due now and not at the time the captain was made, two seconds ago.
    voyage.captain.nextPose = Time::Game();
  }

  constexpr int seconds = 40;
  for (int frame = 0; frame < seconds * 60; ++frame) {
    Frames(1);
    for (Voyage& voyage : voyages) {
      // The exchange stores the new place and yields the old one, so this is the way of one frame,
      // times 60 for a second.
      float speed = (Place(voyage.ship) - std::exchange(voyage.place, Place(voyage.ship))).Length() * 60;
      // A frame may change the speed by a quarter of what it was: from 0.8 to anything between 0.6
      // and 1. Near rest the bound stays at 0.025, or a ship could never start.
      ASSERT_LE(std::fabs(speed - voyage.speed), std::max(voyage.speed, atRest) / 4)
          << "from " << voyage.speed << " to " << speed << " in frame " << frame;
      voyage.speed = speed;
      voyage.sailed += speed / 60;
      // Comes after the measurement, so a new pose first shows in the next frame.
      voyage.captain.Sail(*voyage.ship);
    }
  }
  for (const Voyage& voyage : voyages) {
    // Standing still would never jump either. These two demand that she has made most of the way
    // and is at most two seconds of sailing from her owner.
    EXPECT_GT(voyage.sailed, voyage.captain.speed * seconds * 0.75f);
    EXPECT_LT(((voyage.captain.place - voyage.place) * Vec3{1, 0, 1}).Length(), voyage.captain.speed * 2);
  }
}

TEST_F(Mirror, APoseIsReachedInASecondHoweverFarAndHeld) {
  for (float distance : {0.3f, 2.0f, 50.0f}) {
    SCOPED_TRACE(distance);
    // From 350 to 10 the short way leads over 0, where she must be at half time. The wrong way
    // would have her near 180.
    Ref<Ship> ship = Peer(-10, -10 - distance, 350);
    Vec3 goal = Place(ship) - Right * distance;
    // The height in the pose is to be ignored; she stays on the water.
    ship->ReceivePose(goal + Up * 7, 10);
    Frames(31);
    EXPECT_GT((Place(ship) - goal).Length(), distance * 0.4f);
    EXPECT_NEAR(Yaw(ship), 0, 1) << "the short way round";
    Frames(31);
    EXPECT_LT((Place(ship) - goal).Length(), distance * 0.15f) << "it brakes for the last of the way";
    Frames(120);
    EXPECT_LT((Place(ship) - goal).Length(), 0.005f) << "under full sail";
    EXPECT_NEAR(Yaw(ship), 10, 0.5f);
    EXPECT_NEAR(ship->Owner().Position().y, 0, 0.3f);
  }
}

TEST_F(Mirror, WhatStandsInItsWayHereDoesNotHoldItUp) {
  Ref<Ship> ship = Peer(-10, -10);
  // A tower right on the straight line between ship and goal. Her owner's machine has settled
  // where she is, so here she goes through it.
  Bare(0, true, -10, -12);
  Vec3 goal = Beside(-10, -15);
  ship->ReceivePose(goal, 0);
  Frames(120);
  EXPECT_LT((Place(ship) - goal).Length(), 0.05f);
}

TEST_F(Mirror, APoseThatIsNoNumberIsDropped) {
  Ref<Ship> ship = Peer(-10, -10);
  Vec3 place = Place(ship);
  // A good pose comes first, so that holding it is what dropping the two others looks like. Place
  // and heading are each broken once.
  StayPut(ship);
  ship->ReceivePose({NAN, 0, 0}, 0);
  ship->ReceivePose({}, INFINITY);
  Frames(30);
  EXPECT_LT((Place(ship) - place).Length(), 0.01f);
}

TEST_F(Mirror, InABoardingItOnlyTurns) {
  Ref<Ship> ship = Peer(-10, -10), other = Peer(-10, -11.5f);
  // With the boarding set, the way of 5 is refused but the turn to 20 is still made.
  ship->UnderAbordage = other;
  Vec3 place = Place(ship);
  ship->ReceivePose(place + Right * 5, 20);
  Frames(65);
  EXPECT_NEAR(Place(ship).x, place.x, 0.3f);
  EXPECT_NEAR(Yaw(ship), 20, 2);
}

TEST_F(Mirror, UnderTheMapItWaitsAndIsGivenUpOnlyAfterwards) {
  Ref<Ship> ship = Peer(-10, -10);
  Frames(2);
  Vec3 place = Place(ship);
  NewGlobalMap::MapShowed = true;
  ship->ReceivePose(place + Right * 5, 90);
  // Twelve seconds in long frames, more than the silence that is allowed. Under the map she
  // neither moves nor is given up; the first frame after it does that.
  Frames(120, 0.1);
  EXPECT_LT((Place(ship) - place).Length(), 0.05f);
  EXPECT_NEAR(Yaw(ship), 0, 2);
  EXPECT_FALSE(ship->is_AI);
  NewGlobalMap::MapShowed = false;
  Frames(1);
  EXPECT_TRUE(ship->is_AI);
}

TEST_F(Mirror, WhenItsOwnerFallsSilentTheComputerSailsOn) {
  Ref<Ship> ship = Peer(-6, -6);
  Vec3 last = Place(ship) + Right;
  ship->ReceivePose(last, 30);
  // The limit lies between 10.2 and 10.5 seconds without a pose. Frames of a tenth of a second
  // make the wait cheap.
  Frames(102, 0.1);
  EXPECT_FALSE(ship->is_AI);
  Frames(3, 0.1);
  EXPECT_TRUE(ship->is_AI);
  Frames(80, 0.1);
  EXPECT_GT((Place(ship) - last).Length(), 0.5f) << "the last pose holds it no more";
  EXPECT_TRUE(ship->IsDrivenHere() && ship->MultiplayerName.empty());
}

TEST_F(Mirror, ATournamentKeepsNoneButCaptains) {
  V_Network::TournamentMode = true;
  Ref<Ship> silent = Peer(-10, -10), nameless = Peer(-20, -10), computers = Spawn(5, -5, -5);
  // One letter, though two bytes in UTF-8, still does not make a captain's name.
  nameless->MultiplayerName = "Я";
  Frames(2);
  EXPECT_TRUE(silent && !nameless && !computers);
  // In a tournament the silent one is removed, where otherwise the computer would take over. The
  // player's own ship stays.
  Frames(105, 0.1);
  EXPECT_TRUE(!silent && B_Core::MyShip);
}

TEST_F(Mirror, ItsZonesWarnThePlayerOnlyOfHisNearestEnemy) {
  Ref<Ship> ship = Peer(-6, 0), other = Peer(-8, -3);
  Frames(1);
  // As its frame leaves it, whatever the player's own search would say.
  auto shown = [&](const Ref<Ship>& nearest, float squared) {
    Me().NearestEnemyShip = nearest;
    Me().NearestEnemyShip_dst = squared;
    StayPut(ship);
    // Called directly, as a whole frame would let the player's search overwrite the two values set
    // above.
    ship->UpdateMultiplayer();
    return std::pair(ship->left.Telegraph_->GetVisiblity, ship->right.Telegraph_->GetVisiblity);
  };
  // The distance is squared: 36 is 6 away and near enough, 180 is over 13 and too far. The left
  // side is loading and may warn, the right one is held back.
  ship->left.AUTO_reload = ship->right.telegrCulldown = 7;
  EXPECT_EQ(shown(other, 36), std::pair(false, false));
  EXPECT_EQ(shown(ship, 180), std::pair(false, false));
  EXPECT_EQ(shown(ship, 36), std::pair(true, false)) << "the right side has just fired";
  EXPECT_EQ(shown(other, 36), std::pair(false, false));
  ship->DEFEATED = true;
  EXPECT_EQ(shown(ship, 36), std::pair(false, false));
  EXPECT_EQ(ship->left.AUTO_reload, 0);
}
