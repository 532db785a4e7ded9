#pragma once

#include <string>

#include "game/events/cmd.h"

// A quest, a legend, a town or a fight on offer: a script of steps, and how far it has come.
struct NewEvent {
  std::string ID;
  std::string NAME;  // the key of its title
  bool IS_LEGEND = false, HAVE_QWEST = false;
  List<CMD> SCR;

  int SaveIndex = -1;  // of a town's warehouse: saves know it by this

  int_z ENABLE;  // it runs while this is 1
  int_z EXE;     // the current step
  int debug_EXE = 0;
  int_z DaysTo_Block, DaysTo_Unblock;  // until it switches itself off, or on; 0 is never
  bool NewQwestInJournal = false, ShowOnMap = true;
  bool Answer_FORVARD = false, Answer_BACK = false;  // the waiting step may go on; its offer is declined

  // With counters of its own: a plain copy would share them.
  NewEvent Copy() const;
};
