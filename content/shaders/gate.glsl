// What a ship sails through. While she is behind it she is seen all the same.
#define GIVES_WAY
#include "hull.glsl"
