// A tap on open water sends the ship there.

#include <algorithm>
#include <cmath>

#include "engine/app/fresh_start.h"
#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/control/awaits_ship.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/buoyancy.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/sea_room.h"
#include "game/ships/sea_signs.h"
#include "game/ships/ship.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"

namespace {

constexpr float ArrivedWithin = 1.8f;  // squared
constexpr float Reefed = 0.05f;
constexpr float Turned = 0.1f;  // radians

Ref<AwaitsShip> awaiting;   // the ring into which he has tapped, unless she lay there already
Ref<AwaitsShip> hasLainIn;  // until she is well away from it
bool sailsByTap = false;    // his last order was a tap on open water
bool hasTurned = false;     // since the tap she has once headed to where the place lay then
const FreshStart freshTap([] {
  awaiting = hasLainIn = nullptr;
  sailsByTap = hasTurned = false;
});

// A ring has to hold her, and she would drift out of it as long as she carries canvas.
bool HasArrived(const ShipState& ship, const Vec3& away) {
  constexpr float inRing = 0.04f;  // squared
  if (!awaiting) return away.LengthSquared() < ArrivedWithin;
  return away.LengthSquared() < inRing && ship.Ship_CurrentSpeed <= Reefed;
}

// The bow looks along -z: the heading that leads to a place is the ship's bearing from there.
float OffBow(const ShipState& ship, float heading) {
  return std::remainder(heading - ship.Ship_RotationCurr, V_math::PI2);
}

// She has turned to where the place lay, and it lies beside her now: she would go round it, and take his guns
// from the enemy.
bool HasRunPast(float offCourse, const Vec3& away) {
  constexpr float aside = 0.6f, near = 8;  // radians
  return hasTurned && std::abs(offCourse) > aside && away.Length() < near;
}

// Into a ring her men row her: under sail a long ship runs past it, and round and round.
bool IsRowedTo(const ShipState& ship, float offCourse, float away) {
  return away < BoardingRing::HowFarMenThrow(ship) && WaterToward(ship, offCourse * RadToDeg, away) >= away;
}

// The small ring before her bow past which he would sail by hand, time and again. Not when he turns away, nor
// when she comes out of it.
Ref<AwaitsShip> RingWithinThrow(const ShipState& ship) {
  constexpr float small = 2, wellAway = 5;
  const Vec3 here = ship.Owner().Position();
  auto wayTo = [&](const AwaitsShip& ring) { return (ring.Owner().Position() - here) * Vec3{1, 0, 1}; };
  if (hasLainIn && wayTo(*hasLainIn).Length() > wellAway) hasLainIn = nullptr;
  for (AwaitsShip& ring : World::All<AwaitsShip>()) {
    const Vec3 way = wayTo(ring);
    if (way.Length() < ring.radius / 2) hasLainIn = ring;
    if (ring.radius > small || hasLainIn == &ring || ship.Ship_TargetSpeed == 0) continue;
    const float offBow = OffBow(ship, std::atan2(-way.x, -way.z));
    if (std::abs(offBow) < Pi / 2 && !TurnsAwayFrom(ship, ring.Owner().Position()) &&
        IsRowedTo(ship, offBow, way.Length()))
      return ring;
  }
  return {};
}

// What floats is no land: whoever taps a wreck wants to go there.
bool IsOpenWater(const Vec3& place) {
  Physics::Hit hit = Physics::CastRay({{place.x, 6, place.z}, -Up}, 6.5f);
  return !hit || (hit.object->Get<Body>() && hit.object != MyShip()->Owner());
}

// From the tap to a thing of that size, in screen widths.
float WayFromTap(const Vec3& middle, float size) {
  const Camera& eye = *V_camera::CurCamera->CameraComponent;
  auto place = [&eye](const Vec3& point) {
    Vec3 pixel = eye.WorldToScreen(point);
    return pixel.z > 0 ? Vec2{pixel.x, pixel.y} * V_input::DivMultiplayer : Vec2{-9, -9};
  };
  float seen = (place(middle + eye.Owner().Rotation() * Up * (size / 2)) - place(middle)).Length();
  return (place(middle) - V_input::final[0]).Length() - seen;
}

// The ring beside a prize, when the tap was on her or on its sign. On the water beside her it only leads
// there.
Ref<Object> TappedRing() {
  constexpr float finger = 0.012f, sign = 0.4f;
  auto wayTo = [](const Object& ring) {
    const Ship& prize = *ring.GetAbove<Ship>();
    const float length = prize.Get<Buoyancy>()->size.y, middle = length / 3;
    return std::min(WayFromTap(ring.Position() + Up * 0.15f, sign),
                    WayFromTap(prize.Owner().Position() + Up * middle, 2 * middle));
  };
  return BoardingRing::Nearest(wayTo, finger);
}

// The ring that awaits her, when the tap was in it, or on the sign over a small one: behind that lies the
// beach.
Ref<AwaitsShip> TappedPlace() {
  constexpr float small = 2;
  if (V_input::MeetsPlane[0])
    if (Ref<AwaitsShip> ring = AwaitsShip::At(V_input::PlaneIntersect[0])) return ring;
  for (AwaitsShip& ring : World::All<AwaitsShip>())
    if (ring.radius < small &&
        WayFromTap(ring.Owner().Position() + Up * (ring.radius / 2), 2 * ring.radius) < 0)
      return ring;
  return {};
}

// A ring is meant whole, wherever he has touched it, unless she lies there already.
Vec3 PlaceMeant() {
  awaiting = TappedPlace();
  if (awaiting && awaiting->Holds(MyShip()->Owner().Position())) awaiting = nullptr;
  return awaiting ? awaiting->Berth(V_input::PlaneIntersect[0]) : V_input::PlaneIntersect[0];
}

// The ring drifts along with the enemy, and changes sides.
Ref<Object> RingNear(const Vec3& place) { return BoardingRing::NearestTo(place, 1); }

// Whether the place lies so deep within the ship's turning circle that it would sail round it for ever.
bool IsTooTight(const ShipState& ship, const Vec3& away, float reach) {
  constexpr float WidestCircle = 6;
  float turning = ship.rigidBody ? ship.rigidBody->spin.y : 0;
  if (std::abs(ship.Ship_RotationChange) < 0.95f || turning == 0 || away.Length() > WidestCircle)
    return false;
  Vec3 toCentre = Cross(Up, ship.rigidBody->velocity) / turning;
  return (away + toCentre).Length() < toCentre.Length() - reach;
}

}  // namespace

float RudderToward(float offCourse, int manoeuvre) {
  constexpr struct { float off, rudder; } steps[] = {{0.8f, 1}, {0.4f, 0.5f}, {0.2f, 0.2f}};
  float tolerance = (static_cast<float>(manoeuvre) * 0.5f + 5) * 0.035f + 0.05f;
  for (auto [off, rudder] : steps)
    if (std::abs(offCourse) > off * tolerance) return std::copysign(rudder, offCourse);
  return 0;
}

void NewControlling::ProcessPointToSwim() {
  if (IsTapOnWater()) {
    Ref<Object> ring = TappedRing();
    Vec3 place = ring ? ring->Position() : PlaceMeant();
    PointTarget = true;
    sailsByTap = !ring;
    BoundFor = ring;
    detour = 0;
    Patch = {place.x, -place.z};
    Vec3 away = MyShip()->Owner().Position() - place;
    courseToPatch = std::atan2(away.x, away.z);
    hasTurned = false;
    OrderSails(100);
    TrackRings->Parent()->SetPosition({place.x, 0, place.z});
    TrackRings->SetActive(true);
    TrackHlight->Play();
  }
  const bool isHelmTaken = IsHelmTaken();
  sailsByTap &= !isHelmTaken;
  // Whoever could tap the ring, and taps the water beside it, wants to go there and nowhere else.
  if (PointTarget)
    BoundFor = BoundFor ? RingNear({Patch.x, 0, -Patch.y}) : nullptr;
  else
    BoundFor = sailsByTap ? nullptr : RingHeadedFor();
  ShipState& ship = *MyShip();
  if (BoundFor) BoardingRing::Haul(ship, *BoundFor);
  if (!PointTarget) {
    Ref<AwaitsShip> ring = isDisabledPointToSwim || IsEnemyAbout() ? nullptr : RingWithinThrow(ship);
    if (ring) BoardingRing::Tow(ship, ring->Owner().Position() - ship.Owner().Position());
    return;
  }
  // In a fight the anchor drops once, and only its rings stay. Right before the eye it would fill the
  // picture.
  constexpr float tooNear = 5;
  const Vec3 toRings = TrackRings->Position() - Camera::Main()->Owner().Position();
  if (!SeaSigns::AreOthersPlain() || toRings.Length() < tooNear) TrackHlight->StopAlone();
  if (ship.Ship_TargetSpeed == Reefed) ship.Ship_TargetSpeed = 1;
  if (isHelmTaken) return EndPointToSwim();

  // To board, she has to lie in it.
  if (BoundFor) Patch = {BoundFor->Position().x, -BoundFor->Position().z};
  Vec3 away = ship.Owner().Position() - Vec3{Patch.x, 0, -Patch.y};
  // With an enemy in sight she keeps her way.
  const bool isFighting = IsEnemyAbout();
  if (isFighting) awaiting = nullptr;
  if (!BoundFor && HasArrived(ship, away)) return isFighting ? EndPointToSwim() : Toggle_Speed_Stop();
  float offCourse = OffBow(ship, std::atan2(away.x, away.z));
  hasTurned |= std::abs(OffBow(ship, courseToPatch)) < Turned;
  if (!BoundFor && isFighting && detour == 0 && HasRunPast(offCourse, away)) return EndPointToSwim();
  MoveRudder(RudderToward(offCourse + AroundLand(ship, offCourse * RadToDeg, away.Length()) * DegToRad,
                          FittedShip::__Maneur));
  if (awaiting && IsRowedTo(ship, offCourse, away.Length())) {
    ship.Ship_TargetSpeed = Reefed;
    return BoardingRing::Tow(ship, -away);
  }
  if (!IsTooTight(ship, away, BoundFor ? 0.5f : 1)) return;
  // With less canvas it turns more tightly. With an enemy in sight she only turns that way, and sails on.
  if (BoundFor || !isFighting)
    ship.Ship_TargetSpeed = Reefed;
  else if (hasTurned)
    EndPointToSwim();
}

// By how many degrees she steers off her course so that no land stops her.
float NewControlling::AroundLand(const ShipState& ship, float course, float distance) {
  float sight = std::min(distance, RoomToTurnAway(ship));
  detour = std::remainder(CoursePastLand(ship, course, sight, detour) - course, 360.0f);
  return detour;
}

// Near enough for a fight, or on his way there.
bool NewControlling::IsEnemyAbout() {
  return Now::Combat() || (EnemyInVISION && !EnemyInVISION->ESC_SURREND);
}

void NewControlling::EndPointToSwim() {
  PointTarget = false;
  detour = 0;
  BoundFor = nullptr;
  awaiting = nullptr;
  TrackHlight->Stop();
  TrackRings->SetActive(false);
}

// Notes what makes the press that has begun no tap on the water.
void NewControlling::WatchPress() {
  float distance = V_camera::CurCamera->Zoom;
  bool isBehind = InFront::Holds(InFront::Orders) || IsScreenBlack();
  LockPointSea = isBehind || (LockPointSea && !V_input::Down[0]);
  if (V_input::Down[0]) {
    wasZoom_targ = distance;
    wasCameraZoom = false;
  }
  if (V_input::Downed[0] && distance != wasZoom_targ) wasCameraZoom = true;
}

bool NewControlling::IsTapOnWater() const {
  if (!V_input::Click[0] || isDisabledPointToSwim || V_Core::Pause) return false;
  if (Now::Boarding() || Now::Zoom() || Now::Town()) return false;
  bool meantOtherThings = LockPointSea || wasCameraZoom || V_input::OnGui || V_input::OverGui;
  if (meantOtherThings) return false;
  // Whoever taps the ring wants to board, however he steers.
  if (TappedRing()) return true;
  if (!SavesManager::Instance->Settings().clickToSwim) return false;
  return TappedPlace() || (V_input::MeetsPlane[0] && IsOpenWater(V_input::PlaneIntersect[0]));
}

// A key that was held before the tap does not take it.
bool NewControlling::IsHelmTaken() const {
  auto steers = [](Command side) {
    return Commands::KeyWentDown(side) || V_input::PadEntryStrength(Commands::RuleOf(side).padEntry) > 0;
  };
  bool byRudder =
      Pressed_Left || Pressed_Right || steers(Command::RudderLeft) || steers(Command::RudderRight);
  bool bySails = IsGiven(Command::MoreSail) || IsGiven(Command::LessSail) || IsGiven(Command::NextSail);
  return Now::Boarding() || (byRudder && !isDisabledShipRotation) || (bySails && !isDisabledShipSails);
}
