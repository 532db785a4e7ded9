// The computer at the helm: whom it fights, where it steers, when it uses its artefacts and when it gives up.
// Its guns fire by themselves at whatever it brings abeam. Distances are squared, headings are in radians.

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/buoyancy.h"
#include "game/ships/gunnery.h"
#include "game/ships/helm_state.h"
#include "game/ships/readiness.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_report.h"
#include "game/ships/ship_rules.h"
#include "game/ships/tactics.h"
#include "game/ui/v_notify.h"

namespace {

Vec2 PlaceOf(const Ship& ship) {
  Vec3 place = ship.Owner().Position();
  return {place.x, place.z};
}

Vec2 VelocityOf(const Ship& ship) {
  Vec3 velocity = ship.rigidBody ? ship.rigidBody->velocity : Vec3{};
  return {velocity.x, velocity.z};
}

// ---- artefacts

float WholeSeconds(int least, int most) {
  return static_cast<float>(Chance::captains.Range(least, most + 1));
}

void TurnToNextArtefact(Ship& ship) { ship.ArtefUse = (ship.ArtefUse + 1) % ship.ArtefactSlotCount(); }

Ship::ArtefactTargets FindTargets(Ship& ship) {
  constexpr float reach = 210, flamesReach = 2.7f;
  auto nearest = [&](bool withTowers, float within, bool withoutHeld) {
    ship.FindNearesShip(withTowers, within, withoutHeld, true);
    return ship.NearestEnemyShip;
  };
  return {nearest(false, reach, true), nearest(true, reach, false), nearest(true, flamesReach, false)};
}

// A quick artefact is used in two bursts of three, a slow one twice; then it is the next one's turn.
void WaitAfterUse(Ship& ship, int cooldownTenths) {
  bool isQuick = cooldownTenths <= 30;
  ship.ArtefUseTimer = 0.2f * static_cast<float>(cooldownTenths);
  int uses = ++ship.Artef_Wait;
  bool isLast = uses >= (isQuick ? 6 : 2);
  if (!isQuick)
    ship.ArtefUseTimer += WholeSeconds(2, 4);
  else if (uses == 3)
    ship.ArtefUseTimer += WholeSeconds(7, 16);
  else if (isLast)
    ship.ArtefUseTimer += WholeSeconds(3, 9);
  if (!isLast) return;
  ship.Artef_Wait = 0;
  TurnToNextArtefact(ship);
}

void UseArtefacts(Ship& ship) {
  constexpr int mineLayer = 12;
  if (ship.ArtefUseCount <= 0 || ship.ArtefactsLimit < 1) return;
  if (ship.UnderAbordage || ship.team_HP == 0) return;
  ship.ArtefUseTimer -= Time::Frame();
  if (ship.ArtefUseTimer >= 0) return;

  int kind = ship.ArtefactOnBoard[ship.ArtefUse];
  const Tovar* goods = ship.ArtefactTovar[ship.ArtefUse];
  if (kind == 0 || !goods) {
    TurnToNextArtefact(ship);
    ship.ArtefUseTimer += WholeSeconds(2, 4);
    return;
  }
  if (ship.DEFEATED) return;
  --ship.ArtefUseCount;
  Ship::ArtefactTargets targets = FindTargets(ship);
  // A ship that can't get away would lie on its own mines.
  bool isSafe = kind != mineLayer || !ship.debuf_P_freez;
  if (isSafe) ship.RunArtefact(ship.ArtefUse, 100, targets, false, Whereabouts::InRoom());
  WaitAfterUse(ship, goods->_ArtefCulldown);
}

// ---- whom it fights, and for how long

// The ship stays with her enemy for as long as that one fights.
void WatchEnemy(Ship& ship) {
  constexpr float anywhere = 1111111;
  const Ship* enemy = ship.NearestEnemyShip.Get();
  if (enemy && !enemy->DEFEATED && !enemy->ESC_SURREND && ship.IsEnemyOf(*enemy))
    ship.NearestEnemyShip_dst = (PlaceOf(*enemy) - PlaceOf(ship)).LengthSquared();
  else
    ship.FindNearesShip(true, anywhere, false, false);
}

bool HasHadEnough(const Ship& ship) {
  return ship.AI_surrender_value > 0 &&
         (static_cast<float>(ship.case_HP.Get()) < ship.AI_surrender_value ||
          static_cast<float>(ship.team_HP.Get()) < ship.AI_surrender_value_team);
}

// Nobody has to chase her for long. But whoever has only run past her gets the time to come about.
bool HasGotAway(Ship& ship, const Ship& player) {
  constexpr float longEnough = 10;  // seconds
  bool isInReach = (PlaceOf(player) - PlaceOf(ship)).Length() < Aim::ReachOf(player);
  ship.outOfReach = isInReach ? 0 : ship.outOfReach + Time::Frame();
  return ship.outOfReach > longEnough || !HelmState::EnemyInAGR;
}

void Surrender(Ship& ship) {
  ship.ESC_SURREND = true;
  ship.PaleMarkerBars();
  if (!ship.IsEnemy()) return;
  std::string news = FillPlaceholder(V_Localization::GetTextLang("notf_escape"), 0, ShipReport::NameOf(ship));
  V_Notify::AddNotify({.view = V_Notify::singletone->Escape, .ReplaceSame = true, .text = news});
}

// ---- where it wants to go

bool SeesChanceToBoard(const Ship& ship, const Ship& player) {
  // Else he would only grind along the player's side.
  if (Ship::isDisabledAbordage) return false;
  if (player.NearestEnemyShip != &ship || !player.debuf_P_freez || player.UnderAbordage) return false;
  // Nobody fears a ship without shot: she would only drift there, and wait for her end.
  return Readiness::Shot() == 0 ||
         static_cast<float>(ship.team_HP.Get()) > 0.8f * static_cast<float>(ship.Max_HP_team.Get());
}

// At the place beside the player's ship from which it can be boarded.
float BoardingCourse(const Ship& ship, const Ship& player) {
  constexpr float turningCircle = 3.5f, mostOffBow = 45;
  Vec2 here = PlaceOf(ship), mark = PlaceOf(player);
  if (Ref<Object> ring = BoardingRing::Of(player)) mark = {ring->Position().x, ring->Position().z};
  float heading = Tactics::Heading(here, mark);
  float offBow = SignedDegrees((heading - ship.Ship_RotationCurr) * RadToDeg);
  // The captain has run past: without room to come about, he would go round and round.
  bool isTooNear = (mark - here).LengthSquared() < turningCircle * turningCircle;
  return isTooNear && std::fabs(offBow) > mostOffBow ? ship.Ship_RotationCurr : heading;
}

// As far as her guns carry, once one side is loaded.
float ReachOfLoadedGuns(const Ship& ship) {
  float loaded = static_cast<float>(ship.ParamsLink->Base_Reload);
  return std::max(ship.left.AUTO_reload, ship.right.AUTO_reload) > loaded ? Aim::ReachOf(ship) : 0;
}

// Whoever hardly floats, and turns his stern to her, shall get away.
bool LetsGo(const Ship& ship, const Ship& player) {
  Vec3 way = player.Owner().ToLocal(ship.Owner().Position());
  bool isNearlySunk = ShipRules::IsBelow(player.case_HP, ShipRules::NearlySunk, player.Max_HP_case);
  return isNearlySunk && ship.IsEnemy() && way.z > std::fabs(way.x);
}

// Sets the sails, and tells the heading.
float ChooseCourse(Ship& ship, const Ship& player) {
  Vec2 here = PlaceOf(ship);
  auto sail = [&](Tactics::Course course) {
    ship.Ship_TargetSpeed = course.sails * (V_math::Share(ship.parus_HP, ship.Max_HP_parus) * 0.8f + 0.2f);
    return course.heading;
  };

  bool isAnchored = ship.ParamsLink->Base_Speed == 0;
  // Else the ring would change sides while he comes.
  bool isGrappled = BoardingRing::IsShown(ship) && BoardingRing::IsAboutToBoard(ship);
  if (isAnchored || isGrappled) return sail({ship.Ship_RotationCurr, 0});

  // Until she has got away, most of her men are at the pumps: nobody shall have to chase her for minutes.
  constexpr float fewHands = 0.15f;
  bool isFleeing = HasHadEnough(ship) && !ship.ESC_SURREND;
  if (isFleeing || ship.ESC_SURREND || !ship.NearestEnemyShip)
    return sail({Tactics::Heading(here, PlaceOf(player)) + V_math::PI, isFleeing ? fewHands : 1});

  if (SeesChanceToBoard(ship, player)) {
    bool isNear = player.NearestEnemyShip_dst < 20;
    // The lookout would take the player's ship for an obstacle.
    if (isNear) ship.AutoScanTimer = ship.detour = 0;
    if (Ref<Object> ring = BoardingRing::Of(player)) BoardingRing::Haul(ship, *ring);
    return sail({BoardingCourse(ship, player), isNear ? 0.5f : 1});
  }

  constexpr float halfHeartedly = 0.4f;
  if (LetsGo(ship, player)) return sail({Tactics::Heading(here, PlaceOf(player)), halfHeartedly});

  float orbit = ship.IsEnemy() ? 1.4f : 3.4f;
  const Tactics::Role* role = Tactics::RoleOf(ship.UniqueID);
  if (role && ship.NearestEnemyShip_dst < Tactics::EnemyAgressiveArea_SQR)
    return sail(Tactics::Attack(*role, {.ship = here,
                                        .enemy = PlaceOf(*ship.NearestEnemyShip),
                                        .heading = ship.Ship_RotationCurr,
                                        .orbit = orbit,
                                        .radial = ship.RadialTarget,
                                        .velocity = VelocityOf(*ship.NearestEnemyShip),
                                        .reach = ReachOfLoadedGuns(ship)}));
  // Fights are fought where the player is.
  Vec2 meeting = Tactics::Ahead(here, PlaceOf(player), VelocityOf(player));
  return sail({Tactics::Heading(here, Tactics::Around(meeting, orbit, ship.mypositionAround))});
}

// ---- what is in the way

struct Sightline {
  Vec2 way;
  float length = 0;
  bool isBlocked = false;
};
// Four to the left of the bow, then four to the right.
using Sightlines = std::array<Sightline, 8>;

Sightlines SightlinesFrom(float heading) {
  constexpr struct { float angle, length; } fan[] = {{0.07f, 7.4f}, {0.27f, 6}, {0.7f, 4.5f}, {1.3f, 2.3f}};
  Sightlines lines;
  auto next = lines.begin();
  for (float side : {-1.0f, 1.0f})
    for (auto [angle, length] : fan)
      *next++ = {{-std::sin(heading + side * angle), -std::cos(heading + side * angle)}, length};
  return lines;
}

// How near something may lie ahead before she turns away. Whom she fights is in her way only when they would
// collide: else she would turn away from him as soon as she has come up.
float BerthOf(const Ship& ship, const Object& other, bool passesLand) {
  constexpr float fromEnemy = 2, fromShore = 1.3f, fromShips = 4, fromAll = 7.4f;
  if (ship.NearestEnemyShip && &ship.NearestEnemyShip->Owner() == &other) return fromEnemy;
  if (other.Get<Body>()) return fromShips;
  return passesLand ? fromShore : fromAll;
}

// Steers her past whatever land lies on her course. False when there is no way.
bool PassLand(Ship& ship, float heading) {
  float sight = RoomToTurnAway(ship), course = SignedDegrees(heading * RadToDeg - ship.Ship_RotationCurr360);
  if (ship.NearestEnemyShip) sight = std::min(sight, std::sqrt(ship.NearestEnemyShip_dst));
  ship.detour = SignedDegrees(CoursePastLand(ship, course, sight, ship.detour) - course);
  return WaterToward(ship, course + ship.detour, sight) >= sight;
}

// A hull is so low and narrow that a line of sight would mostly pass it by: it counts with the water around
// it.
void SpotShips(const Ship& ship, Sightlines& lines) {
  constexpr float seaRoom = 1, sight = 7.4f + seaRoom, sunk = -0.7f;
  Vec3 here = ship.Owner().Position();
  for (const Ref<Ship>& other : Ship::ShipsArray) {
    if (!other || other == &ship || (other->is_Me && SeesChanceToBoard(ship, *other))) continue;
    Vec3 there = other->Owner().Position();
    Vec2 gap{there.x - here.x, there.z - here.z};
    if (gap.LengthSquared() > sight * sight || there.y < sunk) continue;
    for (Sightline& line : lines) {
      float ahead = std::min({Dot(gap, line.way), line.length, BerthOf(ship, other->Owner(), false)});
      line.isBlocked |= ahead > 0 && (gap - line.way * ahead).LengthSquared() < seaRoom * seaRoom;
    }
  }
}

// How many lines are blocked on the left and on the right.
std::pair<long, long> CountObstacles(const Ship& ship, bool passesLand) {
  Sightlines lines = SightlinesFrom(ship.Ship_RotationCurr);
  SpotShips(ship, lines);
  const Ship& player = *B_Core::MyShip;
  bool wantsPlayer = SeesChanceToBoard(ship, player);
  auto isBlocked = [&](const Sightline& line) {
    Ray ray{ship.Owner().Position(), {line.way.x, 0, line.way.y}};
    Physics::Hit hit = Physics::CastRay(ray, line.length, Physics::RayLayers, ship.Owner());
    if (line.isBlocked || !hit) return line.isBlocked;
    bool isPrey = wantsPlayer && hit.object == &player.Owner();
    return !isPrey && hit.distance < BerthOf(ship, *hit.object, passesLand);
  };
  auto bow = lines.begin() + lines.size() / 2;
  return {std::count_if(lines.begin(), bow, isBlocked), std::count_if(bow, lines.end(), isBlocked)};
}

void LookOut(Ship& ship, float heading) {
  constexpr float period = 1.5f, alarm = 2;
  ship.AutoScanTimer += Time::Frame();
  if (ship.AutoScanTimer <= period) return;
  ship.AutoScanTimer -= period;

  auto [onLeft, onRight] = CountObstacles(ship, PassLand(ship, heading));
  if (onLeft == 0 && onRight == 0) return;
  // With as much on both sides it keeps to the way that it has begun to turn.
  bool isOnLeft = onLeft != onRight ? onLeft > onRight : ship.AlarmSygnal_L_2sec > ship.AlarmSygnal_R_2sec;
  ship.AlarmSygnal_L_2sec = isOnLeft ? alarm : 0;
  ship.AlarmSygnal_R_2sec = isOnLeft ? 0 : alarm;
}

// ---- the rudder

// The helmsman is content with a rough course, so he is asked for more than is needed. Else both ships would
// sail round each other, and nobody could fire.
float Sharply(const Ship& ship, float heading) {
  constexpr float precision = 4;
  float offBow = SignedDegrees((heading - ship.Ship_RotationCurr) * RadToDeg);
  return ship.Ship_RotationCurr + std::clamp(offBow * precision, -170.0f, 170.0f) * DegToRad;
}

// 1 to the right, -1 to the left, 0 when it is near enough to its heading.
float WayToTurn(Ship& ship, float heading) {
  constexpr float nearEnough = 0.7f;
  for (auto [alarm, away] : {std::pair{&ship.AlarmSygnal_L_2sec, 1.0f}, {&ship.AlarmSygnal_R_2sec, -1.0f}}) {
    if (*alarm <= 0) continue;
    *alarm -= Time::Frame();
    return away;
  }
  return V_math::AngularInterpol_RAD_noTimeFactor(ship.Ship_RotationCurr, heading, nearEnough) / nearEnough;
}

// Yards reach out over the planks: two of them side by side would have their masts in each other's sails.
void KeepRigsApart(const Ship& ship) {
  constexpr float yards = 0.22f, shove = 0.6f;  // to each side, as a share of her length
  if (ship.UnderAbordage || !ship.rigidBody) return;
  for (const Ref<Ship>& other : Ship::ShipsArray) {
    Ref<Buoyancy> hull = other && other != &ship && !other->is_Me ? other->Get<Buoyancy>() : nullptr;
    if (!hull || hull->sink) continue;
    float lengths = ship.Get<Buoyancy>()->size.y + hull->size.y, room = yards * lengths;
    Vec3 way = ship.Owner().ToLocal(other->Owner().Position());
    float gap = std::hypot(way.x, std::max(std::fabs(way.z) - lengths / 2, 0.0f));
    if (gap >= room) continue;
    Vec3 away = ship.Owner().RightAxis() * (way.x > 0 ? -1.0f : 1.0f);
    ship.rigidBody->Push(away * (shove * (1 - gap / room) * Time::Frame()), By::Velocity);
  }
}

void Steer(Ship& ship, const Ship& player) {
  KeepRigsApart(ship);
  WatchEnemy(ship);
  if (!ship.ESC_SURREND && HasHadEnough(ship) && HasGotAway(ship, player)) Surrender(ship);
  float heading = ChooseCourse(ship, player);
  ship.SailsRefresh();
  LookOut(ship, heading);
  float way = WayToTurn(ship, Sharply(ship, heading + ship.detour * DegToRad));
  V_math::Fade(ship.Ship_RotationChange, way, way != 0 ? 0.7f : 2, false);
}

}  // namespace

void Ship::UpdateAI() {
  if (!hasCaptain) return;
  UseArtefacts(*this);
  if (DEFEATED || !B_Core::MyShip) return;
  IsTower ? AimTower() : Steer(*this, *B_Core::MyShip);
}

void Ship::RotateAngles(float angleDifferense) {
  if (angleDifferense > 180) angleDifferense -= 360;
  Ship_RotationChange = Time::Frame() * Gunnery::LockOnRudder(angleDifferense);
}
