// A ship that another game of the room drives. It sends her pose a few times a second, some of these are lost
// and others late, and her mirror sails a second behind: so there is always some way left to go.

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"

namespace {

// What SyncTime counts down from, where the owner is given up, and where it comes to rest.
constexpr float Fresh = 0.5f, Silent = -9.9f, Forgotten = -10;

// ---- its way

// No ship sails so far in one glide: this one has been put there.
constexpr float Leap = 8;
// The share by which its velocity may change in a step. Below a crawl nobody would see a change.
constexpr float Easing = 0.15f, Crawl = 0.06f;
// The last of the way takes at least so many seconds, or it could not stop in time.
constexpr float Braking = 0.15f;
// So far the waves may move it in a step. What is more comes from a collision that its owner has not had.
constexpr float Rolling = 0.002f;

Vec3 Level(const Vec3& way) { return {way.x, 0, way.z}; }

Vec3 Eased(const Vec3& velocity, const Vec3& wanted) {
  Vec3 change = wanted - velocity;
  float most = Easing * std::max(velocity.Length(), Crawl);
  return change.Length() <= most ? wanted : velocity + change.Normalized() * most;
}

// The mirror goes by its body's velocity: so the picture shows it between two steps, and whoever runs into
// it feels its speed. Its height is the water's business.
void Glide(Ship& ship) {
  Body& body = *ship.rigidBody;
  Vec3 place = ship.Owner().Position();
  if (!ship.needUpdatePosition) ship.glideVelocity = Level(body.velocity);
  if (ship.needUpdatePosition && Level(ship.newPosition - place).Length() > Rolling) {
    place = Level(ship.newPosition) + Up * place.y;
    ship.Owner().SetPosition(place);
  }

  Vec3 way = Level(ship.MustBeHere - place);
  float timeLeft = Ship::moveDuration - ship.moveTimeElapsed;
  if (Level(ship.MustBeHere - ship.PrevMustBeHere).Length() > Leap)
    ship.glideVelocity = way / std::max(timeLeft, Time::Step);
  else
    ship.glideVelocity = Eased(ship.glideVelocity, way / std::max(timeLeft, Braking));
  ship.newPosition = place + ship.glideVelocity * Time::Step;
  ship.needUpdatePosition = true;
  body.velocity = ship.glideVelocity + Up * body.velocity.y;
}

// The short way round. Roll and pitch are the water's business.
void ComeRound(Ship& ship) {
  float share = Clamp01((ship.moveTimeElapsed + Time::Step) / Ship::moveDuration);
  float yaw = ship.PrevMustBeRotation + SignedDegrees(ship.MustBeRotation - ship.PrevMustBeRotation) * share;
  ship.rigidBody->spin.y = SignedDegrees(yaw - ship.Owner().Euler().y) * DegToRad / Time::Step;
}

void LieStill(Ship& ship) {
  Body& body = *ship.rigidBody;
  body.velocity = Up * body.velocity.y;
  body.spin.y = 0;
}

// ---- its guns are fired by its owner

void LeaveGunsToOwner(Ship& ship) {
  for (Broadside* side : {&ship.left, &ship.right}) {
    side->telegrCulldown -= Time::Frame();
    ship.WarnPlayer(*side, !ship.DEFEATED && side->telegrCulldown <= 0);
    if (ship.IsTower) continue;
    side->PrecissionTime = -1;
    side->AUTO_reload = 0;
  }
}

}  // namespace

void Ship::GiveHelm(int captain, int newHandovers) {
  driver = captain;
  handovers = newHandovers;
  is_AI = false;
  ReceivePose(Owner().Position(), Owner().Euler().y);
}

void Ship::TakeHelm() {
  driver = 0;
  ++handovers;
  is_AI = true;
  isBoardedElsewhere = needUpdatePosition = false;
  if (!is_PlayerAI) MultiplayerName.clear();
  RefreshDebuffs();
  if (MyMarker) MakeMarker();
  ShipNews::HelmTaken.Raise();
}

void Ship::ReceivePose(const Vec3& place, float heading) {
  if (!std::isfinite(place.LengthSquared() + heading)) return;
  SyncTime = Fresh;
  MustBeHere = place;
  MustBeRotation = heading;
  moveTimeElapsed = 0;
}

void Ship::FollowOwner() {
  if (!rigidBody) return;
  bool isFree = !Now::Map() && !UnderAbordage && !DEFEATED;
  if (!isFree) needUpdatePosition = false;
  if (Now::Map()) return LieStill(*this);

  if (moveTimeElapsed == 0) {
    PrevMustBeHere = Owner().Position();
    PrevMustBeRotation = Owner().Euler().y;
  }
  ComeRound(*this);
  if (isFree) Glide(*this);
  moveTimeElapsed += Time::Step;
}

void Ship::UpdateMultiplayer() {
  bool isComputers = is_AI || is_Me;
  // A tournament is between players, and between those who have a name.
  if (Now::Tournament() && !is_Me && !IsTower && !IsCaptains() && !UnderAbordage && !DEFEATED)
    return World::Destroy(Ref<Object>(Owner()));
  if ((SyncTime == Forgotten && isComputers) || DEFEATED) return;

  if (IsMirror() && !Now::Map()) LeaveGunsToOwner(*this);
  SyncTime = std::max(SyncTime - Time::Frame(), Forgotten);
  if (isComputers) return;

  if (SyncTime <= Silent && !Now::Map()) TakeHelm();
}
