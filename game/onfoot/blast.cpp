// What a shell or a barrel of powder does to all that is near.

#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/world.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/skeleton.h"

namespace {

// Whoever lies or rolls about is thrown; those on their feet hold their ground.
void Scatter(const Vec3& from, float reach) {
  constexpr float impulse = 0.4f, lift = 0.02f;
  for (const Ref<Collider>& collider : Physics::InSphere(from, reach)) {
    Ref<Body> body = collider->Carrier();
    if (body && !body->kinematic && !body->Get<Skeleton>() && &body->Owner() != Hero::figure)
      body->Blast(impulse, from, reach * 1.5f, lift);
  }
}

}  // namespace

// On deck the balls of a volley fall together, and each man is hit by one of them.
static bool IsHitAlready(double& since) {
  constexpr double volley = 1.5;
  if (!Explore::AbordageMode) return false;
  const bool isHit = std::abs(Time::Game() - since) < volley;  // it begins anew with a voyage
  if (!isHit) since = Time::Game();
  return isHit;
}

void Explore::SplashDamage(const Vec3& coord, float radius, float Damage, float toBodies) {
  constexpr float toCaptain = 30, spread = 2.3f, toBarrels = 1.5f;
  if (BoardingFinished) return;
  float reach = radius * Skeleton::Scaler * spread;
  auto isNear = [&](const Object& thing, float within) {
    return (thing.Position() - coord).Length() < within;
  };
  // Skeletons fly apart. No man parries a shell.
  for (const Ref<Skeleton>& unit : List(AllEnemOrAllay))
    if (unit && unit->IsAlive() && isNear(unit->Owner(), reach + toBodies) && !IsHitAlready(unit->blastedAt))
      unit->DamageIt(Damage, unit->HumanMode, false, {}, true);
  if (Hero::IsFighting() && isNear(*Hero::figure, reach + toBodies) && !IsHitAlready(Hero::blastedAt))
    Hero::HitBy("felled_blast", toCaptain, true, true);
  if (AbordageMode) return;
  Scatter(coord, reach);
  FireTrail::LightNear(coord, reach);
  for (FoliageDestr& bush : World::All<FoliageDestr>())
    if (isNear(bush.Owner(), reach)) bush.Cut(Damage);
  for (PowderBarrel& barrel : World::All<PowderBarrel>())
    if (isNear(barrel.Owner(), reach * toBarrels)) barrel.Shake();
}
