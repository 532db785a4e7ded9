/*
 * Reads and changes the morale kept in the profile, and raises MoraleChanged after each setting.
 * While the player's ship has maximumMorale, reading gives Full and the stored value is left as it
 * was.
 */
#include "game/ships/crew_morale.h"

#include <algorithm>

#include "game/save/saves_manager.h"
#include "game/ships/morale_rules.h"
#include "game/ships/ship_state.h"

static bool IsUnshakable() { return MyShip() && MyShip()->maximumMorale; }

float CrewMorale::CurrentMorale() {
  return IsUnshakable() ? MoraleRules::Full : SavesManager::Profile()->morale;
}

void CrewMorale::SetCurrentMorale(float morale) {
  if (!IsUnshakable()) SavesManager::Profile()->morale = morale;
  MoraleChanged.Raise();
}

void CrewMorale::ChangeMorale(int valEasy, int valNorm, int valHard) {
  float difficulty = SavesManager::Instance->Settings().difficulty;
  int change = difficulty > 1.35f ? valHard : difficulty > 0.65f ? valNorm : valEasy;
  // The lower limit is applied here alone; SetCurrentMorale stores what it is given.
  SetCurrentMorale(std::max(CurrentMorale() + static_cast<float>(change), MoraleRules::Lowest));
}
