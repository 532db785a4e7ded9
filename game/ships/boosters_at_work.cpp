/*
 * Multiplies gold and damage while their boosters are in effect, and ends the compass once its
 * loot is in. Changed is raised only after a flag has been cleared.
 */
#include "game/ships/boosters_at_work.h"

#include <utility>

#include "engine/base/math.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"

static int Times(int number, float factor) {
  // Zero and negative numbers pass through as they are.
  return number > 0 ? RoundEven(static_cast<float>(number) * factor) : number;
}

int BoostersAtWork::ApplyBlackMarkToDamage(int damage) {
  return BlackMarkInEffect ? Times(damage, BlackMarkDamageMultiplier) : damage;
}

int BoostersAtWork::ApplyCompassToBattleGold(int gold) {
  return CompassInEffect ? Times(gold, CompassGoldMultiplier) : gold;
}

void BoostersAtWork::OnBattleLootCollected() {
  if (!CompassInEffect || Now::Fight()) return;
  CompassInEffect = false;
  Changed.Raise();
}

float BoostersAtWork::BeginAutoFight() {
  // Reads and clears the armed flag in one step, so a second call gives 1 until it is armed again.
  if (!std::exchange(SavesManager::Profile()->boosters.compassArmed, false)) return 1;
  Changed.Raise();
  return CompassGoldMultiplier;
}
