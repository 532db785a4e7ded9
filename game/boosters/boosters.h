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
  // So far it costs nothing.
  static void ToggleSpeedUp() { V_Core::SetSlowMo(V_Core::UserSlowMo > 1 ? 1 : 2); }
};
