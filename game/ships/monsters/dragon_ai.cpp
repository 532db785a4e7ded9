/*
 * Steers the dragon by three countdowns, for breath, blow and pause, of which at most one runs at
 * a time. Act goes through them in a fixed order to pick what this frame does, and each attack
 * ends in Pause, which clears them and sets the next wait. Breathe and TurnHead use the prey
 * without a check, so OnFrame must first break off a breath that has lost its prey.
 */
#include "game/ships/monsters/dragon_ai.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/picture/light.h"
#include "engine/picture/particles.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "engine/sound/source.h"
#include "game/core/v_math.h"
#include "game/ships/shaking.h"
#include "game/ships/ship_state.h"
#include "game/ships/telegraph.h"

static const ComponentClass<Dragon_AI, Monster> registered("Dragon_AI");

namespace {

// Indexed by Command, so both must keep the same order.
constexpr const char* Clips[] = {"Idle", "Move", "AttackFire", "MoveLeft", "MoveRight", "AttackHand"};

constexpr float Depth = -0.39f, Speed = 0.8f;
constexpr float Sight = 200, Reach = 8;  // squared
// The pause runs down three times as fast as the clock, so it lasts half a second.
constexpr float AttackSeconds = 4.5f, PauseSeconds = 1.5f, PausePace = 3;
// With so many seconds of an attack left.
constexpr float HandFalls = 3.1f, FireBegins = 3.98f, FireEnds = 1;

Vec3 RiggingOf(const Ref<Ship>& ship) { return StateOf(ship)->Owner().Position() + Up * 0.2f; }

}  // namespace

void Dragon_AI::Fields(FieldList& f) {
  Monster::Fields(f);
  f.Content("MyAnim", &Dragon_AI::MyAnim);
  f.Content("FireAttack", &Dragon_AI::FireAttack);
  f.Content("PFXfire", &Dragon_AI::PFXfire);
  f.Content("FireLight", &Dragon_AI::FireLight);
  f.Content("SplashHit", &Dragon_AI::SplashHit);
  f.Content("Gaze", &Dragon_AI::Gaze);
  f.Game("cmd", &Dragon_AI::cmd);
  f.Game("WaitForAttack", &Dragon_AI::WaitForAttack);
  f.Game("WaitForAttackHand", &Dragon_AI::WaitForAttackHand);
  f.Game("WaitForIdle", &Dragon_AI::WaitForIdle);
  f.Game("attackedByHand", &Dragon_AI::attackedByHand);
  f.Game("switchattack", &Dragon_AI::switchattack);
}

void Dragon_AI::OnFirstRun() {
  ShowFire(false);
  MyAnim->Play(Clips[Idle]);
  TakeHost(Depth);
}

void Dragon_AI::OnFrame() {
  // Asked before the search, which skips sunken ships and may bring up another: the breath ends
  // instead of swinging over to that one.
  bool hasPreySunk = NearestEnemyShip && StateOf(NearestEnemyShip)->DEFEATED;
  FindNearesShip(Sight);
  if (Dies()) return Die();
  if (WaitForAttack > 0 && (hasPreySunk || !NearestEnemyShip)) {
    PutOutFire();
    Pause();
  }
  Act();
  TurnHead();
}

// A hand that is raised comes down, with or without prey: its zone is shown already.
void Dragon_AI::Act() {
  if (WaitForIdle > 0)
    WaitForIdle -= PausePace * Time::Frame();
  else if (WaitForAttackHand > 0)
    Strike();
  else if (!NearestEnemyShip)
    Order(Idle);
  else if (WaitForAttack > 0)
    Breathe();
  else if (NearestEnemyShip_dst > Reach)
    Approach();
  else
    BeginAttack();
}

void Dragon_AI::Approach() {
  TurnToPrey(7, 0.1f);
  float bend = V_math::AngularInterpol_RAD_noTimeFactor(Heading(), BearingOfPrey(), 0.5f);
  Order(bend < 0 ? MoveLeft : bend > 0 ? MoveRight : Move);
  Shaking::ShakeRegular(3);
  Owner().SetPosition(Owner().Position() + Owner().ForwardAxis() * (Speed * Time::Frame()));
}

void Dragon_AI::BeginAttack() {
  // Yields the old value, so from false the first attack is the breath and the next one the hand.
  if (std::exchange(switchattack, !switchattack)) {
    Attack->SetVisible(true);
    WaitForAttackHand = AttackSeconds;
    return Order(AttackHand);
  }
  StateOf(NearestEnemyShip)->FireOnShip = true;
  WaitForAttack = AttackSeconds;
  FireAttack->Play();
  Order(AttackFire);
}

void Dragon_AI::Strike() {
  // The hand falls 1.4 seconds into the attack, as 4.5 - 3.1 is 1.4. attackedByHand keeps it to
  // one blow until Pause resets it.
  if (WaitForAttackHand < HandFalls && !std::exchange(attackedByHand, true)) Smash(SplashHit->Position());
  if (NearestEnemyShip) TurnToPrey(6, 0.2f);
  WaitForAttackHand -= Time::Frame();
  if (WaitForAttackHand <= 0) Pause();
}

void Dragon_AI::Breathe() {
  TurnToPrey(6, 0.2f);
  ShowFire(FireEnds < WaitForAttack && WaitForAttack < FireBegins);
  // Half a sine wave over the 2.98 seconds of fire, as 2.98 * 1.055 is about pi: the range swells
  // from 0 to 3 in the middle and shrinks again. Before and after, the sine is negative and is cut
  // off.
  FireLight->range = std::max(3 * V_math::RADsin((WaitForAttack - FireEnds) * 1.055f), 0.0f);
  AimBreath();
  WaitForAttack -= Time::Frame();
  if (WaitForAttack <= 0) Pause();
}

// The flames live as long as ever, and fly as fast as they must to get there.
void Dragon_AI::AimBreath() {
  constexpr float farthest = 5;
  for (const Ref<ParticleSystem>& flames : PFXfire) {
    // For a way of 3 and a life of 1.5 the speed lies between 2.2 and 2.7.
    float way = std::min((RiggingOf(NearestEnemyShip) - flames->Owner().Position()).Length(), farthest);
    flames->speed = Vec2{1.1f, 1.35f} * (way / flames->life.y);
  }
}

// To its prey while it breathes, as far aside as a neck allows; else back to where the clip has it.
void Dragon_AI::TurnHead() {
  constexpr float pace = 6;
  Quat wanted;
  if (WaitForAttack > FireEnds) {
    Vec3 way = Owner().ToLocal(RiggingOf(NearestEnemyShip)) - Owner().ToLocal(Gaze->Position());
    // Keeps the head within about 63 degrees of straight ahead, even for prey behind: x 4 and z -3
    // become 4 and 2.
    way.z = std::max(way.z, std::abs(way.x) * 0.5f);
    // Leads from the dragon's space to the world and on into that of Gaze's parent, as a local
    // rotation needs.
    wanted = Gaze->Parent()->Rotation().Inverse() * Owner().Rotation() * Quat::LookRotation(way);
  }
  Gaze->SetLocalRotation(Blend(Gaze->LocalRotation(), wanted, Clamp01(pace * Time::Frame())));
}

void Dragon_AI::ShowFire(bool burns) {
  for (const Ref<ParticleSystem>& flames : PFXfire) flames->emits = burns;
  FireLight->Owner().SetActive(burns);
}

void Dragon_AI::PutOutFire() {
  ShowFire(false);
  FireAttack->Stop();
}

void Dragon_AI::Pause() {
  WaitForAttack = WaitForAttackHand = 0;
  attackedByHand = false;
  WaitForIdle = PauseSeconds;
  Order(Idle);
}

void Dragon_AI::Die() {
  PutOutFire();
  MyAnim->Play("Death");
  SetEnabled(false);
}

void Dragon_AI::Order(Command command) {
  // Orders may come in every frame; without the test the clip would be started afresh each time.
  if (std::exchange(cmd, command) != command) MyAnim->Play(Clips[command]);
}
