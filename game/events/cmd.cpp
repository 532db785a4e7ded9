/*
 * Resets the progress of a sea battle in waves, leaving its tasks as they are, and switches a
 * step's marker.
 */
#include "game/events/cmd.h"

#include "engine/scene/object.h"

void WaterMultiPhase::ClearTasks() {
  stepNumber = 0;
  waited = 0;
  statistics.clear();
  nextQuest.clear();
}

void WaterMultiPhase::FillEmptyStatistics() {
  using enum WaterFightCondiotonType;
  statistics = {{ShipsDestroid, 0}, {ShotsMade, 0}, {WaitForSec, 0}};
}

void CMD::ShowMarker(bool on) const {
  if (visualComponent) visualComponent->SetActive(on);
}
