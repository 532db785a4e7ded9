#pragma once

#include "game/ships/crew_count.h"

// The window in which men are hired and sent to their stations will live here.
class Team_managment_new : public CrewCount {
 public:
  // The half of the window that is asked for.
  static inline bool SetTabern = false, SetShipOnly = false;
};
