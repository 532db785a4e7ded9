/*
 * Tests how ships are brought to a fight: through a queue of arrivals at sea, or at once when the
 * player comes from the map. Send hands a fight to the spawner. Places empties the queue, seeds
 * the luck and returns where the ships are to appear, leaving the queue filled for further checks.
 * Bearing and OffBow turn such places into angles. Two calls with the same seed can be compared to
 * show what a change between them does.
 */
#include "engine/base/random.h"
#include "engine/scene/template.h"
#include "game/catalogue/loot.h"
#include "game/control/new_controlling.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/online/v_network.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/sea_room.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"
#include "tests/fights/fight_test.h"

class Spawner : public FightTest {
 protected:
  static void Send(const std::shared_ptr<NewEvent>& fight, bool isFromMap = false) {
    EventShipSpawner::SpawnEnemyShip(fight, 0, isFromMap);
  }
  // A reference to the live queue, so clearing it in a test takes the waiting ships out of the
  // game.
  static List<Arrival>& Queue() { return Events::Singletone->arrivals; }
  // The places in the queue, for that seed.
  static List<Vec3> Places(const std::shared_ptr<NewEvent>& fight, int seed) {
    Queue().clear();
    Random::Seed(seed);
    Send(fight);
    List<Vec3> places;
    for (const Arrival& ship : Queue()) places.push_back(ship.place);
    return places;
  }
  static List<Ref<ShipState>> Others() {
    List<Ref<ShipState>> ships;
    for (ShipState& ship : World::All<ShipState>())
      if (!ship.is_Me) ships.emplace_back(ship);
    return ships;
  }
  // Degrees from +z towards +x: a place straight along +x from Beside(0, 0) has bearing 90.
  static float Bearing(const Vec3& place) {
    Vec3 way = place - Beside(0, 0);
    return std::atan2(way.x, way.z) * RadToDeg;
  }
  // Starboard is above 0.
  static float OffBow(const Vec3& place) {
    // The bow points along -Forward, hence the 180: with the ship's rotation at 30, a place at
    // bearing 210 is 0 off the bow.
    return SignedDegrees(Bearing(place) - Mine().Ship_RotationCurr360 - 180);
  }
};

TEST_F(Spawner, QueuesTwoFactionsOnEitherBowAndTheLastShipComesFirst) {
  std::shared_ptr<NewEvent> fight = Squadron::LoneFight({5000, Foes, 6});
  List<Vec3> places = Places(fight, 3);
  ASSERT_GE(places.Count(), 4);
  EXPECT_TRUE(Others().empty());
  EXPECT_TRUE(Events::FightBarEventCurrent == fight && Events::RequestEscape == 1);
  for (int i = 0; i < places.Count(); ++i) {
    bool isFirst = Queue()[i].params == &Foe();
    EXPECT_EQ(Queue()[i].flag, isFirst ? 105 : 206);
    EXPECT_NEAR((places[i] - Beside(0, 0)).Length(), 32, 0.3f);
    // The first faction keeps to port, between -105 and -9, and the second to starboard, between 9
    // and 105.
    EXPECT_NEAR(OffBow(places[i]), isFirst ? -57 : 57, 48);
    EXPECT_NEAR(SignedDegrees(Queue()[i].heading - Bearing(places[i])), 20, 1.1f);
  }

  Frames(35 * places.Count());
  List<Ref<ShipState>> ships = Others();
  ASSERT_EQ(ships.Count(), places.Count());
  EXPECT_EQ(ships.front()->FracIndex, 206);
  // Only on the map are beginners spared.
  EXPECT_TRUE(ships.back()->ParamsLink == &Foe() && ships.back()->InitedFromHere == fight);
}

TEST_F(Spawner, LaunchesAtOnceFromTheMapAndSparesBeginners) {
  NewGlobalMap::TurnShip(180);
  std::shared_ptr<NewEvent> fight = Mustered(30);
  fight->IS_LEGEND = true;
  Send(fight, true);
  Ref<ShipState> first = StateOf(B_Core::LastSpounedShip);
  Vec3 place = first->Owner().Position();
  EXPECT_NEAR((place - Beside(0, 0)).Length(), 23, 0.3f);
  // At rotation 180 the bow points to bearing 0, so this bearing is also the angle off the bow.
  EXPECT_NEAR(Bearing(place), -50, 41);
  EXPECT_TRUE(first->IsQwest && first->FracIndex == 105 && first->InitedFromHere == fight);
  EXPECT_TRUE(NewControlling::EnemyInVISION == first && !NewControlling::EnemyInAGR);
  EXPECT_TRUE(Mine().Ship_TargetSpeed == 1 && Queue().empty());

  // Time played decides who is spared. The first ship came before this and has 0.7 of a hull of
  // 70, which is 49; the next one comes with all 70. The weakened values must lie in separate
  // parameters, or the later ship would show them too.
  Profile().analitics.mainGameplayTime = 1800;
  Send(Mustered(100), true);
  Frames(3);
  EXPECT_EQ(first->Max_HP_case, 49);
  EXPECT_EQ(first->ParamsLink->Base_MaxHP_Case, 49);
  EXPECT_EQ(StateOf(B_Core::LastSpounedShip)->Max_HP_case, 70);
}

TEST_F(Spawner, BringsCountrymenAsFriendsUnlessHeHasSoughtThem) {
  int own = Mine().FracIndex;
  std::shared_ptr<NewEvent> fight = Squadron::LoneFight({100, own});
  Send(fight);
  EXPECT_EQ(Queue()[0].flag, own);
  Queue().clear();
  // With param_flo set, the same fight counts as sought, and the flag rises by 100 to that of a
  // foe.
  fight->SCR[0].param_flo = {0, 0};
  Send(fight);
  EXPECT_EQ(Queue()[0].flag, own + 100);
}

TEST_F(Spawner, BringsListedShipsAsTheyAreListed) {
  Loot loot;
  for (bool isFromMap : {false, true}) {
    std::shared_ptr<NewEvent> fight = Listed({0, 1, 1, 2}, &loot);
    CMD& step = fight->SCR[0];
    // One of the four listed places is emptied, so three ships come, with the flags Foes, Foes +
    // 100 and Foes + 200 from the numbers 0, 1 and 2.
    step.param_ship[2] = nullptr;
    // The expectations below count the ships that come, not the places listed. The last ship is
    // listed at 3, where this entry is true, but she is the third to come and fits the false at 2.
    // The shorter recruitment list has no entry for her, which counts as false.
    step.param_reward_repair = {false, true, false, true};
    step.param_reward_recruitment = {true, false};
    fight->HAVE_QWEST = true;
    Send(fight, isFromMap);
    Frames(100);

    List<Ref<ShipState>> ships = Others();
    // The queue is emptied from its end, whereas ships from the map come in the order of the list.
    if (!isFromMap) std::ranges::reverse(ships);
    ASSERT_EQ(ships.Count(), 3);
    for (int i = 0; i < 3; ++i) {
      EXPECT_EQ(ships[i]->FracIndex, Foes + 100 * i);
      EXPECT_TRUE(ships[i]->ParamsLink == &Foe() && ships[i]->LootLink == &loot && ships[i]->IsQwest);
      EXPECT_EQ(ships[i]->isDisabledRecruitment, i == 0);
      EXPECT_EQ(ships[i]->isDisabledRepair, i == 1);
    }
    // Others would count the ships of the first round again in the second, so they have to be gone
    // by then.
    ShipState::ClearShips();
    Frames(1);
  }
}

TEST_F(Spawner, DropsWhatTheQueueCannotHold) {
  // Of fourteen ships listed, eleven are queued; the second fight then finds no room and adds
  // none.
  EXPECT_EQ(Places(Listed(List<int>(14, 1)), 1).Count(), 11);
  Send(Mustered(100));
  EXPECT_EQ(Queue().Count(), 11);
}

TEST_F(Spawner, KeepsShipsOffTheIsletsAndOffEachOther) {
  // A friend and an enemy by turns come back to the same bearing; the islets lie in the way of the others.
  List<Vec3> islets;
  for (float offBow : {-40.0f, 50.0f}) {
    // Queued ships appear at a distance of 32, so the islets sit right on their circle.
    islets.push_back(Beside(0, 0) + Quat::Yaw(Mine().Ship_RotationCurr360 + 180 + offBow) * Forward * 32);
    PutIslet(islets.back());
  }
  for (const auto& fight : {Listed({1, 0, 1, 0, 2, 2, 1, 1}), Squadron::LoneFight({5000, Foes, 6})})
    for (int seed = 0; seed < 300; ++seed) {
      List<Vec3> places = Places(fight, seed);
      for (int i = 0; i < places.Count(); ++i) {
        for (const Vec3& islet : islets) ASSERT_GT((places[i] - islet).Length(), 1.3f) << seed;
        for (int j = 0; j < i; ++j) ASSERT_GT((places[i] - places[j]).Length(), 2) << seed;
      }
    }
}

TEST_F(Spawner, ItsShipsLeaveTheFightOfATaskUnfinishedUntilTheyAreBeaten) {
  std::shared_ptr<NewEvent> fight = Mustered(30);
  Send(fight, true);
  Frames(1);
  auto isUnfinished = [&] { return Events::Singletone->UnfinishedFight() == fight; };
  Events::RequestEscape = 2;  // he has been near them
  EXPECT_FALSE(isUnfinished()) << "nobody has sent him";
  fight->HAVE_QWEST = true;
  EXPECT_TRUE(isUnfinished());
  for (const Ref<ShipState>& ship : Others()) ship->DEFEATED = true;
  EXPECT_FALSE(isUnfinished());
}

TEST_F(Spawner, SendsAnotherClassThanTheLastWhereThePurseLeavesThatOpen) {
  ShipParams& dear = ShipListLoader::SingletoneEnemy->ShipParams[1];
  dear.Fraction = Foes;
  dear.NameLang = "class_Brig";
  dear.Base_MaxHP_Case = 280;
  const ShipParams* before = nullptr;
  for (int seed = 0; seed < 10; ++seed) {
    Places(Mustered(100), seed);
    // std::exchange hands back the class of the round before and stores the present one. The first
    // round compares with null and so passes.
    EXPECT_NE(std::exchange(before, Queue()[0].params), Queue()[0].params) << seed;
  }
  dear.Base_MaxHP_Case = 2000;
  // It takes two rounds, as the loop above may have ended with the dear class: the first brings
  // Foe(), and the second has to repeat it.
  for (int seed = 0; seed < 2; ++seed) Places(Mustered(100), seed);
  EXPECT_EQ(Queue()[0].params, &Foe()) << "else the same one comes again";
}

TEST_F(Spawner, KeepsTwoFightsApart) {
  for (int seed = 0; seed < 60; ++seed) {
    Vec3 waits = Places(Mustered(30), seed)[0];
    // The queue is not cleared here, so the ships of this fight line up behind those of the first.
    Send(Mustered(30));
    for (int i = 1; i < Queue().Count(); ++i) ASSERT_GT((Queue()[i].place - waits).Length(), 2) << seed;
  }
}

TEST_F(Spawner, LetsThemComeWhereNoIslandLiesBetween) {
  std::shared_ptr<NewEvent> fight = Mustered(30);
  // The seed is the same before and after the isle is set down midway, so a turn of more than 13
  // degrees is owed to the isle.
  Vec3 usual = Places(fight, 3)[0], middle = (usual + Beside(0, 0)) / 2;
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{{middle.x, 0, middle.z}, {}});
  EXPECT_GT(std::abs(SignedDegrees(Bearing(Places(fight, 3)[0]) - Bearing(usual))), 13);
}

TEST_F(Spawner, LetsThemComeFromTheOtherBowRatherThanFromAstern) {
  // Twenty islets, from 0 to 171 degrees off the bow, wall in the starboard side.
  for (int turn = 0; turn < 180; turn += 9)
    PutIslet(Beside(0, 0) + Quat::Yaw(Mine().Ship_RotationCurr360 + 180 + turn) * Forward * 8);
  for (int seed = 0; seed < 10; ++seed) EXPECT_LT(std::abs(OffBow(Places(Listed({1}), seed)[0])), 90) << seed;
}

TEST_F(Spawner, SetsSailForADuelThatBeginsOnTheChart) {
  PlayerShipConfig own;
  own.FillFromCurrentShip(false);
  // False goes first, so that the ship is checked for lying still before any round has set sail.
  for (bool isFromMap : {false, true}) {
    V_blackScreen::WasShown = isFromMap;
    EventShipSpawner::SendPlayersShip(Mustered(30), own);
    V_blackScreen::WasShown = false;
    EXPECT_EQ(Mine().Ship_TargetSpeed > 0, isFromMap);
  }
}

TEST_F(Spawner, ComesOutOfTheMapWithRoomBeforeHerBow) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  NewGlobalMap::TurnShip(30);
  Frames(2);
  Vec3 ahead = Quat::Yaw(30) * -Forward, abeam = Cross(ahead, Up);
  PutIslet(Mine().Owner().Position() + ahead * 7);
  PutIslet(Mine().Owner().Position() + abeam * 8);
  // Makes sure that land does lie before the bow, or the check after Send would prove nothing.
  ASSERT_LT(WaterToward(Mine(), 0, 20), 8);
  Send(Mustered(30), true);
  EXPECT_EQ(WaterToward(Mine(), 0, 20), 20);
  EXPECT_LT(std::abs(OffBow(StateOf(B_Core::LastSpounedShip)->Owner().Position())), 37)
      << "she comes from ahead";
}

TEST_F(Spawner, GivesUpTheSearchAfterTwentyOneTurns) {
  Vec3 atSea = Places(Mustered(10), 5)[0];
  Ref<Object> land = Object::Create("Land");
  land->SetPosition(Beside(0, 0) - Up);
  // The slab reaches 50 to each side, beyond the 32 at which ships are queued, so no bearing is
  // free of land.
  land->Add<BoxCollider>()->SetSize({100, 1, 100});
  // 21 turns of 7 degrees, all to the same side, make 147.
  EXPECT_NEAR(SignedDegrees(Bearing(Places(Mustered(10), 5)[0]) - Bearing(atSea)), -147, 1.1f);
}

TEST_F(Spawner, SendsNobodyInTownInATournamentOrForAFaultyStep) {
  std::string error;
  // The listener writes to a local variable, so it has to be taken off before the test returns; an
  // ASSERT failing in between would leave it set.
  EngineLog::SetListener([&](std::string_view text, auto, auto) { error = text; });
  std::shared_ptr<NewEvent> fight = Listed({1, 1});
  fight->NAME = "Ambush";
  Events::InTown = true;
  Send(fight);
  Events::InTown = false;
  EXPECT_EQ(error, "");

  // The fight has a single step, at index 0, so asking for step 1 is out of range.
  EventShipSpawner::SpawnEnemyShip(fight, 1, false);
  EXPECT_EQ(error, "localEVE.SCR.Count <= localEx; localEVE.name: Ambush");
  fight->SCR[0].param_loot.pop_back();
  Send(fight);
  EXPECT_TRUE(
      error.ends_with("param_loot.Count: 1\nlocalEVE.SCR[localEx].param_int_extra1.Count: 2\n"
                      "localEVE.name: Ambush"));
  fight->SCR[0].param_int.pop_back();
  // param_loot is still one short here, yet the last message is about param_int.
  Send(fight);
  EXPECT_EQ(error, "localEVE.SCR[localEx].param_int.Count < 5; localEVE.name: Ambush");
  EXPECT_FALSE(Events::FightBarEventCurrent);
  EngineLog::SetListener({});

  V_Network::TournamentMode = true;
  Send(Mustered(100));
  // In a tournament the fight still becomes the current one, but nobody is queued and
  // RequestEscape stays 0.
  EXPECT_TRUE(Events::FightBarEventCurrent && Events::RequestEscape == 0 && Queue().empty());
}
