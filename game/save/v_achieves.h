#pragma once

#include "engine/scene/component.h"
#include "game/save/achievement.h"

// The rules by which achievements are won. Their window, their banner and the reports to the games service
// stand on higher floors, and will hear of it.
class V_Achieves : public Component {
 public:
  static inline Ref<V_Achieves> singletone;

  // How far its counter has to come.
  static int Requirement(Achievement ach);
  static bool IsAchUnlocked(Achievement ach);
  // Saves the game. False when it was won before.
  static bool UnlockAchieve(Achievement ach, bool unlockInClient, bool syncAch);

  void OnCreated() override { singletone = this; }
};
