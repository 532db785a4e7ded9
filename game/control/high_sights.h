#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"

// The tops of what stands high by itself, and near enough to leave the picture: giants of stone, lighthouses,
// a ship on a hill. Houses and trees are part of their land.
List<Vec3> TopsOfHighSights(const Vec3& around);
