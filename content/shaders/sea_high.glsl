// The sea with the shadows of ships on it.
#define FINE
#include "sea.glsl"
