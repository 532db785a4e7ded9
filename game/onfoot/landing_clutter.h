#pragma once

class Object;

// What is strewn over a landing before its plants grow: ruins and huts, barrels of powder, traps, and bushes
// that bar the ways.
namespace LandingClutter {

struct Rules {
  // Clusters on each terrace. The last number is exclusive.
  int leastTraps = 0, mostTraps = 0;
  int leastBarrels = 0, mostBarrels = 0;
  // The chance that there is something at each of its places.
  float ringTraps = 0, bushLines = 0, bushCircles = 0.4f;
  bool hasComplexes = true;
};

// The land is switched off, with all in its place that this landing shows. Everything keeps off what is
// KeptFree, and only traps lie on paths.
void LayOut(Object& mainland, const Rules& rules);
// The same for an errand, which has nothing but barrels.
void LayOutBarrels(Object& mainland);

}  // namespace LandingClutter
