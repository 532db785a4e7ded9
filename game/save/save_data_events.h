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
  std::optional<List<int>> choiceP;  // what its conditions have counted

  static void Fields(FieldList& f);
};

struct SaveDataEvent {
  std::string id;
  bool enabled = false;
  int EXE = 0;                     // the current step
  int toBlock = 0, toUnblock = 0;  // in days
  bool newQwest = false;
  bool showOnMap = true;
  int notedAs = 0;  // its place among the tasks of the journal
  std::optional<List<SaveDataCommand>> commands;

  static void Fields(FieldList& f);
};

// A chest or a barrel on the water.
struct FloatingGoods {
  int goods = 0, count = 0;  // as in a table of loot
  float x = 0, z = 0;        // on the map

  static void Fields(FieldList& f);
};

struct SaveDataEvents {
  List<SaveDataEvent> events;
  List<FloatingGoods> floatingLoot;  // around the ship

  static void Fields(FieldList& f);
};
