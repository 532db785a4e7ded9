// Streaks of rain near the eye.
#include "frame.glsl"

VARYING float clear;

#ifdef VERTEX

uniform vec3 fall;  // units a second

const vec3 box = vec3(5.0, 3.0, 5.0);

void main() {
  // Each streak falls through the world, and comes in again where it has left the box around the eye.
  vec3 off = fract(position + (fall * time - eye) / box) - 0.5;
  vec3 along = normalize(fall), place = eye + off * box;
  vec3 across = normalize(cross(along, off * box));
  float away = length(off * box);
  place += along * texturePlace.y * (0.10 + 0.05 * away) + across * texturePlace.x * (0.0007 + 0.0006 * away);
  clear = (1.0 - smoothstep(0.30, 0.50, length(off))) * smoothstep(0.3, 0.8, away);
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

void main() { shown = vec4(mix(fogColour, vec3(0.85, 0.9, 0.95), 0.4), 0.28 * clear); }

#endif
