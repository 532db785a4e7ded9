#pragma once

#include <array>
#include <vector>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The outline of a ship's deck, and where one can step over to another ship. Two decks that lie side by side
// get one wall around both, which keeps the fighters aboard.
//
// Outlines go clockwise, seen from above. Only x and z count.
class PolygonCollider : public Component {
 public:
  List<Vec3> points;        // around the deck, in the ship's space
  float wallHeight = 0.2f;  // above and below
  Rect boardingArea;        // the gangway on the left side, by x and z; its corner is kept at half its place

  // To a ship on the left (1) or on the right (-1).
  std::array<Vec3, 4> GetBoardingAreaAsPolygon(float side = 1) const;
  // That of the ship whose own one is shorter, in this one's space.
  std::array<Vec3, 4> GetSmallestBoardingAreaAsPolygon(const PolygonCollider& another, float side = 1) const;
  std::vector<Vec3> GetPolygonTransformed(const PolygonCollider& newPivot) const;
  // The outline of this deck together with another shape. Empty when it leads nowhere.
  std::vector<Vec3> FindPolygonUnion(const std::vector<Vec3>& otherPoints) const;
  // How far the deck reaches to either side there.
  float HalfBreadthAt(float z) const;

  // Around this deck and another one, open to each other at the gangway.
  void Enclose(const PolygonCollider& another, float side);
  void Clean();

  static void Fields(FieldList& f);

 private:
  struct Piece {
    Vec3 from, to;
  };

  static std::vector<Piece> PiecesOf(const std::vector<Vec3>& outline);
  static std::vector<Piece> BorderOf(const std::vector<std::vector<Vec3>>& shapes);
  void BuildWallCollider(const std::vector<Piece>& pieces, float height);
};
