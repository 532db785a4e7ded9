/*
 * Checks how wind, sail, damage and outfit drive a ship, first as bare arithmetic through Sailing
 * and then with ships under way in a running game. SailingTest holds the wind steady and launches
 * ships on lanes twenty units apart; Way and Turn let the motion settle before they take its mean
 * over some seconds. Some tests write static state such as ConfigPanel and NewGlobalMap, so those
 * values must be in place before the measuring frames run.
 */
#include "game/ships/sailing.h"

#include "engine/picture/light.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/sea/sea.h"
#include "game/control/new_controlling.h"
#include "game/events/journal.h"
#include "game/outfit/config_panel.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/v_flag.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

namespace {

TEST(SailingRulesTest, TheWindIsBestFromAstern) {
  // Bearings wrap: -700 plus two full turns is 20, so at heading 20 the wind is dead ahead and the
  // factor is 0.6. From either side it is 0.85, halfway to the 1.1 of a following wind.
  const struct {
    float wind, heading, factor;
  } cases[] = {{30, 30, 0.6f}, {30, 210, 1.1f}, {0, 90, 0.85f}, {0, 270, 0.85f}, {-700, 20, 0.6f}};
  for (auto [wind, heading, factor] : cases)
    EXPECT_NEAR(Sailing::WindFactor(Sailing::Fairness(wind, heading)), factor, 1e-5)
        << wind << ' ' << heading;
}

TEST(SailingRulesTest, DamageAndArtefactsChangeTheDrive) {
  // Torn sails leave 15 of 25 push, and a weak rudder leaves 4.35 of 14.5 turn, three tenths.
  const struct {
    Sailing::Plight plight;
    float push, turn;
  } cases[] = {
      {{}, 25, 14.5f},
      {{.isTorn = true}, 15, 14.5f},
      {{.isTorn = true, .isInRags = true, .hasWeakRudder = true}, 1.5f, 4.35f},
      {{.isDriven = true}, 89, 40},
      {{.hasWeakRudder = true, .isHeld = true, .isDriven = true}, 5, 1.6f},
  };
  for (auto [plight, push, turn] : cases) {
    Sailing::Drive drive =
        Sailing::DriveOf({.thrust = 1, .manoeuvre = 20}, {.sails = 1, .rudder = 1}, plight);
    EXPECT_NEAR(drive.push, push, 1e-4);
    EXPECT_NEAR(drive.turn, turn, 1e-4);
  }
}

// In a steady wind toward -z, on the swell of the real game.
class SailingTest : public GameTest {
 protected:
  SailingTest() {
    Start();
    Ship::isDisabledWindChanging = true;
    params.CaseIndex = 1;
    params.Base_Speed = 12;
    params.Base_Maneur = 20;
    params.Base_Parus_Open = 15;
  }

  // Each on a lane of its own.
  Ref<Ship> Launch(float heading, float sails) {
    lane += 20;
    Ref<Ship> ship =
        B_Core::MySelf->InitShipAsPlayer(params, {.SpounX = lane, .Angle = heading, .TargetSpped = sails});
    ship->hasCaptain = false;
    return ship;
  }
  // Units a second, over the ground.
  static float Way(const Ship& ship, double frameTime = 1 / 60.0) {
    // The frame count follows from the frame time, so that twelve seconds of settling and eight of
    // measuring stay the same: 720 and 480 frames at 1/60, 180 and 120 at 1/15.
    Frames(RoundEven(static_cast<float>(12 / frameTime)), frameTime);
    Vec3 start = ship.Owner().Position();
    Frames(RoundEven(static_cast<float>(8 / frameTime)), frameTime);
    Vec3 way = ship.Owner().Position() - start;
    return Vec2{way.x, way.z}.Length() / 8;
  }
  // Degrees a second, clockwise.
  static float Turn(const Ship& ship) {
    Frames(300);
    float start = ship.Ship_RotationCurr360;
    Frames(300);
    // SignedDegrees keeps a pass through 0 or 360 small. The fastest case turns about 82 degrees
    // in these five seconds, well inside the half turn at which the sign would be lost.
    return SignedDegrees(ship.Ship_RotationCurr360 - start) / 5;
  }

  ShipParams params;
  float lane = 0;
};

TEST_F(SailingTest, AShipMakesTheSpeedOfItsClassBySailsAndWind) {
  // The expected ways are 0.84 times the sail times the wind factor: 0.84 * 1.1 = 0.924 before the
  // wind, 0.84 * 0.6 = 0.504 against it.
  const struct {
    float heading, sails, way;
  } cases[] = {{0, 1, 0.924f}, {90, 1, 0.714f}, {180, 1, 0.504f}, {0, 0.5f, 0.462f}, {0, 0, 0}};
  for (auto [heading, sails, way] : cases) {
    Ref<Ship> ship = Launch(heading, sails);
    EXPECT_NEAR(Way(*ship), way, 0.03f) << heading << ' ' << sails;
    EXPECT_NEAR(SignedDegrees(ship->Ship_RotationCurr360 - heading), 0, 3);
  }
}

TEST_F(SailingTest, ASlowMachineSailsNoSlower) { EXPECT_NEAR(Way(*Launch(0, 1), 1 / 15.0), 0.924f, 0.03f); }

TEST_F(SailingTest, TheMoreSailTheFasterItTurns) {
  const struct {
    float sails, rudder, turn;
  } cases[] = {{1, 1, 16.3f}, {0.5f, 1, 10.6f}, {0, 1, 4.9f}, {1, -1, -16.3f}};
  for (auto [sails, rudder, turn] : cases) {
    Ref<Ship> ship = Launch(0, sails);
    ship->Ship_RotationChange = rudder;
    EXPECT_NEAR(Turn(*ship), turn, 0.7f) << sails;
  }
}

TEST_F(SailingTest, SailsThatStandAlongAShipSwingOutToWhereTheWindBlows) {
  Ref<Ship> ship = Launch(90, 1);
  // One ship goes through the headings in turn. At 180 the wind is dead ahead and favours neither
  // side; the tack expected there is the one left by 270.
  for (auto [heading, tack] : {std::pair{90.0f, -1.0f}, {270.0f, 1.0f}, {180.0f, 1.0f}, {60.0f, -1.0f}}) {
    ship->Owner().SetRotation(Quat::Yaw(heading));
    Frames(180);
    EXPECT_EQ(ship->ParusesModel->LookOf().GetFloat("_Tack"), tack) << heading;
    EXPECT_GT(ship->FlagsArray[1]->Owner().Parent()->LocalPosition().x * tack, 0)
        << "the ensign is in the way";
  }
}

TEST_F(SailingTest, AShipInABoardingDoesNotTurn) {
  Ref<Ship> ship = Launch(0, 0);
  ship->UnderAbordage = Launch(0, 0);
  ship->Ship_RotationChange = ship->Artef_Rotor = 1;
  Frames(120);
  EXPECT_NEAR(SignedDegrees(ship->Ship_RotationCurr360), 0, 1);
}

TEST_F(SailingTest, CanvasTakesItsTimeAndWaitsWhileTheMapIsShown) {
  Ref<Ship> ship = Launch(0, 0);
  ship->Ship_TargetSpeed = 1;
  // Five seconds bring half the canvas, a tenth a second. Way then runs twenty seconds more with
  // the map shown, time enough for the other half if the canvas did not wait.
  Frames(300);
  EXPECT_NEAR(ship->Ship_CurrentSpeed, 0.5f, 0.01f);

  NewGlobalMap::MapShowed = true;
  EXPECT_LT(Way(*ship), 0.01f);
  EXPECT_NEAR(ship->Ship_CurrentSpeed, 0.5f, 0.01f);
}

TEST_F(SailingTest, ThePlayerSailsByHisOutfitHisCrewAndHisCargo) {
  // 0.6 * 0.7 is the plain case. Without hands it is multiplied by 0.7 once more, with a rabbit of
  // 100 by 1.3. A load factor of 0 stops the ship, but in a fight she keeps a fifth of her way.
  const struct {
    float hands, load;
    int rabbit;
    bool isFighting;
    float way;
  } cases[] = {
      {1, 1, 0, false, 0.6f * 0.7f}, {0, 1, 0, false, 0.6f * 0.49f}, {1, 1, 100, false, 0.6f * 0.91f},
      {1, 0, 0, false, 0},           {1, 0, 0, true, 0.6f * 0.14f},
  };
  Ship& ship = *B_Core::MyShip;
  ship.Ship_TargetSpeed = ship.Ship_CurrentSpeed = 1;
  ConfigPanel::__Speed = 10;
  for (auto [hands, load, rabbit, isFighting, way] : cases) {
    ConfigPanel::Efective_Parus = hands;
    ConfigPanel::GRUZOPODJOMmul = load;
    Journal::rabbit = rabbit;
    NewControlling::EnemyInAGR = isFighting ? &ship : nullptr;
    EXPECT_NEAR(Way(ship), way, 0.02f) << hands << ' ' << load << ' ' << rabbit;
  }
}

TEST_F(SailingTest, TheWindTurnsWithThePlaceWhereverTheOriginLies) {
  Ship::isDisabledWindChanging = false;
  NewGlobalMap::OFFSET = {100, 0, 30};
  EXPECT_FLOAT_EQ(Launch(0, 0)->GetWindDirection(), 150);
}

TEST_F(SailingTest, LanternsBurnByNight) {
  const Ship& ship = *B_Core::MyShip;
  for (auto [hour, isLit] : {std::pair{23.0f, true}, {12.0f, false}}) {
    Profile().map.time = hour;
    Frames(2);
    EXPECT_EQ(ship.MyNightLight->IsEnabled(), isLit);
    EXPECT_EQ(ship.MyNightLightsPFX->emits, isLit);
  }
}

}  // namespace
