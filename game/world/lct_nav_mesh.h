#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/world/sea_grid.h"

// A point in cells: x goes by columns, z by rows. The middle of a cell lies half a cell beyond its numbers.
struct PPoint {
  Vec3 p;
};

// Straight from point to point, from the start to the target. Empty when no way leads there.
struct LctPath {
  List<PPoint> path;

  int Length() const { return path.Count(); }
  const Vec3& operator[](int i) const { return path[i].p; }
};

// Where ships can sail on one sea, and the shortest way between two of its cells. A shortest way turns only
// off capes. So it is looked for among these, and which of them lie in sight of each other is found
// beforehand.
class LctNavMesh {
 public:
  static constexpr float Clearance =
      0.49f;  // from all land, in cells: a canal of one cell lets a ship through

  // The sea's edges. First this, then the coasts.
  void createDomain(const Rect& domain);
  // Each contour goes once around an island. Land is every cell whose middle lies within one.
  void CreateMesh(const List<List<Vec3>>& contours);

  // From the middle of the first point's cell to that of the second.
  LctPath GetPath(float x1, float y1, float x2, float y2) const;

 private:
  // The water off a corner of the land.
  struct Cape {
    GridPlace place;
    List<GridPlace> corners;  // towards the land
    List<int> inSight;        // other capes
  };

  void FindCapes();
  List<int> FindTurns(GridPlace start, GridPlace target) const;
  bool Has(GridPlace place) const;
  bool IsLand(GridPlace place) const { return Has(place) && land[place.row * columns + place.column]; }
  GridPlace CellAt(float x, float y) const;
  PPoint MiddleOf(GridPlace place) const;
  bool Sees(GridPlace from, GridPlace to) const;
  static bool Touches(const Cape& cape, GridPlace from);

  Vec2 origin;
  int columns = 0, rows = 0;
  List<bool> land;  // by rows
  List<Cape> capes;
};
