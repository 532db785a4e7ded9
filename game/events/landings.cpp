// What scripts, and those who write them, know of a landing and its place.

#include "game/events/landings.h"

#include "game/events/new_event.h"

using enum CommandTypes;

bool Landings::IsLanding(const CMD& step) {
  return step.type == TreasureLandGameplay || step.type == GoQuestLanding || step.type == GoLandingArena;
}

int Landings::PlaceOf(const NewEvent& script, int step) {
  while (--step >= 0 && script.SCR[step].type != IfVisitLocationInOpenWorld) {
  }
  return step;
}

int Landings::DaysOfRest(const CMD& place) {
  return place.type == IfVisitLocationInOpenWorld ? place.Counted() : 0;
}

void Landings::CountDay(NewEvent& script) {
  if (script.ENABLE != 1 || script.EXE >= script.SCR.Count()) return;
  CMD& step = script.SCR[script.EXE];
  if (int days = DaysOfRest(step)) step.param_int_save = days - 1;
}
