#pragma once

#include "engine/base/math.h"

class ValueType;

// Distances from the four edges of a rectangle.
struct UiEdges {
  float left = 0, bottom = 0, right = 0, top = 0;

  bool operator==(const UiEdges&) const = default;
};

// How content writes places in words. Of a UiPlace: "right bottom" hangs it in that corner, "fill" over the
// whole parent, "top wide" along an edge; what is not said is the middle. The rest of the place follows in
// its own fields.
const ValueType& PlaceInWords();
// Of a UiPlace: the distances from the parent's edges, along axes on which it is stretched.
const ValueType& PlaceAsMargins();
// Of a Vec2 that holds shares: "left top" is 0, 1.
const ValueType& CornerInWords();
// Of UiEdges: "8" for all four, or left, bottom, right and top.
const ValueType& EdgesInNumbers();
