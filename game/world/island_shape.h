#pragma once

#include <string>
#include <vector>

#include "engine/base/list.h"
#include "engine/picture/mesh.h"

class Relief;

// An island to be explored as a ship sees it: its land and woods in squares, each from nearby and from afar.
// It is reckoned on a thread of its own.
struct IslandShape {
  struct Square {
    Vec2 middle;
    // Their first part is the ground, their second one what grows there. They lack materials, for only the
    // main thread may ask for those.
    Mesh near, far;
    List<int> heights;  // as a Ground counts them
  };

  explicit IslandShape(const Relief& relief);

  static constexpr float Side = 11.2f;  // of a square
  std::vector<Square> squares;          // but those where all is deep water
};
