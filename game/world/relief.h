#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/math.h"

class Land;

// An island that is large enough to be explored on foot: where it is high, where its paths lead, and how
// thick its jungle stands. Its picture from the sea, the ground under the captain's feet and the charts all
// follow from this. Places are x and z from its middle.
class Relief {
 public:
  // Where he steps ashore, and where his ship lies meanwhile.
  struct Landing {
    Vec2 ashore, ship;
  };

  // That of an island by its name in lands.txt. Reckoned once, at the first asking, on whatever thread that
  // is; other threads wait for it.
  static const Relief& Of(const std::string& island);
  // Where its middle lies on the chart, at once.
  static Vec2 OnChart(const std::string& island);

  // Between the corners of its net. A cell's triangles meet on the line from its right near to its left far
  // corner.
  static constexpr float Grain = 0.1f;

  // Half the side of its square, beyond which the water is deep.
  float Reach() const { return reach; }
  // Below 0 it is under water. Whoever walks stands exactly on the triangles that are drawn.
  float HeightAt(Vec2 place) const;
  // How trodden it is, from 0 to 1. Paths lead from landing to landing, through all places.
  float PathAt(Vec2 place) const;
  // How near the middle of the next path is: 1 on it, and 0 from so far away on. For whoever draws its edge.
  float WayAt(Vec2 place) const;
  static constexpr float Wayside = 0.4f;
  // How thick the jungle stands, from 0 to 1: it leaves clearings, beaches and steep rock alone.
  float WoodsAt(Vec2 place) const;

  // The middles of its clearings, in the order in which the paths join them.
  const std::vector<Vec2>& Places() const { return places; }
  const std::vector<Landing>& Landings() const { return landings; }

 private:
  friend class ReliefMaker;

  explicit Relief(const Land& land);

  // The corner of the net that lies before this place on either axis, and how far the place is beyond it.
  struct Cell {
    size_t corner;
    Vec2 beyond;
  };
  Cell CellAt(Vec2 place) const;
  float Between(const std::vector<uint8_t>& shares, Vec2 place) const;

  float reach = 0;
  int columns = 0;
  std::vector<int16_t> heights;  // in parts of a unit, row by row
  std::vector<uint8_t> ways, woods;
  std::vector<Vec2> places;
  std::vector<Landing> landings;
};
