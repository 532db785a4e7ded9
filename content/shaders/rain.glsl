// Streaks of rain before the eye.
#include "frame.glsl"

VARYING float clear;

#ifdef VERTEX

uniform vec3 fall;  // units a second

void main() {
  // Each streak falls through the world, and comes in again where it has left the box before the eye. Most are in a larger one:
  // so the rain is thick to its depth, and a few drops fall close by.
  float wide = fract(position.y * 61.0) < 0.25 ? 1.0 : 3.2;
  vec3 box = wide * vec3(3.4, 2.6, 3.4), middle = eye + 1.5 * wide * vec3(view[0][2], view[1][2], view[2][2]);
  vec3 off = fract(position + (fall * time - middle) / box) - 0.5;
  vec3 along = normalize(fall), place = middle + off * box;
  vec3 across = normalize(cross(along, place - eye));
  float away = distance(place, eye);
  place += along * texturePlace.y * (0.10 + 0.06 * away) + across * texturePlace.x * (0.0008 + 0.0006 * away);
  clear = (1.0 - smoothstep(0.30, 0.50, length(off))) * smoothstep(0.2, 0.7, away) * (0.6 + 0.8 * fract(position.x * 37.0));
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

void main() { shown = vec4(mix(fogColour, vec3(0.85, 0.9, 0.95), 0.4), 0.26 * clear); }

#endif
