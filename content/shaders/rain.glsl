// Streaks of rain before the eye.
#include "frame.glsl"

VARYING float clear;

#ifdef VERTEX

uniform vec3 fall;  // units a second

const vec3 box = vec3(3.4, 2.6, 3.4);

void main() {
  // Each streak falls through the world, and comes in again where it has left the box before the eye.
  vec3 middle = eye + 1.5 * vec3(view[0][2], view[1][2], view[2][2]);
  vec3 off = fract(position + (fall * time - middle) / box) - 0.5;
  vec3 along = normalize(fall), place = middle + off * box;
  vec3 across = normalize(cross(along, place - eye));
  float away = distance(place, eye);
  place += along * texturePlace.y * (0.07 + 0.05 * away) + across * texturePlace.x * (0.0006 + 0.0007 * away);
  clear = (1.0 - smoothstep(0.30, 0.50, length(off))) * smoothstep(0.2, 0.7, away);
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

void main() { shown = vec4(mix(fogColour, vec3(0.85, 0.9, 0.95), 0.4), 0.26 * clear); }

#endif
