// Drops of white water.
#include "frame.glsl"

VARYING vec3 place;
VARYING vec2 corner;

#ifdef VERTEX

void main() {
  place = position;
  corner = texturePlace;
  gl_Position = viewProjection * vec4(position, 1.0);
}

#else

void main() {
  float off = length(corner);
  vec3 light = skyLight * (0.75 + 0.2 * corner.y) + sunColour * (0.35 + 0.15 * corner.y);
  shown = vec4(Fogged(Developed(light), place), 0.85 - 0.85 * smoothstep(0.25, 1.0, off));
}

#endif
