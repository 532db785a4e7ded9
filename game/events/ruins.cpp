#include "game/events/ruins.h"

#include "game/events/new_event.h"

int Ruins::DaysLeft(const CMD& fort) { return fort.type == CommandTypes::Fort ? fort.Counted() : 0; }

void Ruins::Leave(NewEvent& fort) {
  constexpr int untilRebuilt = 5;
  fort.SCR[0].param_int_save = untilRebuilt;
}

void Ruins::CountDay(NewEvent& fort) {
  if (fort.SCR.empty()) return;
  if (int days = DaysLeft(fort.SCR[0])) fort.SCR[0].param_int_save = days - 1;
}
