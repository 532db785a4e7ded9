// The wood of a small ship on the captain's table.
#define LAMPLIT
#include "hull.glsl"
