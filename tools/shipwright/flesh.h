#pragma once

#include <vector>

#include "tools/shipwright/draft.h"

// Bodies and limbs in a few flat faces. Places and sizes are in thousandths.

// A cut through a body or a limb: half its width along x, and half its depth.
struct Joint {
  Vec3 place;
  float wide, deep = wide;
};

inline Vec3 Milli(float x, float y, float z) { return Vec3{x, y, z} * 0.001f; }
inline Joint Milli(float x, float y, float z, float wide, float deep) {
  return {Milli(x, y, z), wide * 0.001f, deep * 0.001f};
}

// A skin over joints, each at right angles to the way through them.
void Flesh(Part& part, const std::vector<Joint>& joints, Color color, int sides = 8);
void Ball(Part& part, Vec3 middle, float radius, Color color);
