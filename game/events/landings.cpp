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

// The kind of a treasure landing is the counter of its step, so saved games know it.
ExploreLevelName Landings::KindBefore(const NewEvent& script, int step) {
  while (--step >= 0 && !IsLanding(script.SCR[step])) {
  }
  if (step < 0) return Level_Type;
  const CMD& landing = script.SCR[step];
  if (landing.type != TreasureLandGameplay) return ExploreLevelName::ThePirateCamp;
  return static_cast<ExploreLevelName>(landing.param_int_save.value_or(-1).Get());
}

int Landings::DaysOfRest(const CMD& place) {
  return place.type == IfVisitLocationInOpenWorld ? place.Counted() : 0;
}

void Landings::CountDay(NewEvent& script) {
  if (script.ENABLE != 1 || script.EXE >= script.SCR.Count()) return;
  CMD& step = script.SCR[script.EXE];
  if (int days = DaysOfRest(step)) step.param_int_save = days - 1;
}
