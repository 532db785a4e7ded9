// Rudder and sails, and what the player sees and hears of them.

#include <cmath>

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/later.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/control/auto_camera.h"
#include "game/control/commands.h"
#include "game/control/new_controlling.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/wind_direction.h"

namespace {

constexpr float RudderPerSecond = 2;
constexpr float WheelDegreesPerSecond = 380;  // with the rudder hard over
constexpr float SecondsBetweenShouts = 10;
constexpr float KnotsPerSpeed = 10;
constexpr Color FairWind{0.93333334f, 1, 0.6313726f}, FoulWind{0.972549f, 0.41960785f, 0.25882354f};

// A streak's way begins before her bow, however long she is.
void FitWindToModel(const Ship& ship) {
  std::optional<Bounds> model = ship.ModelBounds();
  if (model && ship.windDirection)
    ship.windDirection->SetOffset((model->extents.z + ship.windDirection->moveDistance) * 0.9f);
}

}  // namespace

void NewControlling::ComeAboard(Ship& ship) {
  if (WindDirectionTemplate) {
    Ref<Object> wind = World::Copy(*WindDirectionTemplate, ship.Owner());
    wind->SetLocalPosition(Up * 0.15f);
    ship.windDirection = wind->Get<WindDirection>();
    Later::AtEndOfFrame({&ship, [&ship] { FitWindToModel(ship); }});
  }
  // One that takes the place of another at sea has no lanes yet.
  if (HasAmunition()) SetAmunition(SavesManager::Profile()->selectedAmunition_index, false);
}

void NewControlling::Steer() {
  if (!Obey(Command::RudderLeft) && !Obey(Command::RudderRight)) Rot_STOP();
  Obey({Command::NextSail, Command::LessSail, Command::MoreSail});
}

// ---- the rudder

static float HowFarOver(Command side) {
  const float push = Commands::Strength(side);
  return push > 0 ? push : 1;
}

void NewControlling::Rot_LEFT() { MoveRudder(-HowFarOver(Command::RudderLeft)); }
void NewControlling::Rot_RIGHT() { MoveRudder(HowFarOver(Command::RudderRight)); }

void NewControlling::MoveRudder(float goal) {
  V_math::Fade(B_Core::MyShip->Ship_RotationChange, goal, RudderPerSecond, false);
}

void NewControlling::TurnWheel() {
  float rudder = B_Core::MyShip->Ship_RotationChange;
  shturwal_img->SetSprite(std::abs(rudder) > 0.9f ? whell_blured : whell_normal);
  if (rudder == 0) return;
  Roter = WrapDegrees(Roter - rudder * WheelDegreesPerSecond * Time::Frame());
  shturwal->SetLocalEuler({0, 0, Roter});
}

// The rudder creaks when it comes hard over: once, until it has been so on the other side.
void NewControlling::ShowRudder() {
  Ship& ship = *B_Core::MyShip;
  if (Auto_camera::FirstPerson && ship.Wheel) ship.Wheel->SetLocalEuler({0, -Roter, 0});

  int side = ship.Ship_RotationChange > 0 ? 1 : -1;
  if (std::abs(ship.Ship_RotationChange) <= 0.95f || side == soundedRudder) return;
  soundedRudder = side;
  V_Sound_Music::PlayClipAt(side > 0 ? ManeurRight : ManeurLeft, ship.Owner().Position(), 0.6f, 1.2f, 7);
}

// ---- the sails

void NewControlling::SetParusSpeed(float speedSet01) {
  Ship& ship = *B_Core::MyShip;
  liesAtAnchor = sailsOn = false;
  if (CanSetSails()) {
    if (SoundScreamBlock <= 0) {
      SoundScreamBlock = SecondsBetweenShouts;
      if (std::abs(speedSet01 - ship.Ship_TargetSpeed) > 0.2f) {
        V_Sound_Music::PlayClipAt(B_Core::MySelf->DeployingSails[0], ship.Owner().Position(), 1, 1, 11);
        B_Core::MySelf->PutTeamScreem(ship.Owner().Position());
      }
    }
    ship.Ship_TargetSpeed = speedSet01;
  }
  ship.SailsRefresh();
}

bool NewControlling::CanSetSails() const { return !Now::Boarding() && !Now::BoardingResult(); }

void NewControlling::OrderSails(int parus) {
  SetParusSpeed(static_cast<float>(parus) / 100);
  liesAtAnchor = parus == 0;
}

void NewControlling::Toggle_Speed() {
  if (isDisabledShipSails) return;
  if (B_Core::MyShip->Ship_TargetSpeed == 0) return OrderSails(100);
  Toggle_Speed_Stop();
  liesAtAnchor = true;
}

void NewControlling::Toggle_Speed_Stop() {
  EndPointToSwim();
  SetParusSpeed(0);
  B_Core::MyShip->Ship_RotationChange = 0;
}

void NewControlling::HeaveTo() {
  bool wasUnderWay = B_Core::MyShip->Ship_TargetSpeed > 0;
  SetParusSpeed(0);
  sailsOn = wasUnderWay;
}

// A page, the chart or a boarding has furled them. Whoever lies still is an easy prey, and wonders why; but
// nobody sails from a page onto a beach.
void NewControlling::SetSailAgain() {
  const Ship& ship = *B_Core::MyShip;
  if (ship.Ship_TargetSpeed > 0 || liesAtAnchor) return;
  float room = RoomToTurnAway(ship);
  bool hasReadOn = sailsOn && !Now::Result() && WaterToward(ship, 0, room) >= room;
  bool isFree = CanSetSails() && !Now::Town() && !isDisabledShipSails;
  if (!isFree || !(EnemyInAGR || hasReadOn)) return;
  OrderSails(100);
  // While he came back from the prize, his men have not waited for the others.
  if (EnemyInAGR && WasUnderBoarding) MyShip()->Ship_CurrentSpeed = 1;
}

void NewControlling::ShowSails() {
  float order = B_Core::MyShip->Ship_TargetSpeed;
  SpeedToggle_Icon->SetSprite(order < 0.1f ? ParusIcon_0 : order > 0.9f ? ParusIcon_100 : ParusIcon_50);
}

void NewControlling::ShowSpeed() {
  const Ship& ship = *B_Core::MyShip;
  SailsRing->fill = ship.Ship_CurrentSpeed;
  bool isHeldBack = ship.Ship_CurrentSpeed > 0 && Player_Wind_Affect_keeper < 1;
  Speed_Percent_text->color = isHeldBack ? FoulWind : FairWind;
  if (Time::Game() - lastSetSpeedTime < 1) return;
  lastSetSpeedTime = Time::Game();
  float knots = ship.Ship_CurrentSpeed == 0 ? 0 : ship.Speed * KnotsPerSpeed;
  Speed_Percent_text->SetText(TextFormatting::Tenths(knots, false));
}
