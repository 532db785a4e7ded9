#pragma once

#include "engine/base/list.h"

struct NewEvent;

// Makes fresh scripts ready to run: those that lead to a place get its marker on the map.
class New_Event_Loader {
 public:
  static void ProcessEvents();
  // Until there are scripts: the harbours and forts of the charts, each a script of one step.
  static List<NewEvent> FirstPlaces();
};
