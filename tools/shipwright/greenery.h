#pragma once

#include <vector>

#include "tools/shipwright/draft.h"

class Chance;

// Of what plants are grown that one sees from among them. The alpha of a leaf is 0: then red says how near
// its tip a corner is, and green is its luck. So the leaves of each land have colours of their own. Blue is 0
// in a crown; on a leaf of its own it goes from the edge, 0.5, to the rib in the middle, 1.

const inline Color moss{0.36f, 0.46f, 0.22f, 1}, bark{0.50f, 0.36f, 0.24f, 1},
    darkBark{0.36f, 0.25f, 0.18f, 1};

// Whatever grows begins so far below its place: on a slope too none of it ends in the air.
constexpr float RootDepth = 0.09f;

inline Color Leaf(float up, float luck, float rib = 0) { return {up, luck, rib, 0}; }
// A corner of a sheet of many leaves, which reaches from -1 to 1: blue and alpha tell where on it.
inline Color Spray(Vec2 at, float up, float luck) {
  return {up, luck, 0.2f + 0.16f * at.x, 0.2f + 0.16f * at.y};
}

// How much the wind stirs it, as far from its root.
inline Corner Loose(Vec3 place, float sway) { return {place, {}, {sway, 0}}; }

struct Blade {
  float length, width, rise, droop;  // it leaves its root so steeply, and bends down by that
  int pieces = 3;
  float fold = 0.25f;   // how high its edges stand above its middle
  float widest = 0.4f;  // where, from 0 at the root
  float cut = 0;        // so deep its edge is cut between leaflets, one for every two pieces
};

void AddBlade(Part& part, Vec3 root, float yaw, const Blade& blade, float luck, float sway = 1);
void AddGrass(Part& part, Chance& chance);
// Leaves in a ring around their root.
void AddRosette(Part& part, Vec3 root, int count, const Blade& blade, Chance& chance, float sway = 1);
// It stands on the first place of its line. There its roots spread so many times as far as it is thick, and
// moss climbs up on them.
void Trunk(Part& part, const std::vector<Vec3>& line, float low, float high, int sides, Color color,
           float roots = 1.9f, float mossy = 0);
// The same from some way off: it bends once, at its knee, and stands within the other.
void CoarseTrunk(Part& part, Vec3 knee, Vec3 top, float low, float high, Color color, float roots);
// They hang below the leaves of a palm.
void AddNuts(Part& part, Vec3 top);
// A cloud of leaves: dark below, light above. Its outline are sprays of leaves, and within them it is dark.
struct Foliage {
  int rings = 5, sides = 6, sprays = 12;
  float light = 0.4f, below = 0;  // of what is between the sprays, at its top and on its underside
};
void Crown(Part& part, Vec3 middle, Vec3 size, Chance& chance, float luck, const Foliage& foliage = {});
// The same from so far away that four sprays are enough.
void FarCrown(Part& part, Vec3 middle, Vec3 size, Chance& chance, float luck);
// Lies dark on the ground below a plant that reaches so far and, if it is a tree, so high.
void AddShade(Part& part, float wide, float dark, Vec2 plant);
