#pragma once

#include <string>

#include "engine/base/math.h"
#include "game/core/singleton.h"

class Colossus;

// Keeps ships away from the edge of the map. Whoever sails out there brings on rain, and then the colossus,
// which comes up under one ship after another until he has turned back.
class ColossusAttack : public SingletonBehaviour<ColossusAttack> {
 public:
  static inline int AttackCount = 0;  // strikes that are still to come; above 0 it counts as a fight
  static inline float collosus_attack_timer = 0;  // seconds until the next

  float Collosus_Seconds_min = 0, Collosus_Seconds_max = 0;  // between two strikes
  std::string templateID;
  Ref<Colossus> colosus;  // waits below this object, switched off

  // The creature is not kept during a landing.
  void Preload();
  void Unload();

  // At any ship of the scene. Should the lot fall on none that sails, nothing happens.
  void StartAtack();
  // A strike that another player's game has begun.
  void PutCollosus(Vec3 coord);
  void OnAttackFinish();

  // From 0 to 1: how much the creature is about to fill the view of somebody who is there.
  static float LoomsOver(const Vec3& place);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void Pause(float longerBy = 0) const;
  // If the creature cannot come now, it pauses.
  bool PutsOff() const;
  void CallOff() const;
};
