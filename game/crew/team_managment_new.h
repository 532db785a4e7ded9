#pragma once

// Counts the crew aboard. The window in which men are hired and sent to their stations will live here.
class Team_managment_new {
 public:
  static inline int cnt_summ = 0;  // with the wounded, as last counted
  // The half of the window that is asked for.
  static inline bool SetTabern = false, SetShipOnly = false;

  // Brings `cnt_summ` up to date, and gives it.
  static int Recount();
  static int FreeBerths();
  // Wounded, or not there at all.
  static int MissingMen();
  // Men have come or gone: counts them, and computes what they make of the ship.
  static void Refresh();
};
