#pragma once

class Object;

// The chests of a treasure landing, as many as its kind has. They stand beside the road to the gate, so
// that he passes them; drawn anew each time, and never two of them close to each other.
namespace LandingChests {

// While the land is still switched off.
void LayOut(Object& mainland);

}  // namespace LandingChests
