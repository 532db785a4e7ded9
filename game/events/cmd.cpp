#include "game/events/cmd.h"

void WaterMultiPhase::ClearTasks() {
  stepNumber = 0;
  statistics.clear();
  nextQuest.clear();
}

void WaterMultiPhase::FillEmptyStatistics() {
  using enum WaterFightCondiotonType;
  statistics = {{ShipsDestroid, 0}, {ShotsMade, 0}, {WaitForSec, 0}};
}
