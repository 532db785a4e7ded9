// How somebody on foot strikes and shoots.

#include <algorithm>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/fighting.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/v_light.h"

namespace {

float Difficulty() { return SavesManager::Instance->Settings().difficulty; }

// Between their shoulders. Whoever stands there makes way.
Ref<Collider> WallBetween(Object& from, Object& to) {
  constexpr float shoulder = 0.045f;
  Vec3 way = to.Position() - from.Position();
  Physics::Hit thing = Physics::CastRay({from.Position() + Up * shoulder, way.Normalized()}, way.Length(),
                                        Physics::RayLayers, from);
  return thing && thing.object != Hero::figure && !thing.object->Get<Skeleton>() ? thing.collider : nullptr;
}

bool IsOneSided(const Ref<Collider>& wall) { return dynamic_cast<WallCollider*>(wall.Get()); }

// The end of a boarding is short: all his men are upon the last one of the enemy; and once the captain is
// down he can only wait, and whoever is ahead meets no blades any more.
bool AreEndingIt(bool isOurs) {
  if (!Explore::AbordageMode) return false;
  bool areAhead = isOurs == (Explore::ours.health > Explore::theirs.health);
  return Hero::IsFighting() ? isOurs && Explore::theirs.men == 1 : areAhead;
}

bool IsBesieged() { return Explore::Level_Type == ExploreLevelName::TheBesiegedTown; }

}  // namespace

// ---- the sword

// Nobody strikes through a rock or a mast. The edge of a raised deck is a wall only for those below: over it
// both sides strike.
bool Skeleton::IsInReachOf(Object& foe) const {
  if ((foe.Position() - Owner().Position()).Length() >= ArmsLength()) return false;
  Ref<Collider> there = WallBetween(Owner(), foe), back = WallBetween(foe, Owner());
  if (there && back) return false;
  return (!there || IsOneSided(there)) && (!back || IsOneSided(back));
}

void Skeleton::PrepareBlow() {
  Arrive();
  Keep(Stand, IsCrabe ? "CRAB" : "Stand");
  if ((AttackPrepear -= Time::Frame()) >= 0) return;
  bool isSlow = HumanMode || IsCrabe;
  AttackPrepear = isSlow ? Chance::crew.Range(0.5f, 1.4f) : Chance::crew.Range(0.1f, 0.8f);
  if (IsHisTurn()) Attack = 1;
}

// Around the captain they wait for each other, and for him. Where they take turns, nobody strikes him from
// behind while another one can strike whom he sees; and once he is weak, one at a time strikes at him.
bool Skeleton::IsHisTurn() const {
  constexpr float weak = 60;
  if (NearestTargArg != Hero::figure) return true;
  if (Hero::isStaggered) return false;
  auto isSeen = [](const Skeleton& unit) {
    return Dot(unit.Owner().Position() - Hero::figure->Position(), Hero::figure->ForwardAxis()) > 0;
  };
  auto threatensSeen = [&](const Ref<Skeleton>& unit) {
    return unit && unit->IsAlive() && unit->NearestTargArg == Hero::figure && isSeen(*unit) &&
           unit->distance <= unit->Reach() && unit->IsInReachOf(*Hero::figure);
  };
  bool takeTurns = Explore::strikersAtOnce < Explore::Everybody;
  if (takeTurns && !isSeen(*this) && std::ranges::any_of(Explore::AllEnemOrAllay, threatensSeen))
    return false;
  auto strikesCaptain = [](const Ref<Skeleton>& unit) {
    return unit && unit->Attack > 0 && unit->IsAlive() && unit->NearestTargArg == Hero::figure;
  };
  int atOnce = takeTurns && Hero::health < weak ? 1 : Explore::strikersAtOnce;
  return std::ranges::count_if(Explore::AllEnemOrAllay, strikesCaptain) < atOnce;
}

// He sees who is about to hit him.
void Skeleton::WarnCaptain() const {
  constexpr float overHead = 0.08f;
  if (NearestTargArg == Hero::figure)
    FightEffects::Write(Owner().Position() + Up * overHead, "!", FightEffects::Red);
}

void Skeleton::BeginBlow() {
  Vec3 here = Owner().Position();
  WarnCaptain();
  if (Chance::show.Range(0, 100) > 30) {
    if (HumanMode)
      FightEffects::Play(&FightEffects::Might, here, 0.8f, 0.1f, 0.4f);
    else
      FightEffects::Play(&FightEffects::SkelHrrr, here, 0.7f, 0.1f, 0.5f);
  }
  if (!HumanMode) return Begin(Strike, IsCrabe ? "CRAB_Attack" : "Attack1");
  Z = Chance::crew.Range(0, 36);
  Begin(Strike, "HQ_A (" + ToText(Z) + ")");
  Attack = 1.8f;  // men are quicker
}

void Skeleton::GoOnStriking() {
  if (Attack == 1) BeginBlow();
  float before = Attack;
  Attack += Time::Frame();
  auto passes = [&](float moment) { return before <= moment && Attack > moment; };
  if (HumanMode) Go(Owner().ForwardAxis() * (Fighting::LungeOf(Z) * 1.2f * Fighting::SpeedOfPush));
  bool isOver = IsCrabe ? Attack > 2.2f : Attack > (HumanMode ? 2.6f : 1.8f) && IsShown(0.95f);
  if (isOver || Attack > 5) {
    Attack = 0;
    return;
  }
  if (passes(1.8f)) FightEffects::Play(&FightEffects::SwordWhoos, Owner().Position(), 0.4f, 0.1f, 0.4f);
  if (IsCrabe && passes(1.8f)) FightEffects::Play(&FightEffects::ClawHit, Owner().Position(), 1, 0.5f, 1.2f);
  if (passes(IsCrabe ? 1.8f : 2.3f) && NearestTargArg && IsInReachOf(*NearestTargArg)) StrikeTarget();
}

void Skeleton::StrikeTarget() {
  if (Ref<Skeleton> foe = NearestTargArg->Get<Skeleton>()) {
    // On deck men fall one by one while he fights, and not all at once at the end.
    constexpr float onDeck = 3, inHaste = 9;
    bool isEnd = AreEndingIt(Allay);
    float force = isEnd ? inHaste : Explore::AbordageMode ? onDeck : 1;
    if (IsFoeOf(*foe)) foe->DamageIt(BlowAtUnit() * force, false, true, Owner(), !isEnd);
    return;
  }
  if (NearestTargArg != Hero::figure) return;
  float difficulty = Difficulty() == 0 ? 0.5f : Difficulty();
  float blow = HumanMode ? Chance::crew.Range(10.0f, 18.0f) * dmgBuff : Chance::crew.Range(14.0f, 29.0f);
  const char* weapon = IsCrabe ? "felled_crab" : HumanMode ? "felled_blade" : "felled_skeleton";
  Hero::HitBy(weapon, difficulty * blow, false, true);
}

float Skeleton::BlowAtUnit() const {
  auto blowOf = [](Fighting::Force force) {
    return Chance::crew.Range(force.least, force.most) * Difficulty();
  };
  if (!HumanMode) return blowOf(Fighting::OfUndead);
  if (!Allay) return blowOf(Fighting::OfMan);
  constexpr int strength = 7;  // a totem
  int blow = Chance::crew.Range(FittedShip::__AbordDamage_min, FittedShip::__AbordDamage_max);
  if (FittedShip::Profile().totemBuffs[strength] >= 1) blow += 3;
  return static_cast<float>(blow);
}

// ---- the pistol

void Skeleton::ThinkOfPistol() {
  if (!HumanMode || Shoot <= 0 || ShootAIM > 0 || Shoots <= 0) return;
  if ((Shoot -= Time::Frame()) > 0) return;
  Shoot = FastReload ? Chance::crew.Range(2.5f, 4.0f) : Chance::crew.Range(15.0f, 20.0f);
  ShootAIM = Chance::crew.Range(0.7f, 1.8f);
  Begin(Aim, "AIM");
  WarnCaptain();
}

void Skeleton::GoOnAiming() {
  Keep(Aim, "AIM");
  if ((ShootAIM -= Time::Frame()) <= 0) Fire();
}

void Skeleton::Fire() {
  constexpr float range = 10.5f * Scaler;
  ShootAIM = 0;
  if (--Shoots == 0) Shoot = 0;
  Vec3 muzzle = Muzzle ? Muzzle->Position() : Owner().ToWorld({0, 0.042f, 0.025f});
  V_light::PutLight(muzzle, 0.595f, 5, V_light::colorGunFire);
  FightEffects::Play(&FightEffects::BoardingShoot, muzzle, Chance::show.Range(0.6f, 0.8f), 0.2f, 0.65f);
  auto around = [](float low, float high) { return Chance::crew.Range(low, high) * Scaler; };
  Vec3 aim =
      NearestTargArg->Position() + Vec3{around(-0.1f, 0.1f), around(0.03f, 0.17f), around(-0.1f, 0.1f)};
  Vec3 way = (aim - muzzle).Normalized();
  FightEffects::Put(&FightEffects::ShootPFX, muzzle, way);
  FightEffects::Put(&FightEffects::BulletTrail, muzzle + way * (0.6f * Scaler), way);
  Physics::Hit hit = Physics::CastRay({muzzle, way}, range, Physics::RayLayers, Owner());
  if (!hit) return;
  FightEffects::Put(&FightEffects::BulletHit, hit.point + hit.normal * (0.01f * Scaler), hit.normal);
  FightEffects::Play(&FightEffects::BoardingHit, hit.point, 1, 0.3f, 0.8f);
  ShootAt(*hit.object);
}

void Skeleton::ShootAt(Object& thing) {
  if (Ref<Skeleton> unit = thing.Get<Skeleton>()) {
    float ours = IsBesieged() ? 25 : static_cast<float>(FittedShip::__AbordReload);
    if (IsFoeOf(*unit)) unit->DamageIt(Allay ? ours : 20, true, false, Owner(), true);
  } else if (&thing == Hero::figure) {
    Hero::HitBy("felled_bullet", Allay ? 7 : 20 * dmgBuff, true, true);
  } else if (thing.Name().starts_with("BOC")) {
    Hero::BarrelHit.Raise(thing);
  }
}
