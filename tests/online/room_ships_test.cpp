/*
 * Plays the messages of other captains into the RoomShips of a running game and checks which ships
 * then exist, who drives them and whose word about them counts. A ship becomes known by a
 * ShipDescription, gets its place and hull from a ShipPose and may end with a ShipFate. The
 * helpers send the first two in that order, and Sail then lets the game act on them. RoomShipsTest
 * deals with the ships of captains, and RoomFleetTest builds on it for one of the computer's
 * ships.
 */
#include "game/online/room_ships.h"

#include "game/events/events.h"
#include "game/online/map_ship.h"
#include "game/online/v_network.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "tests/game_test.h"

namespace {

class RoomShipsTest : public GameTest {
 protected:
  // No room is entered here, so OnJoined is called by hand, and the tests hand their messages
  // straight to OnMessage. The game must have started before its network can be asked for
  // RoomShips.
  RoomShipsTest() {
    Start();
    ships = V_Network::singletone->Get<RoomShips>();
    ships->OnJoined();
  }

  // Moves the position alone. Sea and chart stay as PlaceOfMine gives them, so Beside(5, 5) is
  // about 7 units off in the same waters.
  static ShipPlace Beside(float x, float z) {
    ShipPlace where = RoomShips::PlaceOfMine();
    where.place += {x, 0, z};
    return where;
  }
  void HearFrom(const RoomService::Player& captain, const ShipDescription& ship) {
    ships->OnMessage(captain, ship);
    ships->OnMessage(captain, ShipPose{.UniqueID = ship.UniqueID, .where = ship.where, .case_HP = 100});
  }
  // RoomShips is stepped by hand before each frame, so Sail(60) is one second for it.
  void Sail(int frames) {
    for (; frames > 0; --frames) {
      ships->Step(1 / 60.0f);
      Frames(1);
    }
  }
  // Takes in whatever ship is not the player's, no matter who drives it. A count of 1 thus shows
  // as well that no second ship has come.
  static List<Ref<Ship>> Theirs() {
    List<Ref<Ship>> theirs;
    for (Ship& ship : World::All<Ship>())
      if (!ship.is_Me) theirs.emplace_back(ship);
    return theirs;
  }

  Ref<RoomShips> ships;
  // The numbers tell captains apart: the fleet tests expect 1 or 2 as the driver of a ship.
  RoomService::Player anne{1, "Anne"}, bert{2, "Bert"};
};

}  // namespace

TEST_F(RoomShipsTest, AreThereOnceAndOnlyWhereTheirCaptainsAre) {
  ShipDescription ship{.UniqueID = -77, .isCaptains = true, .hullIndex = 3, .where = Beside(5, 5)};
  // After a hitch several of them come at once.
  for (int i = 0; i < 4; ++i) {
    HearFrom(anne, ship);
    // No frame passes within this loop, so four descriptions of the same UniqueID pile up, and one
    // ship must come of them.
    ships->Step(1 / 60.0f);
  }
  Sail(2);
  ASSERT_EQ(Theirs().Count(), 1);
  EXPECT_EQ(Theirs()[0]->MultiplayerName, "Anne");

  // Somebody else may say what he likes of her.
  HearFrom(bert, {.UniqueID = -77, .isCaptains = true, .hullIndex = 3, .where = Beside(-5, 60)});
  Sail(2);
  // Bert's place for her is 60 units off and would have taken her out of sight, as the cases below
  // show. She is still there, so Anne's word holds.
  EXPECT_EQ(Theirs().Count(), 1);

  // She goes out of sight in each of these cases, and comes back.
  ShipPlace far = Beside(0, 60), onChart = ship.where, elsewhere = ship.where;
  // These two keep the near position, so that nothing but the chart or the other sea can hide her.
  onChart.isOnChart = true;
  elsewhere.sea = 2;
  for (const ShipPlace& where : {far, onChart, elsewhere}) {
    ShipDescription gone = ship;
    gone.where = where;
    HearFrom(anne, gone);
    Sail(2);
    EXPECT_EQ(Theirs().Count(), 0);
    HearFrom(anne, ship);
    Sail(2);
    EXPECT_EQ(Theirs().Count(), 1);
  }

  // Cut off, and back again.
  Ref<Ship> hers = Theirs()[0];
  ships->OnPlayerLeft(anne);
  Sail(5);
  HearFrom(anne, ship);
  Sail(2);
  ASSERT_EQ(Theirs().Count(), 1);
  // The Ref is from before Anne left. After five frames without her captain it must still be the
  // same ship, not a new one like her.
  EXPECT_EQ(Theirs()[0], hers);
}

TEST_F(RoomShipsTest, AreFriendsUnderTheSameFlag) {
  struct Case {
    int hisFaction;
    bool isHeFriendly, amIFriendly, isEnemy;
  } cases[] = {
      {0, false, false, false}, {3, false, false, true}, {3, true, false, false}, {3, false, true, false}};
  // The cases count on the player's own flag being 0. Then 0 is the same flag and no enemy, while
  // 3 is an enemy unless one of the two captains is friendly.
  ASSERT_EQ(FittedShip::FracIndex, 0);
  for (const Case& one : cases) {
    Settings().networkAllAlly = one.amIFriendly;
    HearFrom(anne, {.UniqueID = -77,
                    .isCaptains = true,
                    .hullIndex = 3,
                    .where = Beside(5, 5),
                    .FracIndex = one.hisFaction,
                    .isFriendly = one.isHeFriendly});
    Sail(2);
    ASSERT_EQ(Theirs().Count(), 1);
    EXPECT_EQ(Theirs()[0]->IsEnemy(), one.isEnemy) << one.hisFaction;
  }
}

TEST_F(RoomShipsTest, DriftApartBeforeTheySeeEachOther) {
  const Object& mine = B_Core::MyShip->Owner();
  // A fixed point twelve units against her forward axis, taken before anything moves. At the end
  // its sideways distance in her own axes must be below 1, so drifting may not have turned her
  // away from it.
  Vec3 goal = mine.Position() - mine.ForwardAxis() * 12;
  RoomService::Player earlier{-1, "Anne"};
  ShipDescription ship{.UniqueID = -77, .isCaptains = true, .hullIndex = 3, .where = Beside(0, 0)};
  // The other captain keeps reporting the very place where the player began. How long the two need
  // to come apart is not fixed, so this waits for the ship to appear, for 240 frames at most.
  for (int i = 0; i < 60; ++i) {
    HearFrom(earlier, ship);
    Sail(4);
    if (Theirs().Count() > 0) break;
  }
  ASSERT_EQ(Theirs().Count(), 1);
  Vec3 gap = Theirs()[0]->Owner().Position() - mine.Position();
  // Height is left out. One unit along both x and z makes about 1.41 and would not be enough.
  EXPECT_GT(std::hypot(gap.x, gap.z), 1.5f);
  Sail(60);
  EXPECT_LT(std::abs(mine.ToLocal(goal).x), 1) << "he still heads for it";
}

TEST_F(RoomShipsTest, ComeBackToTheirCaptainsButForHerWhomThePlayerBoards) {
  ShipDescription ship{.UniqueID = -77, .isCaptains = true, .hullIndex = 3, .where = Beside(5, 5)};
  HearFrom(anne, ship);
  Sail(2);
  Ref<Ship> hers = Theirs()[0];
  ships->OnPlayerLeft(anne);
  // While the player boards her she stays driven here, whether Anne tells of her 5 or 90 units
  // away.
  hers->UnderAbordage = B_Core::MyShip;
  for (float away : {5.0f, 90.0f}) {
    ship.where = Beside(away, 5);
    HearFrom(anne, ship);
    Sail(2);
    EXPECT_TRUE(hers && hers->IsDrivenHere()) << away;
  }
  // He has let go of her, and she is seen elsewhere.
  hers->UnderAbordage = nullptr;
  // The place is still the one 90 units away from the last round. With the boarding over, the
  // description alone must remove her, since no frame passes before the check.
  HearFrom(anne, ship);
  EXPECT_FALSE(hers);
}

class RoomFleetTest : public RoomShipsTest {
 protected:
  // One of the computer's, five units away.
  ShipDescription robber{.UniqueID = 500, .classIndex = 3, .where = Beside(5, 5), .FracIndex = 102};

  // The member robber keeps what a test has changed in it, so flags and colours have to be set
  // before the call and put back afterwards. The pose goes to ship 500 whatever number robber
  // bears, and its crew of 9 leaves her manned even with a hull of 0.
  void HearOfRobber(const RoomService::Player& captain, int handovers, int hull) {
    robber.handovers = handovers;
    ships->OnMessage(captain, robber);
    ships->OnMessage(captain,
                     ShipPose{.UniqueID = 500, .where = robber.where, .case_HP = hull, .team_HP = 9});
    Sail(2);
  }
  // Only for a ship that is known to exist. Where that is in question the tests call Find
  // themselves.
  static Ship& Robber() { return *ShipState::Find(500); }
};

TEST_F(RoomFleetTest, AShipIsHerDriversAloneUntilAnotherOneTakesTheHelm) {
  HearOfRobber(bert, 0, 70);
  ASSERT_EQ(Theirs().Count(), 1);
  EXPECT_FALSE(Robber().is_AI || Robber().IsCaptains());

  struct {
    const RoomService::Player& who;
    int handovers, hull, driver;
  } steps[] = {
      {anne, 0, 60, 1},  // of two that have her from the beginning, the one who came first
      {bert, 0, 50, 1},
      {bert, 1, 40, 2},  // he has boarded her
      {anne, 0, 30, 2},  // and she does not know yet
  };
  int hull = 70;
  for (auto [who, handovers, told, driver] : steps) {
    HearOfRobber(who, handovers, told);
    // The expected hull changes when the driver himself has spoken. It goes 70, 60, 60, 40, 40:
    // more handovers win, at equal ones the lower number does, and what the loser tells of her
    // hull is dropped.
    if (who.number == driver) hull = told;
    EXPECT_EQ(std::tuple(Robber().driver, Robber().case_HP.Get()), std::tuple(driver, hull)) << told;
  }

  // Her driver has gone: the computer has her here, until somebody else knows better.
  ships->OnPlayerLeft(bert);
  EXPECT_TRUE(Robber().is_AI && Robber().IsDrivenHere());
  HearOfRobber(anne, 3, 20);
  EXPECT_EQ(Robber().driver, 1);

  // The player boards her, and a captain who was cut off has taken the helm meanwhile.
  Robber().TakeHelm();
  Robber().UnderAbordage = B_Core::MyShip;
  HearOfRobber(bert, 9, 90);
  // Bert's 9 would have won the helm by the rule above. The player keeps it because he is boarding
  // her, and her count must rise above 9 so that his word outweighs Bert's.
  EXPECT_TRUE(Robber().IsDrivenHere() && Robber().handovers > 9);
}

TEST_F(RoomFleetTest, FightsOnOutsideWhenHerDriverSailsIntoAHarbour) {
  HearOfRobber(bert, 0, 70);
  robber.isLeft = true;
  // Bert's truce shows in the colours he sends, 2 where he sent 102 before. She must stay an enemy
  // here all the same.
  robber.FracIndex = 2;
  HearOfRobber(bert, 0, 70);
  EXPECT_TRUE(Robber().IsDrivenHere() && Robber().is_AI && Robber().IsEnemy());

  // In a harbour himself he keeps the truce, and that ends when he sails out.
  Events::InTown = true;
  robber.isLeft = false;
  robber.FracIndex = 102;
  HearOfRobber(bert, 9, 70);
  EXPECT_FALSE(Robber().IsEnemy());
  Events::InTown = false;
  // Nothing more is heard of her. One frame outside the town must be enough to make her an enemy
  // again.
  Frames(1);
  EXPECT_TRUE(Robber().IsEnemy());
}

TEST_F(RoomFleetTest, OneCaptainCannotFillTheSea) {
  // The numbers run from 1000 to 1199, so none comes twice and none is the 500 that Bert needs
  // below. No frame passes meanwhile: the limit has to hold against a burst.
  for (int i = 0; i < 200; ++i) {
    robber.UniqueID = 1000 + i;
    ships->OnMessage(anne, robber);
    ships->OnMessage(anne, ShipFate{.UniqueID = robber.UniqueID, .team_HP = 9});
  }
  EXPECT_LT(Theirs().Count(), 50);
  robber.UniqueID = 500;
  HearOfRobber(bert, 0, 70);
  EXPECT_TRUE(ShipState::Find(500)) << "others still have room";
}

TEST_F(RoomFleetTest, SheFallsWhenHerDriverSaysSoAndStaysUnderWater) {
  HearOfRobber(bert, 0, 0);
  Robber().DamageShip(900, 900, 900, ShipDamageType::Plain, true, true);
  Sail(5);
  ASSERT_TRUE(ShipState::Find(500)) << "she is beaten here, but he may have mended her";

  Ref<Ship> ship = ShipState::Find(500);
  ShipFate fate{.UniqueID = 500, .victor = B_Core::MyShip->UniqueID, .team_HP = 9};
  // Anne does not drive her, so this must do nothing.
  ships->OnMessage(anne, ShipFate{.UniqueID = 500, .handovers = -1});
  EXPECT_FALSE(ship->DEFEATED);
  ships->OnMessage(bert, fate);
  EXPECT_TRUE(ship->DEFEATED && ship->AlreadyLooted);
  // Bert names the player's ship as the victor, and she was hit here, so the kill is the player's.
  EXPECT_EQ(Profile().statistics.kills, 1);

  // Anne was cut off, and still sees her.
  HearOfRobber(anne, 0, 90);
  EXPECT_FALSE(ShipState::Find(500));

  // Nobody else knows whom he has hit.
  robber.UniqueID = fate.UniqueID = 501;
  // Ship 501 has taken no damage here, unlike 500 with her 900. The same victor in her fate must
  // therefore leave the kills at 1.
  ships->OnMessage(bert, robber);
  Sail(2);
  ships->OnMessage(bert, fate);
  EXPECT_EQ(Profile().statistics.kills, 1);
}

TEST_F(RoomFleetTest, NobodyElseHasASayInThePlayersOwnShip) {
  Ship& mine = *B_Core::MyShip;
  int hull = mine.case_HP;
  // Description, pose and fate now bear the number of the player's own ship, the last with 9
  // handovers. Neither her helm, her hull nor her boarding may follow them.
  robber.UniqueID = mine.UniqueID;
  ships->OnMessage(anne, robber);
  ships->OnMessage(anne, ShipPose{.UniqueID = mine.UniqueID, .where = robber.where, .isBoarded = true});
  ships->OnMessage(anne, ShipFate{.UniqueID = mine.UniqueID, .handovers = 9});
  Sail(3);
  EXPECT_TRUE(mine.IsDrivenHere() && !mine.DEFEATED && !mine.isBoardedElsewhere && !mine.UnderAbordage);
  EXPECT_EQ(mine.case_HP, hull);
}
