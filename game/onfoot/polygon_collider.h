#pragma once

#include <array>
#include <vector>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The outline of a ship's deck, and where one can step over to another ship. Two decks that lie side by side
// get one wall around both, which keeps the fighters aboard.
class PolygonCollider : public Component {
 public:
  List<Vec3> points;  // around the deck, in the ship's space; heights don't count
  float wallHeight = 0.2f;
  Rect boardingArea;  // the gangway, by x and z

  // Both outlines in this one's space, joined by the gangway.
  std::vector<Vec3> FindPolygonUnion(const std::vector<Vec3>& otherPoints) const;
  std::array<Vec3, 4> GetBoardingAreaAsPolygon() const;
  // That of the lower of the two ships.
  std::array<Vec3, 4> GetSmallestBoardingAreaAsPolygon(const PolygonCollider& another) const;
  std::vector<Vec3> GetPolygonTransformed(const PolygonCollider& newPivot) const;

  void BuildWallCollider(const std::vector<Vec3>& refPoints);
  void Clean();

  static void Fields(FieldList& f);
};
