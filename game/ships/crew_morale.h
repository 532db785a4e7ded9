#pragma once

#include "engine/scene/signal.h"

// The spirits of the player's crew, from 5 up; 100 is a happy crew. The helm shows them, and inherits this.
struct CrewMorale {
  static inline Signal<> MoraleChanged;

  static float CurrentMorale();
  static void SetCurrentMorale(float morale);
  // By the one of the three that fits the difficulty.
  static void ChangeMorale(int valEasy, int valNorm, int valHard);
};
