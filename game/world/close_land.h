#pragma once

#include <vector>

#include "engine/picture/mesh.h"
#include "game/world/paving.h"

class Land;

// What grows on it: its material makes one of two kinds of each plant (content/shaders/woods.glsl).
struct Greenery {
  Vec2 low;      // the share of the low kind inland, and on beaches
  Vec2 lobes;    // how far the hollows of each kind reach out
  Vec2 crowns;   // of each kind: 1 is one of clumps of leaves, 2 that of a fir
  float middle;  // how high the widest part of a crown of the high kind is
};

// From place to place, straight.
struct Lane {
  Vec2 from, to;
};

// A model of land as one sees it from nearby: ledges in its rocks, a round shoreline, leaves, and
// undergrowth. All of it lies on the model from afar, and its shaders let it grow from there. Any thread may
// reckon it.
Mesh CloseLand(const Mesh& model, const Land& land, const Greenery& greenery,
               const std::vector<Lane>& lanes = {}, const std::vector<Paving>& pavings = {});
