#pragma once

#include "game/core/v_core.h"

class Ship;

// The golden compass, the black mark, the repair kit and the speed-up will live here. Until then none of the
// first three is ever in effect.
class Boosters {
 public:
  static int ApplyBlackMarkToDamage(int damage) { return damage; }
  // True when the player's ship, about to sink, is kept afloat.
  static bool TryHoldForSecondChance(Ship&) { return false; }
  // By how much the gold of a fight that the crew fights alone is multiplied.
  static float BeginAutoFight() { return 1; }
  static int ApplyCompassToBattleGold(int gold) { return gold; }
  static void OnBattleLootCollected() {}
  // So far it costs nothing. What stops it, such as a fight or a harbour, does not change the player's mind.
  static inline bool speedUpWanted = false;
  static void ToggleSpeedUp() {
    speedUpWanted = V_Core::UserSlowMo <= 1;
    V_Core::SetSlowMo(speedUpWanted ? 2 : 1);
  }
  static void TryRestoreSpeedUp() {
    if (speedUpWanted) V_Core::SetSlowMo(2);
  }
};
