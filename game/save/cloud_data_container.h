#pragma once

#include "engine/base/date.h"
#include "game/save/save_data_events.h"
#include "game/save/save_data_profile.h"

// The game as the cloud keeps it: the progress, and of the settings what is not the device's own business.
struct CloudDataContainer : SaveDataBase<CloudDataContainer> {
  float difficulty = 1;
  SaveDataProfile profile;
  SaveDataEvents events;
  List<int> mapsIDs;        // the seas that have a file, ascending
  List<std::string> maps;   // these files, in Base64
  List<std::string> lands;  // the land saves, by number; empty for an island where he has not been
  TimeSpan timeInGame;

  static void Fields(FieldList& f);
};
