#pragma once

#include "game/save/save_data_events.h"
#include "game/save/save_data_profile.h"

// The two halves of one save. Those of two saves don't fit each other.
struct SavedGame {
  SaveDataProfile profile;
  SaveDataEvents events;
};
