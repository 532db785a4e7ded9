#include "game/online/room_ships.h"

#include "game/online/map_ship.h"
#include "game/online/v_network.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "tests/game_test.h"

namespace {

class RoomShipsTest : public GameTest {
 protected:
  RoomShipsTest() {
    Start();
    ships = V_Network::singletone->Get<RoomShips>();
    ships->OnJoined();
  }

  static ShipPlace Beside(float x, float z) {
    ShipPlace where = RoomShips::PlaceOfMine();
    where.place += {x, 0, z};
    return where;
  }
  void HearFrom(const RoomService::Player& captain, const ShipDescription& ship) {
    ships->OnMessage(captain, ship);
    ships->OnMessage(captain, ShipPose{.UniqueID = ship.UniqueID, .where = ship.where, .case_HP = 100});
  }
  void Sail(int frames) {
    for (; frames > 0; --frames) {
      ships->Step(1 / 60.0f);
      Frames(1);
    }
  }
  static List<Ref<Ship>> Theirs() {
    List<Ref<Ship>> theirs;
    for (Ship& ship : World::All<Ship>())
      if (!ship.is_Me) theirs.emplace_back(ship);
    return theirs;
  }

  Ref<RoomShips> ships;
  RoomService::Player anne{1, "Anne"}, bert{2, "Bert"};
};

}  // namespace

TEST_F(RoomShipsTest, AreThereOnceAndOnlyWhereTheirCaptainsAre) {
  ShipDescription ship{.UniqueID = 77, .isCaptains = true, .hullIndex = 3, .where = Beside(5, 5)};
  // After a hitch several of them come at once.
  for (int i = 0; i < 4; ++i) {
    HearFrom(anne, ship);
    ships->Step(1 / 60.0f);
  }
  Sail(2);
  ASSERT_EQ(Theirs().Count(), 1);
  EXPECT_EQ(Theirs()[0]->MultiplayerName, "Anne");

  // Somebody else may say what he likes of her.
  HearFrom(bert, {.UniqueID = 77, .isCaptains = true, .hullIndex = 3, .where = Beside(-5, 60)});
  Sail(2);
  EXPECT_EQ(Theirs().Count(), 1);

  // She goes out of sight in each of these cases, and comes back.
  ShipPlace far = Beside(0, 60), onChart = ship.where, elsewhere = ship.where;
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
  EXPECT_EQ(Theirs()[0], hers);
}

TEST_F(RoomShipsTest, AreFriendsUnderTheSameFlag) {
  struct Case {
    int hisFaction;
    bool isHeFriendly, amIFriendly, isEnemy;
  } cases[] = {
      {0, false, false, false}, {3, false, false, true}, {3, true, false, false}, {3, false, true, false}};
  ASSERT_EQ(FittedShip::FracIndex, 0);
  for (const Case& one : cases) {
    Settings().networkAllAlly = one.amIFriendly;
    HearFrom(anne, {.UniqueID = 77,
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
  RoomService::Player earlier{-1, "Anne"};
  ShipDescription ship{.UniqueID = 77, .isCaptains = true, .hullIndex = 3, .where = Beside(0, 0)};
  for (int i = 0; i < 60; ++i) {
    HearFrom(earlier, ship);
    Sail(4);
    if (Theirs().Count() > 0) break;
  }
  ASSERT_EQ(Theirs().Count(), 1);
  Vec3 gap = Theirs()[0]->Owner().Position() - B_Core::MyShip->Owner().Position();
  EXPECT_GT(std::hypot(gap.x, gap.z), 1.5f);
}
