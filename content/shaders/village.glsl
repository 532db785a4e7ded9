// Houses that stand in the water. Where a ship passes close before them, their roofs alone would reach into the picture's lower
// edge, and nobody could tell what they are.
#define STANDS
#define APART
#include "hull.glsl"
