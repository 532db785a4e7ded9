// The interface within the shape of a picture.
#define STENCIL
#include "interface.glsl"
