#pragma once

#include <algorithm>

#include "engine/base/math.h"

// Where a place of the world lies on the chart. One of the world is its place on the map times SCALE_COORD,
// less OFFSET.
struct MapScale {
  static constexpr float SCALE_COORD = 320;
  static inline Vec3 OFFSET;

  static Vec3 ToMap(const Vec3& world) { return (world + OFFSET) / SCALE_COORD; }
  static Vec3 ToWorld(const Vec3& onMap) { return onMap * SCALE_COORD - OFFSET; }
  // The column and the row of the grid for a place on the map, and where their lines are on it.
  static int WrldToGridX(float x) { return std::clamp(Truncate((x + 2.21f) / 0.0318f), 0, 139); }
  static int WrldToGridY(float z) { return std::clamp(Truncate((z + 1.07f) / 0.031f), 0, 69); }
  static float GridToWrldX(float c) { return c * 0.0318f - 2.21f; }
  static float GridToWrldY(float r) { return r * 0.031f - 1.07f; }
};
