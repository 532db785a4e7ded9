// A thing that is left out as a whole while it stands right before the captain on foot.
#define CLEARS
#include "solid.glsl"
