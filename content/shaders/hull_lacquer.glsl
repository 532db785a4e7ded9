// The wood of a ship below forty coats of lacquer, in which the sky and the sun mirror themselves.
#define LACQUER
#include "hull.glsl"
