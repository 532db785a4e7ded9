#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"

// A harbour or a fort, as the chart of its sea in content/source/charts has it.
struct SeaPlace {
  std::string name;  // by which scripts know it, the key of its name, and the file of its place at sea
  int sea = 0;
  Vec2 place;         // on the map: x and z
  float heading = 0;  // where its quay looks: 0 is north, 90 east
  bool isFort = false;
  int faction = -1;    // -2 is the academy's, -1 nobody's
  int icon = 0;        // of its marker
  int saveIndex = -1;  // of a harbour's warehouse: saves know it by this

  // Of all seas.
  static List<SeaPlace> All();
};

// The table of them, which `make_charts` writes.
constexpr const char* SeaPlacesTable = "SeaPlaces";
