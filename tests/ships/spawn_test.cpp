/*
 * Checks how ships are made, from a class of the catalogue, for the player, from another player's
 * config, as a tower or as a preview, and how they are taken away. Many tests set fields on a new
 * ship, step one frame for its first run and then read what that run has made of them. They lean
 * on static state such as Ship::ShipsArray, B_Core::LastSpounedShip and Events::InTown, so what
 * one step leaves there is seen by the next.
 */
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/v_camera.h"
#include "game/outfit/config_panel.h"
#include "game/ships/buoyancy.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"
#include "game/ships/telegraph.h"
#include "game/world/new_global_map.h"
#include "tests/ships/fleet_test.h"

namespace {

using ShipSpawn = FleetTest;
using namespace ShipRules;

PlayerShipConfig Ghost(const char* name, int hull, int speed) {
  return {.playerName = name,
          .shipTovarIndex = 3,
          .artefactSlots = {{2}, {0}, {4}},
          .fracIndex = 103,
          .Max_HP_case = hull,
          .Max_HP_parus = 301,
          .Max_HP_team = 1,
          .Base_Speed = speed,
          .Base_Reload = 8,
          .Base_Precission = 71};
}

// The config may be a temporary that dies with the statement, so the ship must have taken its
// numbers before its first frame.
Ref<Ship> SpawnGhost(const PlayerShipConfig& config, float x = 500) {
  return B_Core::MySelf->SpawnPlayerShipFromConfig(&config, nullptr, x, 0, false, 90);
}

TEST(ShipRules, AnIdIsEveryOtherDigitOfThePlace) {
  // 12345 6789 900
  EXPECT_EQ(IdOfPlace(123.45f, 67.89f, 90), 135790 / 2);
  // A negative x starts the picking at the second digit: 123456789900 then gives 2, 4, 6, 8, 9, 0
  // instead of 1, 3, 5, 7, 9, 0, and the result is halved.
  EXPECT_EQ(IdOfPlace(-123.45f, -67.89f, 90), 246890 / 2);
  // 050 007 00
  EXPECT_EQ(IdOfPlace(0.5f, 0.07f, 0), 0);
  EXPECT_EQ(IdOfPlace(-0.5f, 0.07f, 0), 5070 / 2);
  EXPECT_GT(IdOfPlace(1e30f, NAN, 359), 0);
}

TEST(ShipRules, DefencesFollowThePlayerAndTheDifficulty) {
  EXPECT_EQ(DefenceBudget({1, 20, 1000, 4}), 2 + 2 + 6 + 2);
  EXPECT_EQ(DefenceBudget({1.4f, 20, 1000, 4}), 2 + 3 + 6 + 1);
  EXPECT_EQ(DefenceBudget({0.6f, 20, 1000, 4}), 3 + 1 + 3 + 1 + 3);
  EXPECT_EQ(DefenceBudget({1, 0, -1000, 13}), -2 + 16 + 2);
  EXPECT_EQ(SplitDefences(30, 2), (Defences{11, 0, 3}));
  EXPECT_EQ(SplitDefences(5, 0), (Defences{2, 0, 1}));
  EXPECT_EQ(SplitDefences(-10, 3), (Defences{0, -7, 0}));
}

TEST_F(ShipSpawn, ThePlayersShipIsReadyAfterItsFirstRun) {
  EXPECT_TRUE(Me().is_Me);
  EXPECT_EQ(Me().ParamsLink->ID, "SYS_network");
  EXPECT_EQ(Me().case_HP, Profile().shipCaseHP[Me().hullIndex()]);
  EXPECT_EQ(Ship::ShipsArray, List<Ref<Ship>>{Me()});
  EXPECT_TRUE(Me().rigidBody && Me().windDirection && Me().Get<Buoyancy>()->correction_enabled);
  EXPECT_FALSE(Me().MyMarker);
  EXPECT_EQ(Me().Owner().Layer(), Ship::PlayersLayer);
  EXPECT_EQ(Me().MyShootPoints->Child(0)->Layer(), Ship::PlayersLayer);
  EXPECT_EQ(Me().CaseLOD->Layer(), Ship::ModelLayer);
}

TEST_F(ShipSpawn, AShipOfAClassTakesItsNumbers) {
  const ShipParams& titanic = Class("Titanic");
  Ref<Ship> ship = Spawn(titanic, {.Flag = 105, .Frac = 5, .SpounX = 9, .Angle = 30, .TargetSpped = 0.5f});
  // Set after the spawn but before the first frame, so that the first run already sees it.
  ship->ArtefactsLimit = 2;
  EXPECT_EQ(B_Core::LastSpounedShip, ship);
  Frames(1);

  EXPECT_EQ(std::tuple(ship->hullNumber(), ship->FlagIndex, ship->FracIndex, ship->InitialFracIndex),
            std::tuple(11, 105, 105, 5));
  EXPECT_EQ(std::tuple(ship->case_HP.Get(), ship->parus_HP.Get(), ship->Max_HP_team.Get()),
            std::tuple(titanic.Base_MaxHP_Case, titanic.Base_MaxHP_Paru, titanic.Base_MaxHP_Team));
  ship->case_HP.Add(-1);
  EXPECT_EQ(ship->Max_HP_case, titanic.Base_MaxHP_Case);
  EXPECT_EQ(ship->HerbIndex, titanic.Herb);
  EXPECT_EQ(ship->ShootPrecission_z, titanic.Base_Precission);
  EXPECT_NEAR(ship->Ship_RotationCurr360, 30, 0.1);
  EXPECT_EQ(ship->ArtefUseCount, 11 + 5 + 2);
  EXPECT_EQ(ship->ArtefactTovar[0], titanic.ArtefactOnBoard[0]);
  EXPECT_EQ(ship->ArtefactOnBoard[1], 0);
  EXPECT_EQ(ship->LootSolver.size(), titanic.ShipLoot->TowarIndex.size());
  EXPECT_EQ(ship->right.Telegraph_->OwnerShip(), ship);
  EXPECT_FALSE(ship->FirstPersonCampos || ship->PirateOnShip_ || ship->MyNightLight);
  EXPECT_FALSE(ship->Owner().GetBelow<V_camera>(Among::All));
  EXPECT_TRUE(Ship::ShipsArray.Contains(ship));
}

TEST_F(ShipSpawn, FlagAndQuestDecideSideAndCourage) {
  struct Case {
    ShipLaunch launch;
    bool inTown;
    int faction;
    float least, most;  // of its hull, when it gives up
  };
  // isQwestChangeTeam adds 100 only together with isqwest: flag 4 becomes 104, but flag 6 without
  // isqwest stays 6. In town flag 101 comes down to 1, while 100 stays as it is. Where both bounds
  // are 0 the value must be exactly 0.
  for (const Case& c : std::initializer_list<Case>{
           {{.Flag = 4}, false, 4, 0.7f, 0.9f},
           {{.Flag = 1}, false, 1, 0, 0},
           {{.Flag = 4, .isqwest = true}, false, 4, 0, 0},
           {{.Flag = 4, .isqwest = true, .isQwestChangeTeam = true}, false, 104, 0, 0},
           {{.Flag = 6, .isQwestChangeTeam = true}, false, 6, 0, 0.4f},
           {{.Flag = 100}, true, 100, 0, 0.4f},
           {{.Flag = 101}, true, 1, 0, 0.4f}}) {
    SCOPED_TRACE(c.faction);
    Events::InTown = c.inTown;
    ShipLaunch launch = c.launch;
    launch.SpounX = 5;
    Ref<Ship> ship = Spawn(Class("Brig"), launch);
    Frames(1);
    EXPECT_EQ(ship->FracIndex, c.faction);
    auto hull = static_cast<float>(Class("Brig").Base_MaxHP_Case);
    EXPECT_GE(ship->AI_surrender_value, c.least * hull);
    EXPECT_LE(ship->AI_surrender_value, c.most * hull);
    Ship::ClearShips();
  }
  // InTown is still true here, left by the last case.
  Ref<Ship> undead = Spawn(Class("Brig_returned"), {.Flag = 101, .SpounX = 9});
  Frames(1);
  EXPECT_LT(undead->AI_surrender_value_team, 0);
}

TEST_F(ShipSpawn, GreatMerchantsSailShipsOfTheLine) {
  // The catalogue's class is shared, so a copy is changed. Only its ID differs from the Brig, so
  // the hull of 10 comes from the ID alone.
  ShipParams merchant = Class("Brig").Copy();
  merchant.ID = "Торговец_5";
  EXPECT_EQ(Spawn(merchant, {.SpounX = 5})->hullNumber(), 10);
}

TEST_F(ShipSpawn, LootIsRolledRowByRow) {
  Loot loot{.TowarIndex = {1, 2, 3}, .TowarChance = {100, -40, 70}};
  Ref<Ship> ship = Spawn(Class("Brig"), {.SpounX = 5, .Loot_Index = &loot});
  // The bonus is added to each row's chance, which takes luck out of the test: 70 + 30 = 100 is
  // sure to come and -40 + 30 = -10 cannot. It has to be set before the first run, where the rows
  // are rolled.
  ConfigPanel::__LootSearching = 30;
  Frames(1);
  for (auto [row, isRolled] : {std::pair{-1, false}, {0, true}, {1, false}, {2, true}, {3, false}})
    EXPECT_EQ(ship->IsLootRolled(row), isRolled) << row;
}

TEST_F(ShipSpawn, ATowerTakesSides) {
  struct Case {
    // Written is the tower's FracIndex before the first run, fort its InitialFracIndex and
    // standing the player's with faction 5; flag and faction are what must come out.
    int guns, written, fort, standing;
    bool isQuest;
    int flag, faction;
  };
  Me().FracIndex = 5;
  // Without a fort the flag of 3 decides, plus 100 for a quest. A fort of the player's own side,
  // 5, stays 5 at a standing of -250 and turns to 205 at -251; fort 6 is another side and gives
  // 206. A written 900 gives 200 under flag 0, even with a fort. With one gun the faction is 500,
  // fort or no fort.
  for (const Case& c : std::initializer_list<Case>{{2, -1, -1, 0, false, 3, 3},
                                                   {2, -1, -1, 0, true, 3, 103},
                                                   {2, 900, 5, 0, true, 0, 200},
                                                   {2, -1, 5, -250, false, 5, 5},
                                                   {2, -1, 5, -251, false, 5, 205},
                                                   {2, -1, 6, 0, false, 6, 206},
                                                   {1, -1, -1, 0, false, -1, 500},
                                                   {1, -1, 5, 0, true, 5, 500}}) {
    SCOPED_TRACE(c.faction);
    SavesManager::Fractions().fractionToPlayer[5] = c.standing;
    Ref<Ship> tower = Bare(c.guns, true);
    tower->InitialFracIndex = c.fort;
    tower->FlagIndex = 3;
    tower->FracIndex = c.written;
    tower->IsQwest = c.isQuest;
    Frames(1);
    EXPECT_EQ(std::pair(tower->FlagIndex, tower->FracIndex), std::pair(c.flag, c.faction));
    EXPECT_EQ(tower->ParamsLink->ID, "SYS_fort_tow");
    EXPECT_EQ(static_cast<bool>(tower->left.Telegraph_), c.guns == 2);
    // With one gun the defence follows the player's hull: index 5 adds 3, index 0 takes 2 away.
    EXPECT_EQ(tower->DefenceCase, tower->ParamsLink->Base_DefCase + (c.guns == 2 ? 0 : Me().hullIndex() - 2));
    World::DestroyNow(Ref<Object>(tower->Owner()));
  }
}

TEST_F(ShipSpawn, APreviewStandsStillAndWearsWhatItIsGiven) {
  const Tovar& goods = *TowarListLoad::singletone->Find(Tovar::SlotType::SHIP, 6);
  Ref<Ship> preview = B_Core::MySelf->InitShipAsPreview(goods, Beside(4, 0), Quat::Yaw(90));
  // Decor and speed are both set before the first run: the nose has to outlast it and the ordered
  // speed must have no effect.
  preview->SetDecor_Nose(0);
  preview->Ship_TargetSpeed = 1;
  Frames(10);
  EXPECT_EQ(B_Core::LastSpounedShip, B_Core::MyShip);
  EXPECT_EQ(preview->Ship_CurrentSpeed, 0);
  EXPECT_FALSE(preview->MyMarker || preview->left.Telegraph_ || preview->AllowOffixerSprite);
  EXPECT_TRUE(preview->FirstPersonCampos);
  EXPECT_TRUE(preview->Decor_NOSE[0]->IsActive());
  EXPECT_FALSE(preview->Decor_AURA[0]->IsActive());
}

TEST_F(ShipSpawn, EachGhostKeepsItsOwnNumbers) {
  int speedOfClass = Class("SYS_network").Base_Speed;
  Ref<Ship> first = SpawnGhost(Ghost("Anne", 901, 17)), second = SpawnGhost(Ghost("Jack", 3000, 9), 505);
  Frames(1);
  // Ghosts get half of what the config says, rounded down but at least 1: 901 gives 450, 301 gives
  // 150 and a crew of 1 stays 1.
  EXPECT_EQ(std::tuple(first->case_HP.Get(), first->Max_HP_parus.Get(), first->team_HP.Get()),
            std::tuple(450, 150, 1));
  EXPECT_EQ(second->case_HP, 1500);
  EXPECT_EQ(first->ParamsLink->Base_Speed, 17);
  // The ghost has its own copy of the SYS_network numbers. The player's ship uses the same class,
  // so writing 17 into the shared one would change her speed as well.
  EXPECT_EQ(first->ParamsLink->MyArrayNumber, Class("SYS_network").MyArrayNumber);
  EXPECT_EQ(Me().ParamsLink->Base_Speed, speedOfClass);
  EXPECT_EQ(std::tuple(first->hullNumber(), first->FracIndex, first->ShootPrecission_z),
            std::tuple(4, 103, 71));
  EXPECT_EQ(first->ArtefactOnBoard, (Array<int, 4>{{2, 0, 4, 0}}));
  EXPECT_TRUE(first->is_AI && first->is_PlayerAI);
}

TEST_F(ShipSpawn, WhatNoPlayerCanHaveIsRefused) {
  using Spoil = void (*)(PlayerShipConfig&);
  // Each entry spoils one field of a config that is otherwise accepted. INT_MAX stands beside 99
  // because adding one to it before a range check would overflow. The lambdas capture nothing,
  // which is what lets them turn into plain function pointers.
  for (Spoil spoil : std::initializer_list<Spoil>{
           [](auto& c) { c.shipTovarIndex = 99; }, [](auto& c) { c.shipTovarIndex = -1; },
           [](auto& c) { c.shipTovarIndex = INT_MAX; }, [](auto& c) { c.artefactSlots.resize(5); },
           [](auto& c) { c.artefactSlots[0] = {77}; }, [](auto& c) { c.caseColorIndex = 40; },
           [](auto& c) { c.decorIndexAura = 1000; }, [](auto& c) { c.Max_HP_parus = 0; },
           [](auto& c) { c.Base_Shoot_count = 1'000'000; }, [](auto& c) { c.Base_Reload = 0; },
           [](auto& c) { c.shootPrecission = NAN; }, [](auto& c) { c.fracIndex = 157; },
           [](auto& c) { c.playerName = "<size=900>A"; },
           [](auto& c) { c.playerName = std::string(900, 'A'); }}) {
    PlayerShipConfig config = Ghost("Anne", 900, 10);
    spoil(config);
    EXPECT_FALSE(SpawnGhost(config));
  }
  EXPECT_FALSE(B_Core::MySelf->SpawnPlayerShipFromConfig(nullptr, nullptr, 0, 0, false, 0));
  B_Core::MySelf->InitShipAsPlayer(99, {});
  // A refused player's ship leaves this empty rather than pointing at the ship made before.
  EXPECT_FALSE(B_Core::LastSpounedShip);
  EXPECT_EQ(CountOf<Ship>(), 1);
}

TEST_F(ShipSpawn, AReplacedShipGetsNoFirstRunAndLeavesNothingBehind) {
  // Counted before anything is replaced. The hull index is kept too, as its ship is gone by the
  // time InitShipAsPlayer needs it.
  int zones = CountOf<Telegraph>(), colliders = CountOf<Collider>(), hull = Me().hullIndex();
  Ref<Object> nearHull = Me().CaseDET;
  float around = Ship::positionAround;
  for (int again = 0; again < 2; ++again) {
    World::DestroyNow(Ref<Object>(Me().Owner()));
    B_Core::MySelf->InitShipAsPlayer(hull, {.isMy = true});
  }
  Frames(1);
  EXPECT_FLOAT_EQ(Ship::positionAround, around + 0.4f);
  EXPECT_EQ(Ship::ShipsArray, List<Ref<Ship>>{Me()});
  EXPECT_EQ(std::pair(CountOf<Telegraph>(), CountOf<Collider>()), std::pair(zones, colliders));
  EXPECT_FALSE(nearHull);
  EXPECT_TRUE(V_camera::CurCamera->Pan_As_Align_To_Object);
}

TEST_F(ShipSpawn, ClearingLeavesThePlayerAndTheTowers) {
  Ref<Ship> tower = Bare(2, true, 9);
  Frames(1);
  // Taken with the tower in place and before the enemy comes, so just the enemy's zones have to
  // go.
  int zones = CountOf<Telegraph>();
  Ref<Ship> enemy = Spawn(100);
  Frames(1);
  Ref<Object> nearHull = enemy->CaseDET;
  Ship::ClearShips();
  Frames(1);
  EXPECT_EQ(Ship::ShipsArray, (List<Ref<Ship>>{Me(), tower}));
  EXPECT_FALSE(nearHull);
  EXPECT_EQ(CountOf<Telegraph>(), zones);
}

}  // namespace
