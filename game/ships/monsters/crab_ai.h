#pragma once

#include "game/ships/monsters/monster.h"

class Animation;

// The giant crab circles in on the nearest ship, sideways, and smashes it with its claw. It makes up its mind
// whenever a clip has ended. As it walks along its z, its face is at +x.
class Crab_AI : public Monster {
 public:
  enum Command { Idle, Walking, Attacking };

  Ref<Animation> MyAnim;
  Ref<Object> SplashHit;

  int cmd = Idle;
  float TimeToHit = 0;    // seconds until the claw is down
  bool Backward = false;  // the crab walks along +z
  float BackBlock = 4;    // seconds that it has walked since it last turned back

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Decide();
  void Order(Command command, const char* clip);
  void LowerClaw();
  void FacePrey() const;
  void Walk();
  bool IsWayBlocked() const;
};
