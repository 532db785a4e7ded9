#pragma once

#include "game/core/weather.h"
#include "game/save/saves_manager.h"

// Whether lanterns and lighthouses burn: from dusk until sunrise, and in rain for two hours more at both
// ends.
inline bool AreLampsLit() {
  int gloom = Weather::RAIN ? 2 : 0;
  return !SavesManager::Profile()->map.IsTimeInRange(6 + gloom, 18 - gloom);
}
