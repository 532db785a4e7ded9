#pragma once

// Counts the crew aboard the player's ship.
struct CrewCount {
  static inline int cnt_summ = 0;  // with the wounded, as last counted

  // Brings `cnt_summ` up to date, and gives it.
  static int Recount();
  // None when more men are aboard than the ship has room for.
  static int FreeBerths();
  static int Wounded();
  static int Able() { return Recount() - Wounded(); }
  // Those of the able whom a fight has left on their feet so far.
  static int Standing(int able);
  // Wounded, or not there at all.
  static int MissingMen() { return Wounded() + FreeBerths(); }
  // Men have come or gone: counts them, and computes what they make of the ship.
  static void Refresh();
};
