// The sea for slow machines.
#define ROUGH
#include "sea.glsl"
