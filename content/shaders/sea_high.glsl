// The sea with the shadows of ships on it.
#define FINE
#define SHADOWED
#include "sea.glsl"
