// A colour in the light of its place. Who includes this only has to say, at each corner, what these are. With CLEARS it thins
// out before the captain on foot.
#include "frame.glsl"
#include "light.glsl"

VARYING vec3 paint;
VARYING vec3 around;
VARYING vec3 direct;
VARYING vec3 place;
VARYING vec4 fog;

#ifndef VERTEX
void main() {
#ifdef CLEARS
  if (WouldHide(place) || IsCleared(place.y)) discard;
#endif
  shown = vec4(Fogged(Developed(paint * (around + direct * SunAt(place))), fog), 1.0);
}
#endif
