// The sea with clouds in it.
#define FINE
#include "sea.glsl"
