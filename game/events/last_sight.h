#pragma once

#include "engine/scene/signal.h"

class ShipState;

// The end of a beaten enemy. The captain sees her burn and go down, and reads what the victory has cost,
// before anybody speaks to him. Scripts have gone on by then: only their pages wait.
struct LastSight {
  static void Begin(const ShipState& beaten);
  static bool IsOn();
  // When it is over, or at once.
  static void Afterwards(const Action& action);
};
