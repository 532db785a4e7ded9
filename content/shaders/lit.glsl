// A colour in the light of its place. Who includes this only has to say, at each corner, what these are. With CLEARS it is
// left out before the captain on foot, and says how far away it stands. DRAWN is what a pixel has more or less of that light.
#include "frame.glsl"
#include "light.glsl"

VARYING vec3 paint;
VARYING vec3 around;
VARYING vec3 direct;
VARYING vec3 place;
VARYING vec4 fog;
#ifdef CLEARS
VARYING float away;
#endif

#ifndef VERTEX
#ifndef DRAWN
#define DRAWN 1.0
#endif

void main() {
#ifdef CLEARS
  if (IsCleared(away)) discard;
#endif
  shown = vec4(Fogged(Developed(paint * (around + direct * SunAt(place))) * DRAWN, fog), 1.0);
}
#endif
