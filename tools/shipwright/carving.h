#pragma once

#include "tools/shipwright/flesh.h"
#include "tools/shipwright/hide.h"

class Chance;

// Wood that a knife has rounded: flat planes with soft edges, in as few corners as that takes.

using Hide::Outline;

// On a level cut, seen from above: 0 is ahead, 90 to the right. It is squarer than an ellipse, so that front,
// back and sides become planes.
Vec3 OnCut(const Joint& cut, float degrees);

// A skin over cuts, each at right angles to the way through them. Both ends are closed. What is seen close is
// then worked over: each corner is moved, or gets another colour.
using Chisel = std::function<void(Part::Knot& corner)>;
// The picture of a corner of cloth: so far out in the log there are threads in place of the grain.
constexpr Vec2 woven{1, 0};
void Carve(Part& part, const std::vector<Joint>& cuts, Color color, int sides = 8, const Chisel& chisel = {});
// The same in so many strands or folds. They are so deep as a share of its thickness, and only seen close.
void Comb(Part& part, const std::vector<Joint>& cuts, Color color, int strands, float deep = 0.07f,
          const Chisel& chisel = {});
// A squared beam, whose grain runs along it if that is not laid over all of the part later on.
void AddTimber(Part& part, Vec3 from, Vec3 to, float thick, Color color);
// A felled trunk: furrowed bark, and pale wood with its rings where it was sawn.
void AddLog(Part& part, Chance& chance, Vec3 from, Vec3 to, float thick);
// Without corners: half its width, height and depth.
void Knob(Part& part, Vec3 middle, Vec3 size, Color color, int sides = 6);
// A skin from each closed outline to the next, open at both ends. Outlines go round clockwise, seen from
// above; the skin looks outward where they lead up.
void Wrap(Part& part, const std::vector<Outline>& outlines, Color color, const Chisel& chisel = {});
// Cloth that lies on a body, whose cuts it asks for by their heights: between two heights and two angles.
void Lay(Part& part, const std::function<Joint(float height)>& cutAt, Vec2 heights, Vec2 degrees, float thick,
         Color color, const Chisel& chisel = {});
// A flat oval that looks ahead: half its width and height.
void Disc(Part& part, Vec3 middle, float wide, float high, Color color);
// The same, and it shines.
void Ember(Part& part, Vec3 middle, float wide, float high, Color color);
