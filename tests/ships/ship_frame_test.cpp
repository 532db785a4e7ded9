/*
 * Runs ships through whole frames and checks what becomes of their aim zones, fires, boardings and
 * waits, and also how enemies are searched for and the player is healed. The tests build on
 * FleetTest, where Me is the player's ship and others are placed at offsets from her. Frame counts
 * stand for times at 60 frames a second; the search and the healing are called directly and give
 * their result without a further frame.
 */
#include "engine/picture/particles.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/world/new_global_map.h"
#include "game/world/weather_controller.h"
#include "tests/ships/fleet_test.h"

namespace {

using ShipFrame = FleetTest;

TEST_F(ShipFrame, ABareShipSailsAndBearsEveryView) {
  Ref<Ship> ship = Bare(2, false);
  ship->is_AI = true;
  ship->Ship_TargetSpeed = ship->Ship_CurrentSpeed = 1;
  Frames(120);
  EXPECT_LT(ship->Owner().Position().z, Beside(0, -0.2f).z);
  EXPECT_EQ(ship->case_HP, 260);
  EXPECT_EQ(ship->MyShootPointCount, 1);
  for (int view = -1; view <= 3; ++view) ship->SetShipView(static_cast<Ship::ViewType>(view));
  ship->FireOnShip = true;
  Frames(2);
  EXPECT_FALSE(ship->ModelBounds());
}

TEST_F(ShipFrame, AimZonesFollowTheirShip) {
  Ref<Ship> ship = Spawn(Class("Brig"), {.SpounX = 5, .Angle = 120, .TargetSpped = 1});
  Frames(60);
  // The zones face square to the ship, left at 120 + 90 = 210 and right at 120 - 90 = 30, and
  // float 0.05 above her.
  for (auto [side, yaw] : {std::pair{&ship->left, 210}, {&ship->right, 30}}) {
    const Object& zone = side->Telegraph_->Owner();
    EXPECT_LT((zone.Position() - Up * 0.05f - ship->Owner().Position()).Length(), 1e-4);
    EXPECT_NEAR(zone.Euler().y, yaw, 3);
  }
}

TEST_F(ShipFrame, AFireBurnsItsTimeAndDiesOnTheMap) {
  Ref<Ship> ship = Spawn(100);
  if (!ship->MyFirePFX) ship->MyFirePFX = Object::Create("Fire", ship->Owner())->Add<ParticleSystem>();
  WeatherController::WEA_FireTime = 0.5f;
  ship->FireOnShip = true;
  // 28 frames are 0.47 seconds, just short of the half second, and five more go past it. On the
  // map below ten frames, a sixth of a second, must be enough.
  Frames(28);
  EXPECT_TRUE(ship->IsFireOnShip && ship->MyFirePFX->emits);
  Frames(5);
  EXPECT_FALSE(ship->FireOnShip || ship->IsFireOnShip || ship->MyFirePFX->emits);

  NewGlobalMap::MapShowed = ship->FireOnShip = true;
  ship->FireFreq = 0;
  Frames(10);
  EXPECT_FALSE(ship->FireOnShip);
}

TEST_F(ShipFrame, ABoardingDrawsShipsTogetherAndChangesWhoCommands) {
  Ref<Ship> one = Spawn(100, 5), other = Spawn(5, 7), free = Spawn(100, 20);
  Vec3 place = Beside(-3, 0);
  B_Core::MySelf->InitShipAsPlayer(2, {.SpounX = place.x, .SpounY = place.z});
  Ref<Ship> peer = B_Core::LastSpounedShip;
  one->UnderAbordage = other;
  other->UnderAbordage = one;
  peer->UnderAbordage = B_Core::MyShip;
  one->Ship_TargetSpeed = 1;
  Frames(60);
  EXPECT_EQ(std::tuple(one->is_AI, peer->is_AI, free->is_AI), std::tuple(false, true, true));
  EXPECT_EQ(one->Ship_TargetSpeed, 0);
  EXPECT_LT((one->Owner().Position() - other->Owner().Position()).Length(), 1.6f);
}

TEST_F(ShipFrame, WaitsRunOut) {
  Me().ArtefactsLimit = 1;
  ConfigPanel::ArtefactACTIVATION = {{0.5f, 0.5f}};
  Me().BlockRam = B_Core::TeamTimer = 0.5f;
  Frames(40);
  // A wait may end up to 0.021 below zero, a little more than one frame of 1/60, but must not run
  // on from there. Slot 1 lies beyond ArtefactsLimit and keeps its 0.5.
  for (float wait : {ConfigPanel::ArtefactACTIVATION[0], Me().BlockRam, B_Core::TeamTimer})
    EXPECT_NEAR(wait, -0.01, 0.011);
  EXPECT_EQ(ConfigPanel::ArtefactACTIVATION[1], 0.5f);
  for (int slot = 0; slot < PFX_Officers::Slots; ++slot)
    EXPECT_LE(std::abs(PFX_Officers::angle[slot] - slot % 5), 3);
}

TEST_F(ShipFrame, TheNearestEnemyIsFoundAmongThoseThatCount) {
  Spawn(53, 2);  // neither friend nor foe
  Ref<Ship> beaten = Spawn(100, 3), gone = Spawn(100, 4), fleeing = Spawn(100, 5);
  Ref<Ship> tower = Bare(1, true, 6), enemy = Spawn(54, 0, 8);
  Spawn(200, -9);
  Frames(1);
  Me().FracIndex = 3;
  beaten->DEFEATED = fleeing->ESC_SURREND = true;
  gone->Owner().SetActive(false);
  // Distances are squared: 400 reaches 20 units, and the enemy 8 units off counts 64, so 60 misses
  // her. The ships nearer than her drop out for being neutral, beaten, inactive, fleeing or a
  // tower.
  auto nearest = [](bool towers, float within, bool escaped) {
    Me().FindNearesShip(towers, within, false, escaped);
    return Me().NearestEnemyShip;
  };
  EXPECT_EQ(nearest(true, 400, true), fleeing);
  EXPECT_EQ(nearest(true, 400, false), tower);
  EXPECT_EQ(nearest(false, 400, false), enemy);
  EXPECT_FALSE(nearest(false, 60, false));
  EXPECT_NEAR(Me().NearestEnemyShip_dst, 64, 0.5);
  // Beyond 30 lie the tower at 36, the enemy at 64 and another ship at 81. The tower is passed
  // over and the nearer of the other two is taken; beyond 100 there is nobody.
  EXPECT_EQ(Me().FindFarShip(30), &enemy->Owner());
  EXPECT_FALSE(Me().FindFarShip(100));
}

TEST_F(ShipFrame, HealingWaitsForPeace) {
  struct Case {
    int hull, colossus;
    bool isHunted, isBeaten, anyway;
    int healed;
  };
  Ref<Ship> enemy = Spawn(100);
  SavesManager::Skills().repairValue = 2;
  ConfigPanel::__RepairCase = 50;
  // A colossus attack or a hunter prevents healing, unless the ship is beaten or it is asked for
  // anyway. 100 and -30 both end at 256, and 499 gains 56, but 500, half of the full hull, stays
  // as it is.
  for (const Case& c : std::initializer_list<Case>{{100, 0, false, false, false, 256},
                                                   {499, 0, false, false, false, 555},
                                                   {500, 0, false, false, false, 500},
                                                   {100, 1, false, false, false, 100},
                                                   {100, 0, true, false, false, 100},
                                                   {-30, 1, true, true, false, 256},
                                                   {100, 1, true, false, true, 256}}) {
    Me().SetFullHP(1000, 1000, 80);
    Me().case_HP = c.hull;
    Me().team_HP = 3;
    Me().DEFEATED = c.isBeaten;
    ColossusAttack::AttackCount = c.colossus;
    NewControlling::EnemyInAGR = c.isHunted ? enemy : nullptr;
    B_Core::HEAL_SHIP(c.anyway);
    EXPECT_EQ(Me().case_HP, c.healed);
    EXPECT_FALSE(Me().DEFEATED);
    if (c.healed == 100) continue;
    EXPECT_EQ(Me().team_HP, 80);
    EXPECT_EQ(Me().debuf_C_reload, c.healed < 500);
    // The ship's own hull is changed first, so the saved one must have been written by the
    // healing.
    Me().case_HP.Set(1);
    EXPECT_EQ(Profile().shipCaseHP[Me().hullIndex()], c.healed);
  }
}

}  // namespace
