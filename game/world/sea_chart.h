#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/world/sea_grid.h"

// What `make_charts` has written of a sea.
struct SeaChart {
  List<int> grid;           // by cell: 0 is water, 1 coast, 2 mountains or a strait
  Vec2 shipStart;           // on the map
  List<FixedPlace> places;  // at its spots for scripts
  List<List<Vec3>> coasts;  // in cells: x is the column, z the row
  Rect edges;

  // A GameError when a file is missing, cut off or damaged.
  static SeaChart Read(int sea);
};
