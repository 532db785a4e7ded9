// Its canvas.
#define LAMPLIT
#include "sail.glsl"
