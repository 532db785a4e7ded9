#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"

struct SeaSource;

// Lines are closed, have the land to their left, and are in cells: x is the column, y the row.
using Outline = List<Vec2>;

// The sides of the cells between land and water, which a ship has to clear; closed at the edge of the sea.
List<Outline> OutlinesOf(const SeaSource& sea);

// The coasts as a cartographer draws them: natural lines that never leave the cells' sides by half a cell.
// They go on a few cells beyond the edge. Islands of models/lands.txt are left out.
List<Outline> DrawnCoasts(const SeaSource& sea);
