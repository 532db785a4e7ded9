#pragma once

#include <vector>

#include "engine/base/math.h"

class Object;

// The ground of an island as whoever stands there sees it.
class SeenGround {
 public:
  explicit SeenGround(const Object& isle);

  // In the world; far below it where there is none.
  float HeightAt(const Vec3& place) const;

 private:
  static constexpr float cell = 0.1f;
  struct Triangle {
    Vec3 a, b, c;
  };

  size_t CellOf(float x, float z) const;

  float half = 0;  // of the square that it covers
  Vec3 middle;
  std::vector<std::vector<Triangle>> cells;
};

// What of a thing was made to stand on the ground, and ends in the air above it: how far at most, in the
// world.
struct Gap {
  float height = 0;
  Vec3 place;  // from the middle of the thing
};
Gap WidestGapBelow(const Object& thing, const SeenGround& ground);

// How deep the ground swallows somebody who walks or stands there.
float DeepestPersonOn(const Object& thing, const SeenGround& ground);
