#pragma once

#include "engine/base/list.h"
#include "game/world/land.h"
#include "game/world/paving.h"

// A spot of a place, on land or in the water.
struct Spot {
  Vec2 place;
  float height = 0;
  float inland = 0;   // how far it is to the water; from the water to land it is below 0
  float seaward = 0;  // the bearing on which the open water lies, in degrees from ahead
  float shelter = 0;  // on how many sides there is land: 0 to 1
  float woods = 0;
};

// What a place stands on: an island of this size, or, without one, nothing but water around its middle.
class Site {
 public:
  Site(const Land* isle, float size);

  float HeightAt(Vec2 place) const;
  void Pave(const Paving& paving) { pavings.push_back(paving); }
  // What is left of that where people have paved.
  float DugAt(Vec2 place) const;
  const List<Spot>& Spots() const { return spots; }
  Spot SpotAt(Vec2 place) const;
  float Top() const;

 private:
  static constexpr float Step = 0.2f;

  const Land* isle;
  float size;
  int half = 20;        // from the middle to the edge, in steps
  List<float> heights;  // by steps, row by row
  List<Vec2> shore;
  List<Spot> spots;
  List<Paving> pavings;
};
