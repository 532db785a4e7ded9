#pragma once

#include <functional>
#include <span>
#include <vector>

#include "tools/shipwright/draft.h"

// What buildings are made of. Their fronts look along +z, and their footings go so deep that no slope shows
// below them.

class Chance;
struct Limb;

constexpr float Footing = 0.5f;

// The corners of a rectangle.
std::vector<Vec3> Oblong(Vec3 center, float width, float depth);
// A line of poles.
void Rail(Part& part, std::span<const Vec3> line, float radius, Color color);
// So thick that whoever stands before it sees its strands.
void Hawser(Part& part, Vec3 from, Vec3 to, float radius, Color color);
// A cross to be seen from afar; its foot is given.
void Cross(Part& part, Vec3 foot, float height, Color color);

enum class Roof { Eaves, Gable, Hip, Curved, Flat };  // what it shows in front

struct House {
  float width, depth, height;  // of its walls
  Color walls, tiles;
  Roof roof = Roof::Eaves;
  float pitch = 0.75f;  // how high the roof is for half of its span
  bool chimney = true;
  float footing = Footing;
  bool isDressed = false;  // with shutters and flowers at the windows of its front
  float porch = 0;         // so high pillars stand before its front, and no window lies behind them
  float landing = 0.074f;  // as wide as its door, from which stairs lead down

  // The house's windows are lit by night.
  Part Build() const;
  // Walls, a roof and panes: what one sees of it from another ship.
  Part BuildFar() const;

 private:
  // Calls `add` with the middle of each window, and the ways to its right edge and outward.
  void ForEachWindow(const std::function<void(Vec3 middle, Vec3 right, Vec3 out)>& add) const;
  void AddPanes(Part& part, Vec2 size, float outward, Color color) const;
  void Dress(Part& part) const;
  void AddSteps(Part& part) const;
  void AddRoof(Part& part) const;
};

// From a landing at a wall that looks ahead, stairs lead along it: to the right when `way` is 1, to the left
// when it is -1. They go so deep that they meet the ground wherever it begins. `sill` is the middle of the
// landing's edge at the wall.
void StairsAlong(Part& part, Vec3 sill, float width, float out, float way, float deep, Color color);
// A tree, a bush or a plant in its pot: a crown over a stem, as wide and high as given.
void Shrub(Part& part, Vec3 foot, float width, float height, Color leaves, float stem = 0);
// Leaning walls in courses, each with its own shade; the radii are those at foot and top.
void RoundTower(Part& part, Vec3 foot, float low, float high, float height, int sides, Color color);
// A stone that the sea has worn.
void Cobble(Part& part, Chance& chance, Vec3 foot, Vec3 size, Color color);
// A limb of stone, carved round, and worn by the sea up to where the waves reach.
void Sculpt(Part& part, const Limb& limb, int rings, int sides);
// The same of a grown trunk, or of iron.
void Forge(Part& part, const Limb& limb, int rings, int sides, Color color);
// Boards and two battens on a wall that looks ahead.
void Gate(Part& part, Vec3 foot, float width, float height, Color color);
// Between two posts, with its corks.
void DryingNet(Part& part, Vec3 foot, float length);
