/*
 * Checks which order OrdersInFight::Next gives for a ship, her foe and the order given before, and
 * which words WordsFor finds for a volley. Most tests place the foe by Order and look at one
 * answer. Two let whole fights run: in one the helm keys obey the orders, in the other the ship
 * flees. Since the earlier order is an input, the same place can rightly give different answers.
 */
#include "game/tutorial/orders_in_fight.h"

#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/ships/aditional_canons.h"
#include "game/ships/canon_ball.h"
#include "game/ships/gunnery.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "tests/ships/fleet_test.h"

namespace {

using enum FightOrder;

class OrdersInFightTest : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
    Me().Owner().SetRotation({});
    Me().Ship_RotationCurr360 = 0;
    Me().Ship_TargetSpeed = 1;
    Me().left.AUTO_reload = Me().right.AUTO_reload = 100;
    foe = Spawn(105, 5);
  }

  // So far to the left, and ahead, in parts of the guns' reach.
  FightOrder Order(float left, float ahead, FightOrder given = None) {
    // Distances are in parts of the telegraph's radius, so 1 is its edge for any guns. Ahead is
    // negative z: Order(0.4f, 0.6f) puts the foe at Beside(0.4 * reach, -0.6 * reach).
    float reach = Me().left.Telegraph_->Radius;
    foe->Owner().SetPosition(Beside(left * reach, -ahead * reach));
    return OrdersInFight::Next(Me(), *foe, given);
  }

  Ref<Ship> foe;
};

}  // namespace

TEST_F(OrdersInFightTest, StandForAsLongAsTheyAreRight) {
  // The third column shows how an order clings. At {1, 1.4} she lies about 36 degrees off the bow:
  // CloseIn stays if it was given, but a fresh order is CloseLeft. TurnLeft stands at 0.1 to 0.6,
  // about 9 degrees off the bow, and yields to TurnRight at 0.17, about 16 degrees.
  const struct {
    float left, ahead;
    FightOrder given, order;
  } cases[] = {
      {0, 2, None, CloseIn},
      {1, 1.4f, CloseIn, CloseIn},
      {1, 1.4f, None, CloseLeft},
      {-2, 0, CloseLeft, CloseRight},
      {-0.1f, -2, CloseLeft, CloseLeft},
      {0.9f, 0, CloseLeft, CloseLeft},
      {0.4f, 0.6f, CloseLeft, TurnRight},
      {0.4f, 0.6f, TurnLeft, TurnRight},
      {0.1f, 0.6f, TurnLeft, TurnLeft},
      {0.17f, 0.6f, TurnLeft, TurnRight},
      {0.4f, -0.6f, None, TurnLeft},
  };
  for (auto [left, ahead, given, order] : cases)
    EXPECT_EQ(Order(left, ahead, given), order) << left << ' ' << ahead;
  // A negative value means that the left guns are not ready, which overrides even a turn that was
  // right until now.
  Me().left.AUTO_reload = -10;
  EXPECT_EQ(Order(0.4f, 0.6f, TurnRight), Load);
  // The left guns are still not ready, yet the order is CloseIn and not Load: a foe who cannot be
  // targeted has to be approached first.
  foe->canBeTargeted = false;
  EXPECT_EQ(Order(0.1f, 0.6f), CloseIn) << "it only comes up for whoever is near";
}

TEST_F(OrdersInFightTest, CallItStraightOnOnlyWhileSheLiesBeforeTheBow) {
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{Beside(5, -4), {}});
  Frames(1);
  // She lies 1.8 to the side for 1 ahead, some 61 degrees off the bow. The isle prevents the turn,
  // and CloseIn would be a lie, so no order is left.
  EXPECT_EQ(Order(1.8f, 1), None) << "the way past the isle";
}

TEST_F(OrdersInFightTest, SendNobodyAwayWhoCannotSail) {
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02"})
    Profile().DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id),
                                Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold),
                                SaveDataProfile::Hold);
  EXPECT_EQ(Order(0, 2), Flee);
  // The states add up: still without shot, he now cannot sail either, and the tower comes on top
  // of both.
  Me().debuf_P_freez = true;
  EXPECT_EQ(Order(0, 2), Stand);
  foe->IsTower = true;
  EXPECT_EQ(Order(0, 2), Flee) << "no tower boards him";
}

// He does what he has heard a second ago, and nothing else.
TEST_F(OrdersInFightTest, BringWhoeverObeysThemToHisShots) {
  // Counted in quarter seconds: 360 of them are 90 seconds, and the five frames of 0.05 at the end
  // of the loop make up one. Eight places, 45 degrees apart, go once round the ship.
  constexpr int quarters = 4 * 90, places = 8;
  Ship::isDisabledEnemyFiring = AditionalCanons::isDisabledAdditionalCannons = Ship::isLockedMyShipHP = true;
  int volleys = 0, fights = 0;
  for (const char* id : {"Cutter", "Brig", "Galleon"})
    for (int place = 0; place < places; ++place, ++fights) {
      SCOPED_TRACE(std::string(id) + " from " + ToText(place));
      Ship::ClearShips();
      Me().Owner().SetPosition({200, 0, 0});
      Me().Ship_TargetSpeed = Me().Ship_CurrentSpeed = 1;
      Vec3 way = Quat::Yaw(45.0f * static_cast<float>(place)) * Forward * 14;
      foe = Spawn(Class(id), {.Flag = 105, .SpounX = way.x, .SpounY = way.z, .TargetSpped = 0.7f});
      foe->hasCaptain = true;
      foe->UniqueID = place;  // each has one of three ways to fight
      Frames(2);
      // Five entries are there before the first order, so heard[quarter] is the one given five
      // quarters, or 1.25 seconds, ago. Next gets the newest order by back(), not the one being
      // obeyed.
      List<FightOrder> heard(5);
      int sinceShot = 0;
      for (int quarter = 0; quarter < quarters; ++quarter, ++sinceShot) {
        heard.push_back(OrdersInFight::Next(Me(), *foe, heard.back()));
        FightOrder order = heard[quarter];
        // The sign of the order's side is its key: below zero left, above zero right, and at zero
        // both are released.
        NewControlling::Pressed_Left = OrdersInFight::SideOf(order) < 0;
        NewControlling::Pressed_Right = OrdersInFight::SideOf(order) > 0;
        // No ball flies. If the order is to shoot and this side aims at the foe, its reloading and
        // aiming start again from zero, and that counts as a volley.
        for (Broadside* side : {&Me().left, &Me().right}) {
          if ((order != Fire && order != LongShot && order != Finish) || side->AimedAt() != foe) continue;
          side->AUTO_reload = side->PrecissionTime = 0;
          ++volleys;
          sinceShot = 0;
        }
        // No more than 45 seconds may pass without a volley, wherever the fight began.
        ASSERT_LT(sinceShot, 4 * 45);
        Frames(5, 0.05);
      }
    }
  // A fight of 90 seconds has six quarter minutes. With three classes and eight places there are
  // 24 fights, so more than 144 volleys are wanted.
  EXPECT_GT(volleys, 6 * fights) << "one in each quarter of a minute";
}

// As fast as he is, she would follow him for ever.
TEST_F(OrdersInFightTest, BringWhoeverIsNearlySunkOutOfHerSight) {
  constexpr int quarters = 4 * 60;
  Ship::isDisabledEnemyFiring = AditionalCanons::isDisabledAdditionalCannons = true;
  for (const char* id : {"Cutter", "Brig"}) {
    Ship::ClearShips();
    Me().Owner().SetPosition({200, 0, 0});
    Me().case_HP = Me().Max_HP_case / 10;
    foe = Spawn(Class(id), {.Flag = 105, .SpounX = 0, .SpounY = 5, .TargetSpped = 1});
    foe->hasCaptain = true;
    Frames(2);
    // With a tenth of the hull left, guns that will not be ready for long leave only Escape.
    Me().left.AUTO_reload = Me().right.AUTO_reload = -100;
    EXPECT_EQ(OrdersInFight::Next(Me(), *foe, None), Escape);
    // 1200 frames of 0.05 are 60 seconds.
    Frames(5 * quarters, 0.05);
    float away = (foe->Owner().Position() - Me().Owner().Position()).Length();
    // searchRadius is held as a square, so its root is compared with the plain distance.
    EXPECT_GT(away, std::sqrt(Ship::searchRadius())) << id;
  }
}

TEST_F(OrdersInFightTest, LeadOntoNoLand) {
  // Both orders are first seen on open water, so that each later change is due to the islets. At
  // 0.4 to -0.08 she is only some 11 degrees abaft the beam.
  EXPECT_EQ(Order(0.4f, -0.08f), TurnLeft);
  EXPECT_EQ(Order(0.4f, 0.6f), TurnRight);
  // Ahead on the right, where TurnRight would lead, so the turn goes the other way. The second
  // islet closes the left as well.
  PutIslet(Beside(-2.5f, -2.5f));
  EXPECT_EQ(Order(0.4f, 0.6f), TurnLeft);
  PutIslet(Beside(2.5f, -2.5f));
  EXPECT_EQ(Order(0.4f, 0.6f), None);
  EXPECT_EQ(Order(0.4f, -0.08f), None) << "he turns by more than the few degrees that are wanting";
}

TEST_F(OrdersInFightTest, LeadTowardATowerByTheSideOnWhichItStands) {
  foe->IsTower = true;
  float reach = Me().left.Telegraph_->Radius;
  for (int side : {-1, 1}) {
    // The islet lies just where the tower stands. It must not count as land in the way, or no
    // order could lead to any tower.
    Ref<Object> island = PutIslet(Beside(static_cast<float>(side) * (1.5f * reach), 0));
    EXPECT_EQ(Order(static_cast<float>(side) * 1.5f, 0), side > 0 ? CloseLeft : CloseRight);
    // Removed at once, so that the other side is tried without it.
    World::DestroyNow(island);
  }
}

TEST_F(OrdersInFightTest, LeadPastWhatLiesBeforeTheEnemy) {
  EXPECT_EQ(Order(0, 2), CloseIn);
  PutIslet(Beside(0, -10));
  // Either side will do; only straight on is wrong.
  EXPECT_NE(OrdersInFight::SideOf(Order(0, 2)), 0);
}

TEST_F(OrdersInFightTest, TellWhyBallsHaveMissed) {
  Broadside& side = Me().left;
  side.Telegraph_->MyTargets[0] = foe;
  side.ZalpMAX = 8;
  for (int i = 0; i < side.ZalpMAX; ++i) side.canonBalls.push_back(Object::Create("ball")->Add<CanonBall>());
  // The first balls, as many as hits, count as hits and the others as fallen into the water. The
  // time spent aiming and the band of distance are the other two things the words depend on.
  auto wordsFor = [&](int hits, float aimed, int band) {
    for (int i = 0; i < side.ZalpMAX; ++i) side.canonBalls[i]->ToWater = i >= hits;
    side.PrecissionTime = aimed;
    side.Telegraph_->MyTargZone[0] = band;
    return OrdersInFight::WordsFor(side);
  };
  // Six of eight, or 75 percent, is good even without aiming; five, or 62.5 percent, is not.
  EXPECT_EQ(wordsFor(6, 0, Gunnery::Far), "mate_hit_well");
  EXPECT_EQ(wordsFor(5, 0, Gunnery::Far), "mate_hit_early");
  // The hull is kept aside while it stands at 1, and put back for the cases below.
  const int hull = std::exchange(foe->case_HP, 1);
  EXPECT_EQ(wordsFor(0, 0, Gunnery::Far), "mate_hit_early") << "one ball would have done for her";
  foe->case_HP = hull;
  EXPECT_EQ(wordsFor(3, 100, Gunnery::Far), "mate_hit_far");
  EXPECT_EQ(wordsFor(0, 100, Gunnery::Near), "mate_hit_unlucky");
  Me().BlindTimer = 100;
  EXPECT_EQ(wordsFor(0, 100, Gunnery::Middle), "mate_hit_far")
      << "the ring was closed, however poor the odds";
}
