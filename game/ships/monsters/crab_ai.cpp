/*
 * Leads the crab from clip to clip. Each frame looks for prey and then for death; Decide gives a
 * new order only when a clip is over, while claw, heading and steps go on in between. They are
 * linked by cmd, which tells Decide what clip fits and OnFrame whether to walk.
 */
#include "game/ships/monsters/crab_ai.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/physics/query.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/shaking.h"
#include "game/ships/telegraph.h"

static const ComponentClass<Crab_AI, Monster> registered("Crab_AI");

namespace {

constexpr float Depth = -0.01307723f;
// So it sees about 12.6 units far and strikes from 2.
constexpr float Sight = 160, Reach = 4;  // squared
constexpr float ClosingSpeed = 0.4f, CirclingSpeed = 1, TurningSpeed = 0.5f;
constexpr float ClawFallsAfter = 0.8f, KeepsItsWayFor = 4;  // seconds

}  // namespace

void Crab_AI::Fields(FieldList& f) {
  Monster::Fields(f);
  f.Content("MyAnim", &Crab_AI::MyAnim);
  f.Content("SplashHit", &Crab_AI::SplashHit);
  f.Game("cmd", &Crab_AI::cmd);
  f.Game("TimeToHit", &Crab_AI::TimeToHit);
  f.Game("Backward", &Crab_AI::Backward);
  f.Game("BackBlock", &Crab_AI::BackBlock);
}

void Crab_AI::OnFirstRun() {
  Order(Idle, "CRAB_noLoop");
  TakeHost(Depth);
}

void Crab_AI::OnFrame() {
  FindNearesShip(Sight);
  if (Dies()) {
    MyAnim->Play("CRAB_DIE");
    return SetEnabled(false);
  }
  if (!MyAnim->IsPlaying()) Decide();
  if (TimeToHit > 0) LowerClaw();
  if (!NearestEnemyShip) return;
  FacePrey();
  Shaking::ShakeRegular(cmd == Walking ? 3 : 1);
  if (cmd == Walking) Walk();
}

void Crab_AI::Decide() {
  if (NearestEnemyShip && NearestEnemyShip_dst > Reach)
    return Order(Walking, cmd == Walking ? "CRAB_MOVE" : "CRAB_Start");
  // Near prey is struck only out of Idle: a crab that arrives walking plays CRAB_Fin, then
  // CRAB_Attack, then CRAB_noLoop before it strikes again.
  if (!NearestEnemyShip || cmd != Idle) return Order(Idle, cmd == Walking ? "CRAB_Fin" : "CRAB_noLoop");
  Order(Attacking, "CRAB_Attack");
  TimeToHit = ClawFallsAfter;
  Attack->SetVisible(true);
}

void Crab_AI::Order(Command command, const char* clip) {
  cmd = command;
  MyAnim->Play(clip);
}

void Crab_AI::LowerClaw() {
  // Stopped at exactly 0, so that the test below holds once; OnFrame then stays away until the
  // next attack.
  TimeToHit = std::max(TimeToHit - Time::Frame(), 0.0f);
  if (TimeToHit == 0) Smash(SplashHit->Position());
}

void Crab_AI::FacePrey() const {
  float heading = Heading();
  V_math::AngularInterpol_RAD(heading, BearingOfPrey() - V_math::PI05, TurningSpeed, false);
  SetHeading(heading);
}

void Crab_AI::Walk() {
  if (BackBlock < KeepsItsWayFor + 1) BackBlock += Time::Frame();
  Vec3 gait{ClosingSpeed, 0, Backward ? CirclingSpeed : -CirclingSpeed};
  Owner().SetPosition(Owner().Position() + Owner().Rotation() * gait * Time::Frame());
  // After turning back, the crab does not look at its way for 4 seconds, or an obstacle that is
  // still close could send it to and fro.
  if (BackBlock <= KeepsItsWayFor || !IsWayBlocked()) return;
  Backward = !Backward;
  BackBlock = 0;
  Order(Idle, "CRAB_Fin");
}

// The crab looks down from above its shell: along its way, and a little toward its prey.
bool Crab_AI::IsWayBlocked() const {
  constexpr float height = 1.4f, length = 3.5f, down = 0.45f, aside = 0.6f;
  float angle = Heading() + (Backward ? aside : -aside), sign = Backward ? 1 : -1;
  // The ray falls by about 0.41 of its length, or 1.44 over 3.5, so from 1.4 up it ends just below
  // the crab's own origin.
  Vec3 way{sign * V_math::RADsin(angle), -down, sign * V_math::RADcos(angle)};
  return Physics::RayHits({Owner().Position() + Up * height, way.Normalized()}, length, Physics::RayLayers,
                          Owner());
}
