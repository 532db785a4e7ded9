#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Object;

// A cell of the current sea's chart, and what stands there at sea.
struct SeaCell {
  int grid = 0;              // 0 is water, 1 coast, 2 land without tiles, or a strait
  bool waterIndex = false;   // open sea, where a storm may raise the water
  std::string prefLocation;  // the file of the place that stands here, or
  int prefIndex = 0;         // the kind of its piece of coast: 33, 44, 52, 63, 73 or 95, with
  float prefScale = 0;
  float prefOffsetX = 0, prefOffsetY = 0;  // x and z in the world, as long as its origin has not moved
  bool prefCollider = false;
  bool prefQ_UP = false, prefQ_LEFT = false, prefQ_DOWN = false,
       prefQ_RGHT = false;  // the edges that it keeps
  int prefRotate = 0;       // degrees, of either
  Ref<Object> prefGO;       // while it is near the ship
};

// A cell reaches from its own line to the next one. Row 0 is the southernmost.
struct GridPlace {
  int column = 0, row = 0;

  bool operator==(const GridPlace&) const = default;
  GridPlace operator+(GridPlace o) const { return {column + o.column, row + o.row}; }
  GridPlace operator-(GridPlace o) const { return {column - o.column, row - o.row}; }
  GridPlace operator*(int f) const { return {column * f, row * f}; }
  float Length() const { return Vec2{static_cast<float>(column), static_cast<float>(row)}.Length(); }
};

// What has to stand at sea in that cell, whatever chance would put there.
struct FixedPlace {
  GridPlace cell;
  std::string location;  // its file

  bool operator==(const FixedPlace&) const = default;
};

// The current sea in cells: MapLoader fills them, the routes and the streaming around the ship read them.
class SeaGrid {
 public:
  static constexpr int Columns = 140, Rows = 70;
  // Through the ice of the northern sea. Nothing stands in them, though their `grid` is 2.
  static constexpr GridPlace Straits[] = {{23, 24}, {47, 29}, {70, 29}, {98, 48}, {121, 21}};

  static bool Has(GridPlace place) {
    return place.column >= 0 && place.column < Columns && place.row >= 0 && place.row < Rows;
  }
  // An error beyond the edge.
  static SeaCell& At(GridPlace place);
  // Where a ship can sail: through the straits too, and never beyond the edge.
  static bool IsWater(GridPlace place);
  // Of a place on the map; the nearest one for what lies beyond the edge.
  static GridPlace Of(const Vec3& onMap);
  // On the map.
  static Vec3 MiddleOf(GridPlace place);
  // The nearest place inside the chart's frame.
  static Vec3 InFrame(const Vec3& onMap);
  // From a place on the map away from the land within that reach, the farther the more of it there is. None
  // in the middle of a strait. The chart's frame is a shore, too: no ship sails over it.
  static Vec3 WayOffShore(const Vec3& onMap, float reach);
};
