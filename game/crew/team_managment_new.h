#pragma once

#include "game/ships/crew_count.h"

// What others ask of the crew's window, ConfigTeamMobile, and of the men in it.
class Team_managment_new : public CrewCount {
 public:
  // The page to which it shall turn: that of the men ashore, or that of the ship.
  static inline bool SetTabern = false, SetShipOnly = false;
};
