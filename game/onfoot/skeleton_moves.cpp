// How somebody on foot comes to his foe.

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/shaking.h"

void Skeleton::Move() {
  if (!NearestTargArg) return turnsBack ? TurnBack() : StandIdle();
  Vec3 here = Owner().Position(), target = NearestTargArg->Position();
  Vec3 next = Explore::StepTowards(here, target);
  Turn(distance > Reach() ? MakeRoom(next) : next);
  SoundSteps();
  if (Explore::BoardingFinished && !IsCrabe) return StrollOn();
  if (Agranimation >= 0) {
    Agranimation -= Time::Frame();
    return;
  }
  bool canAim = Explore::AbordageMode || next == target;
  if (ShootAIM > 0 && canAim) return GoOnAiming();
  Approach();
  if (canAim) ThinkOfPistol();
}

// Companions keep off each other, and so they come to stand around a foe and not behind one another.
Vec3 Skeleton::MakeRoom(const Vec3& towards) const {
  constexpr float room = 0.065f;
  Vec3 here = Owner().Position(), way = (towards - here).Normalized();
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit == this || IsFoeOf(*unit) || !unit->IsAlive()) continue;
    Vec3 apart = here - unit->Owner().Position();
    float gap = apart.Length();
    if (gap < room) way += apart.Normalized() * (1 - gap / room);
  }
  return here + way;
}

void Skeleton::StandIdle() {
  Keep(Stand, HumanMode ? "Sword_stand" : "Stand");
  Owner().SetRotation(Quat::Yaw(Owner().Euler().y));
}

bool Skeleton::IsOnWayBackTo(const Vec3& place) const {
  constexpr float beside = 0.05f;
  return turnsBack && IsAlive() && (post - place).Length() < beside;
}

void Skeleton::TurnBack() {
  constexpr float there = 0.075f;
  Vec3 here = Owner().Position();
  if (DontMove || (post - here).Length() < there) {
    turnsBack = false;
    return StandIdle();
  }
  Turn(Explore::StepTowards(here, post));
  SoundSteps();
  // The captain goes there too, in order to speak with him.
  if (Allay) return RunOn();
  Keep(Walk, IsCrabe ? "CRAB_MOVE_LOOP" : "Walk");
  Advance(HumanMode ? 0.3f : 0.2f, 0.2f);
}

void Skeleton::Turn(const Vec3& towards) {
  constexpr float sideways = 90, escape = 110;
  Vec3 here = Owner().Position();
  float wanted = V_math::GetAngle2D(here.x, here.z, towards.x, towards.z) * RadToDeg + 180;
  if (IsCrabe) wanted -= sideways;
  if (ShootAIM <= 0 && UnStuckTimer > 0) {
    UnStuckTimer -= Time::Frame();
    wanted += UnStuckDirection ? -escape : escape;
  }
  float yaw = Owner().Euler().y;
  V_math::AngularFlow_GRAD(yaw, wanted, 1, 2, false);
  Owner().SetRotation(Quat::Yaw(yaw));
}

void Skeleton::SoundSteps() {
  Vec3 here = Owner().Position();
  if (!HumanMode && (IdleSnd -= Time::Frame()) < 0) {
    IdleSnd = Chance::show.Range(2.0f, 2.4f);
    FightEffects::Play(&FightEffects::SkelIdle, here, Chance::show.Range(0.6f, 0.75f), 0.05f, 0.6f);
  }
  if (footstepFreq >= 0) return;
  footstepFreq = 0.2f;
  if (!Explore::AbordageMode)
    FightEffects::Play(HumanMode ? FightEffects::StepsAt(here) : &FightEffects::SkelStep, here,
                       Chance::show.Range(0.3f, HumanMode ? 0.5f : 0.4f), 0.2f, 0.65f);
  else if (Chance::show.Range(0, 100) > 30)
    FightEffects::Play(&FightEffects::FootstepBoarding, here, Chance::show.Range(0.15f, 0.25f), 0.2f, 0.5f);
}

// About the deck that he has won.
void Skeleton::StrollOn() {
  constexpr float there = 0.075f;
  if (distance > there) {
    Keep(Stroll, HumanMode ? "UnarmWalk" : "Walk");
    return Advance(HumanMode ? 0.3f : 0.2f, 0.2f);
  }
  Arrive();
  Keep(Rest, "Idle");
}

void Skeleton::Approach() {
  constexpr float near = 0.124f;
  if (distance <= Reach() && IsInReachOf(*NearestTargArg)) return PrepareBlow();
  if (DontMove || AwaitsBoarders()) return Keep(Stand, IsCrabe ? "CRAB" : "Stand");
  if (distance > near && !ImOnlyWalk) return RunOn();
  Keep(Walk, IsCrabe ? "CRAB_MOVE_LOOP" : "Walk");
  Advance(HumanMode ? 0.3f : 0.2f, 0.2f);
}

void Skeleton::RunOn() {
  Keep(Run, "Run");
  Advance(HumanMode ? 0.7f : 0.6f, 0.5f);
}

// Step by step, for which his feet are heard so often.
void Skeleton::Advance(float speed, float steps) {
  if (IsCrabe) {
    Go(Owner().RightAxis() * 0.1876f - Owner().ForwardAxis() * 0.0376f);
    Shaking::ShakeRegular(2);
  } else {
    Go(Owner().ForwardAxis() * (speed * Scaler));
  }
  footstepFreq -= steps * Time::Frame();
  WatchForWalls();
}

// Whoever gets no further tries it around one side for a while, and then around the other.
void Skeleton::WatchForWalls() {
  constexpr float ofHisPace = 0.35f, patience = 0.7f;
  Vec3 here = Owner().Position();
  bool isStill = (here - prevCrd).Length() < ofHisPace * MyRigid->velocity.Length() * Time::Frame();
  prevCrd = here;
  StuckTimer = isStill ? StuckTimer + Time::Frame() : 0;
  if (StuckTimer < patience || UnStuckTimer > 0) return;
  StuckTimer = 0;
  UnStuckTimer = 1.8f;
  UnStuckDirection = !UnStuckDirection;
}

// Nobody stands in another one, be he friend or foe. Friends leave each other the room to strike. A man has
// to come near a crab in order to strike it, and so it only makes way for the captain and for its like.
void Skeleton::KeepApart() {
  constexpr float arms = 0.06f, speed = 0.16f;
  const float bodies = IsCrabe ? LegsOfCrab : 0.048f;
  Vec3 here = Owner().Position(), way;
  auto yieldTo = [&](const Object& other, float room) {
    Vec3 apart = here - other.Position();
    apart.y = 0;
    float gap = apart.Length();
    if (gap < room) way += apart.Normalized() * (1 - gap / room);
  };
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && unit != this && unit->IsAlive() && (!IsCrabe || unit->IsCrabe))
      yieldTo(unit->Owner(), IsCrabe || IsFoeOf(*unit) ? bodies : arms);
  if (!Allay && Hero::IsFighting()) yieldTo(*Hero::figure, bodies);
  if (way != Vec3{}) Go(pace + way * speed);
}

// Wherever they throng, he gets through to the enemy: they step aside, and fall in behind him.
void Skeleton::LetCaptainBy() {
  constexpr float room = 0.036f, speed = 0.1f;
  MyRigid->letsPass = IsAlive() && Hero::figure ? Hero::figure->Get<Body>() : nullptr;
  if (!MyRigid->letsPass || !Hero::IsFighting()) return;
  const Object& captain = *Hero::figure;
  Vec3 apart = Owner().Position() - captain.Position();
  if (apart.Length() > room) return;
  float side = Dot(apart, captain.RightAxis()) < 0 ? -1.0f : 1.0f;
  Go(pace + (captain.RightAxis() * side - captain.ForwardAxis()).Normalized() * speed);
}

void Skeleton::Arrive() {
  StuckTimer = 0;
  prevCrd = Owner().Position();
}
