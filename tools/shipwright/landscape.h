#pragma once

#include <functional>
#include <vector>

#include "tools/shipwright/draft.h"

class Chance;
class Land;
class Tag;
enum class Grain;

// The models of a piece of land: its ground, and woods that only say where a plant stands and how large it
// is. What grows there, and in what colours, is told by the materials `land` and `woods` of each sea.
class Landscape {
 public:
  explicit Landscape(const Land& land) : land(land) {}

  void Build(Draft& model, Grain grain) const;
  // Of the shore on one side of a tile.
  void BuildShore(Draft& model) const;
  // What its Ground has to know.
  void WriteGround(Tag ground) const;

 private:
  using Knots = std::function<Part::Knot(int column, int row)>;

  static void Weave(Part& part, int columns, int rows, const Knots& knotAt);
  Part::Knot KnotAt(Vec2 place, float height) const;
  // How high it is there for somebody at sea.
  float SeenAt(Vec2 place) const;
  bool HasTurf(Vec2 place) const;
  void BuildIsland(Part& ground, Grain grain) const;
  void BuildTile(Part& ground) const;
  void BuildFarTile(Part& ground) const;
  void PlantWoods(Part& woods, Grain grain) const;
  void Roughen(Part& ground, Part& woods, Grain grain) const;
  void StrewRocks(Part& ground, Grain grain) const;
  // How high an island's corner stands in that grain, and the ground between them.
  float CornerAt(Vec2 place, Grain grain) const;
  float GroundAt(Vec2 place, Grain grain) const;
  float BetweenLines(Vec2 place, Grain grain) const;
  Vec3 FootAt(Vec2 place, Grain grain) const;
  float LowestAround(Vec2 place, float wide, Grain grain) const;

  const Land& land;
};
