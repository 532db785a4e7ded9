// The mark that says whether the present town has a task for the captain.

#include <algorithm>

#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"

int ConfigPanel::CountAvailableQwests() const {
  int count = 0;
  if (Events::Town_Event && !Now::Tournament())
    count = static_cast<int>(std::ranges::count(TownTasks::Tasks(), TownTask::Offered, &TownTask::state));
  AvailableQwestsCounter->SetActive(count > 0 && Events::InTown);
  return count;
}
