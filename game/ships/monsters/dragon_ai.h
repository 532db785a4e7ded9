#pragma once

#include "engine/base/list.h"
#include "game/ships/monsters/monster.h"

class Animation;
class Light;
class ParticleSystem;

// The sea dragon swims up to the nearest ship. There it breathes fire on it and strikes with its hand, in
// turns.
class Dragon_AI : public Monster {
 public:
  // Each has a clip of its name.
  enum Command { Idle, Move, AttackFire, MoveLeft, MoveRight, AttackHand };

  Ref<Animation> MyAnim;
  Ref<SoundSource> FireAttack;
  List<Ref<ParticleSystem>> PFXfire;
  Ref<Light> FireLight;
  Ref<Object> SplashHit;
  Ref<Object> Gaze;  // carries head and breath, and is left alone by the clips

  int cmd = Idle;
  // Seconds that are left of the breath, of the blow, and of the pause after either.
  float WaitForAttack = 0, WaitForAttackHand = 0, WaitForIdle = 0;
  bool attackedByHand = false;
  bool switchattack = false;  // the hand comes next

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Act();
  void Approach();
  void BeginAttack();
  void Strike();
  void Breathe();
  void AimBreath();
  void TurnHead();
  void ShowFire(bool burns);
  void PutOutFire();
  void Pause();
  void Die();
  void Order(Command command);
};
