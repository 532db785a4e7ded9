// Wind, canvas and rudder move the ship.

#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "game/core/locks.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/ships/fighting_style.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/lamps.h"
#include "game/ships/sailing.h"
#include "game/ships/sails_controller.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/wind_direction.h"

namespace {

constexpr float ThrustPerSpeed = 0.07f;

float OpeningRate(int opening) { return static_cast<float>(opening) * 0.006f + 0.01f; }

Sailing::Rig RigOfClass(const ShipParams& params) {
  return {.thrust = static_cast<float>(params.Base_Speed) * ThrustPerSpeed,
          .manoeuvre = static_cast<float>(params.Base_Maneur),
          .opening = params.Base_Parus_Open == 0 ? 0.052f : OpeningRate(params.Base_Parus_Open)};
}

// What the cargo leaves of the speed. In a fight even an overloaded ship crawls.
float LoadFactor() {
  bool crawls = FittedShip::GRUZOPODJOMmul == 0 && Now::Fight();
  return crawls ? 0.2f : FittedShip::GRUZOPODJOMmul;
}

// The gift for fleeing often helps the rudder only while nothing else has hold of the ship.
Sailing::Rig RigOfPlayer(const Sailing::Plight& plight) {
  bool isGifted = FightingStyle::IsGift(captainsStyle.rabbit);
  int speed = FittedShip::__Speed + (isGifted ? 3 : 0);
  int manoeuvre = FittedShip::__Maneur + (isGifted && !plight.isHeld && !plight.isDriven ? 2 : 0);
  float hands = FittedShip::Efective_Parus;
  return {.thrust = Sailing::SpeedWith(hands) * static_cast<float>(speed) * ThrustPerSpeed * LoadFactor(),
          .manoeuvre = (hands * 0.5f + 0.5f) * static_cast<float>(manoeuvre),
          .opening = OpeningRate(FittedShip::__ParusOpening) * Sailing::OpeningWith(hands)};
}

Sailing::Plight PlightOf(const Ship& ship) {
  return {.isTorn = ship.debuf_P_slow,
          .isInRags = ship.debuf_P_freez,
          .hasWeakRudder = ship.debuf_P_freez && !ship.is_Me,
          .isHeld = static_cast<bool>(ship.OctoOnMe),
          .isDriven = ship.Artef_speedUP > 0};
}

Sailing::Rig RigOf(const Ship& ship) {
  return ship.is_Me ? RigOfPlayer(PlightOf(ship)) : RigOfClass(*ship.ParamsLink);
}

void Flutter(MeshRenderer& canvas, bool isAllowed, float force) {
  canvas.OwnLook().Set("_AllowWind", isAllowed ? 1.0f : 0.0f);
  canvas.OwnLook().Set("_WindForce", force);
}

// Sails that stand along the ship go over when the wind comes from her other side, and not while it comes
// from right ahead or astern.
float TackOf(const Ship& ship, float wind) {
  constexpr float aside = 8, pace = 0.8f;
  // Whoever chooses her arms looks at them from where no jib hides them.
  if (ship.AlwaysShowFullSails) return 1;
  float fromLeft = SignedDegrees(ship.Owner().Euler().y - wind), side = fromLeft > 0 ? 1 : -1;
  float tack = ship.sailsController->tack.value_or(side);
  bool isOnTheWay = std::fabs(tack) < 1, isPlain = std::fabs(std::fabs(fromLeft) - 90) < 90 - aside;
  if (isOnTheWay || isPlain) V_math::Fade(tack, side, pace, false);
  return tack;
}

// Yards are braced to the wind, unless the player would see every sail edge-on, and each mast as a ribbon.
float YardsOf(const Ship& ship) {
  constexpr float across = 0.9f, along = 0.44f;  // how a braced yard lies
  constexpr float ribbon = 0.4f, broad = 0.6f, pace = 0.8f;
  const SailsController& sails = *ship.sailsController;
  Ref<Camera> eye = Camera::Main();
  const float byWind = *sails.tack < 0 ? -1 : 1;
  if (!eye || ship.AlwaysShowFullSails) return byWind;
  Vec3 from = ship.ParusesModel->Owner().ToLocal(eye->Owner().Position());
  auto breadth = [&](float side) {
    return std::fabs(across * from.z + side * along * from.x) / std::hypot(from.x, from.z);
  };
  float yards = sails.yards.value_or(byWind), side = yards < 0 ? -1 : 1;
  if (breadth(byWind) > broad) side = byWind;
  if (breadth(side) < ribbon && breadth(-side) > breadth(side)) side = -side;
  V_math::Fade(yards, side, pace, false);
  return yards;
}

// Canvas shakes most with the wind ahead.
void ShowWind(Ship& ship, float wind, float fairness) {
  if (!ship.ParusesModel || !ship.sailsController) return;
  SailsController& sails = *ship.sailsController;
  constexpr float unseen = 0.01f;
  float shake = 1.1f - fairness * 0.5f;
  // In a storm it strains as well.
  Ref<Sea> sea = World::First<Sea>();
  float gale = sea ? Clamp01(sea->Wind().Length() * 2 - 0.5f) : 0;
  float force = Clamp(2 * shake, 1, ship.IsJunk() ? 1.5f : 2.2f) + 1.5f * gale;
  const auto before = std::pair(sails.tack, sails.yards);
  sails.tack = TackOf(ship, wind);
  sails.yards = YardsOf(ship);
  if (before == std::pair(sails.tack, sails.yards) && std::fabs(force - ship.canvasShows.force) < unseen)
    return;
  ship.canvasShows.force = force;
  for (const Ref<Object>& panel : ship.ParusJunk)
    if (panel->ChildCount() > 0) Flutter(*panel->Child(0)->Get<MeshRenderer>(), sails.WindAllowed(), force);
  sails.GoOver();
  if (!ship.IsJunk()) ship.ParusesModel->OwnLook().Set("_Wind", Clamp(shake, 1, 1.7f));
  Flutter(*ship.ParusesModel, sails.WindAllowed(), force);
}

}  // namespace

float ShipState::GetWindDirection() const {
  if (locks.isDisabledWindChanging) return 180;
  Vec3 place = Owner().Position() + MapScale::OFFSET;
  return place.x + place.z;
}

void Ship::Swim() {
  Speed = rigidBody ? rigidBody->velocity.Length() : 0;
  if (DEFEATED) return;
  sinkin = 0;

  float wind = GetWindDirection();
  float fairness = Sailing::Fairness(wind, Ship_RotationCurr360);
  Sailing::Trim trim{Ship_CurrentSpeed, Ship_RotationChange, Sailing::WindFactor(fairness)};
  ShowWind(*this, wind, fairness);
  if (is_Me) HelmState::Player_Wind_Affect_keeper = trim.wind;
  // The streaks' +z points to where the wind comes from.
  if (windDirection) windDirection->Owner().SetLocalRotation(Quat::Yaw(wind - Ship_RotationCurr360 - 180));

  Sailing::Drive drive = Sailing::DriveOf(RigOf(*this), trim, PlightOf(*this));
  if (Artef_Rotor > 0) drive.turn += 24;
  if (rigidBody && !IsMirror()) {
    rigidBody->PushLocal(-Forward * (drive.push * Time::Frame()), By::Acceleration);
    if (!UnderAbordage) rigidBody->TurnLocal(Up * (drive.turn * Time::Frame()), By::Acceleration);
  }

  Ship_RotationCurr360 = Owner().Euler().y;
  Ship_RotationCurr = Ship_RotationCurr360 > 0 ? Ship_RotationCurr360 * DegToRad : V_math::PI2;
}

void Ship::MoveSails() {
  V_math::Fade(Ship_CurrentSpeed, Ship_TargetSpeed, RigOf(*this).opening, false);
  SailsRefresh();
}

void Ship::SailsRefresh() {
  float shown = AlwaysShowFullSails ? 1 : Ship_CurrentSpeed;
  // From the deck a captain wants to see past his canvas.
  if ((is_Me || is_Preview) && Whereabouts::DeckView() && !IsJunk()) shown *= 0.47f;
  // Halyards burn and yards come down before the sea closes over her.
  constexpr float canvasLost = 0.65f, lostIn = 2.5f;
  if (DEFEATED) shown *= 1 - canvasLost * Clamp01(sinkin / lostIn);
  if ((shown == canvasShows.sails && Ship_TargetSpeed == canvasShows.order) || !sailsController) return;
  sailsController->SetSails(shown);
  canvasShows = {.sails = shown, .order = Ship_TargetSpeed};
}

// Other ships are to be found from afar, by their lanterns alone. Close by such a glare would hide the poop.
static float GlareOf(const Ship& ship) {
  constexpr float most = 2.4f, near = 8, far = 28;
  Ref<Camera> eye = Camera::Main();
  if (ship.is_Me || !eye) return 1;
  float away = (ship.Owner().Position() - eye->Owner().Position()).Length();
  return Lerp(1.0f, most, Clamp01((away - near) / (far - near)));
}

// At once, for the clock may go on by hours; and what is out does not glow on.
static void TendLamps(const Ship& ship) {
  bool areLit = AreLampsLit() && !ship.DEFEATED;
  if (ship.is_Me && ship.MyNightLight) ship.MyNightLight->SetEnabled(areLit);
  if (!ship.MyNightLightsPFX) return;
  if (areLit) ship.MyNightLightsPFX->sizes.assign(1, GlareOf(ship));
  if (ship.MyNightLightsPFX->emits == areLit) return;
  ship.MyNightLightsPFX->emits = areLit;
  if (!areLit) ship.MyNightLightsPFX->Clear();
}

void Ship::UpdateSails() {
  TendLamps(*this);
  WindFreq -= Time::Frame();
  if (WindFreq >= 0) return;
  WindFreq = 3;
}
