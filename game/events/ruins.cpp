/*
 * Keeps a fort's ruins in the first step of its script: the bits of its towers and the days until
 * they stand again. Leave sets both and CountDay runs the days down; at 0 Towers answers none,
 * though the bits are still stored.
 */
#include "game/events/ruins.h"

#include "game/events/new_event.h"

int Ruins::Towers(const CMD& fort) {
  bool isHit = fort.type == CommandTypes::Fort && fort.Counted() > 0;
  return isHit && fort.param_journ_save ? fort.param_journ_save->Get() : 0;
}

// A fort that has lost only some towers gives 0 here, even while those lie in ruins.
int Ruins::DaysLeft(const CMD& fort) { return Towers(fort) == AllTowers ? fort.Counted() : 0; }

void Ruins::Leave(NewEvent& fort, int towers) {
  constexpr int untilRebuilt = 5;
  CMD& step = fort.SCR[0];
  // The same ruins as before keep their count, so the five days begin anew only when the set of
  // towers changes.
  if (towers == Towers(step)) return;
  step.param_int_save = untilRebuilt;
  step.param_journ_save = towers;
}

void Ruins::CountDay(NewEvent& fort) {
  if (fort.SCR.empty() || fort.SCR[0].type != CommandTypes::Fort) return;
  if (int days = fort.SCR[0].Counted()) fort.SCR[0].param_int_save = days - 1;
}
