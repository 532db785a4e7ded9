#pragma once

#include "game/save/saves_manager.h"

// Whether lanterns and lighthouses burn: from dusk until sunrise.
inline bool AreLampsLit() { return !SavesManager::Profile()->map.IsTimeInRange(6, 19); }
