// Houses that stand in the water. Where a ship passes close before them, their roofs alone would reach into the picture's lower
// edge, and nobody could tell what they are. Where she passes behind them, they don't hide her.
#define STANDS
#define APART
#define GIVES_WAY
#include "hull.glsl"
