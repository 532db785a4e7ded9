#pragma once

#include <optional>
#include <string>

#include "engine/base/list.h"

class FieldList;

// How far the event scripts have come. The scripts themselves are content: they are matched by their id and
// their steps by position, so a script that is added later begins at its beginning.

struct SaveDataCommand {
  int intP = 0, journP = 0;  // a step's counters; -1 where it keeps none
  std::optional<List<bool>> boolP;

  static void Fields(FieldList& f);
};

struct SaveDataEvent {
  std::string id;
  bool enabled = false;
  int EXE = 0;                     // the current step
  int toBlock = 0, toUnblock = 0;  // in days
  bool newQwest = false;
  bool showOnMap = true;
  std::optional<List<SaveDataCommand>> commands;

  static void Fields(FieldList& f);
};

struct SaveDataEvents {
  List<SaveDataEvent> events;

  static void Fields(FieldList& f);
};
