// Where no water is seen, as engine/sea/dry_deck.cpp lays it out. It leaves no colour.
#include "frame.glsl"

uniform sampler2D water;

VARYING vec3 place;
VARYING float clear;

#ifdef VERTEX
layout(location = 4) in float clearOfWater;

void main() {
  place = position;
  clear = clearOfWater;
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  // The sea comes over a deck with a ragged edge.
  if (clear < 0.03 * texture(water, place.xz * 1.7).b) discard;
  shown = vec4(0.0);
}
#endif
