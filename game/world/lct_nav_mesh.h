#pragma once

#include <optional>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/world/sea_grid.h"

// A point in cells: x goes by columns, z by rows.
struct PPoint {
  Vec3 p;

  static PPoint MiddleOf(GridPlace place) {
    return {{static_cast<float>(place.column) + 0.5f, 0, static_cast<float>(place.row) + 0.5f}};
  }
};

// Straight from point to point, from the start to the target. Empty when no way leads there.
struct LctPath {
  List<PPoint> path;

  int Length() const { return path.Count(); }
  const Vec3& operator[](int i) const { return path[i].p; }
};

// Where ships can sail on one sea, and the shortest way between two of its cells. A shortest way turns only
// off capes: it is looked for among these. Which others lie in sight of one is found when a way first gets
// there.
class LctNavMesh {
 public:
  static constexpr float Clearance = 0.49f;  // from all land, in cells: a ship fits through a canal of one

  // The edges of the sea, in cells. First this, then the coasts.
  void createDomain(const Rect& domain) { edges = domain; }
  // Each contour goes once around an island. Land is every cell whose middle lies within one.
  void CreateMesh(const List<List<Vec3>>& contours);

  LctPath GetPath(GridPlace start, GridPlace target) const;

 private:
  // The water off a corner of the land.
  struct Cape {
    GridPlace place;
    List<GridPlace> corners;                   // towards the land
    mutable std::optional<List<int>> inSight;  // other capes, once somebody has looked
  };

  void FindCapes();
  List<int> FindTurns(GridPlace start, GridPlace target) const;
  bool IsLand(GridPlace place) const {
    return SeaGrid::Has(place) && land[place.row * SeaGrid::Columns + place.column];
  }
  bool IsWater(GridPlace place) const;
  bool Sees(GridPlace from, GridPlace to) const;
  const List<int>& InSightOf(int cape) const;
  static bool Touches(const Cape& cape, GridPlace from);

  Rect edges;
  List<bool> land = List<bool>(SeaGrid::Columns * SeaGrid::Rows);  // by rows
  List<Cape> capes;
};
