/*
 * Gives a script counters of its own when it is copied, and hides the markers of its steps.
 */
#include "game/events/new_event.h"

// Assigning the bare number parts the counter from the one it was copied from.
static void Unshare(int_z& counter) { counter = counter.Get(); }

NewEvent NewEvent::Copy() const {
  NewEvent copy = *this;
  for (int_z* counter : {&copy.ENABLE, &copy.EXE, &copy.DaysTo_Block, &copy.DaysTo_Unblock})
    Unshare(*counter);
  for (CMD& step : copy.SCR) {
    if (step.param_int_save) Unshare(*step.param_int_save);
    if (step.param_journ_save) Unshare(*step.param_journ_save);
  }
  return copy;
}

void NewEvent::HideMarkers(int before) const {
  for (int i = 0; i < before; ++i) SCR[i].ShowMarker(false);
}
