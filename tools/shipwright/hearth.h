#pragma once

#include "tools/shipwright/draft.h"

// What keeps a town warm, and its tea.

// An arch on a wall that looks ahead, with embers and flames behind a grate. It stands on the middle of its
// sill.
Part FireHole(Color frame);
// Nearly as wide as a unit, with its spout to the right.
Part CopperKettle();
constexpr Vec3 KettleSpout{0.8f, 0.59f, 0};
