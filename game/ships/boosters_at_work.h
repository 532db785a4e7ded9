#pragma once

#include "engine/scene/signal.h"

class ShipState;

// What the boosters of the player do for gold, damage and a sinking ship.
struct BoostersAtWork {
  static inline Signal<> Changed;

  static int ApplyBlackMarkToDamage(int damage);
  static int ApplyCompassToBattleGold(int gold);
  static void OnBattleLootCollected();
  // By how much the gold of a fight that the crew fights alone is multiplied. It uses up an armed compass.
  static float BeginAutoFight();
  // True when the player's ship, about to sink, is kept afloat: with a repair kit aboard he is asked whether
  // to use it, once in a battle (game/boosters/boosters.cpp).
  static bool TryHoldForSecondChance(ShipState& ship);

 protected:
  static constexpr float CompassGoldMultiplier = 1.3f, BlackMarkDamageMultiplier = 1.2f;
  static inline bool CompassInEffect = false, BlackMarkInEffect = false;
};
