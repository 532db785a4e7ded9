#pragma once

#include <map>
#include <string>

#include "game/save/map_state_file.h"
#include "game/save/save_data_events.h"
#include "game/save/save_data_profile.h"
#include "game/save/save_data_settings.h"

// A game from the cloud or from the files of an earlier version, read to its end, that is to take the place
// of the one on this device.
struct IncomingGame {
  SaveDataSettings settings;
  SaveDataProfile profile;
  SaveDataEvents events;
  std::map<int, MapStateFile> maps;  // by number; the other seas stay as they are
  // Land saves by number. Its captain has been on no other island.
  std::map<int, std::string> lands;
  bool isFromOldFiles = false;
};
