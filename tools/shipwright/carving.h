#pragma once

#include "tools/shipwright/flesh.h"

// Wood that a knife has rounded: flat planes with soft edges, in as few corners as that takes.

// A skin over cuts, each at right angles to the way through them. Both ends are closed.
void Carve(Part& part, const std::vector<Joint>& cuts, Color color, int sides = 8);
// Without corners: half its width, height and depth.
void Knob(Part& part, Vec3 middle, Vec3 size, Color color, int sides = 6);
