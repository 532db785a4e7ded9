// Hides those waters of a chart where the captain has never been. Its edge is torn, and drifts.
#include "frame.glsl"

uniform mat4 world;
// White where it has lifted.
uniform sampler2D _Mask;
uniform sampler2D _Noise;

VARYING vec2 at;
VARYING vec2 place;

#ifdef VERTEX
void main() {
  vec3 there = (world * vec4(position, 1.0)).xyz;
  at = texturePlace;
  place = there.xz;
  gl_Position = viewProjection * vec4(there, 1.0);
}
#else
void main() {
  vec3 slow = texture(_Noise, place * 0.7 + time * vec2(0.006, 0.002)).rgb;
  vec3 fast = texture(_Noise, place * 1.9 - time * vec2(0.004, 0.009)).rgb;
  float billow = slow.r * 0.6 + fast.g * 0.4;
  float open = texture(_Mask, clamp(at, 0.002, 0.998)).r;
  float hidden = 1.0 - smoothstep(0.4, 0.55, open + (billow - 0.5) * 0.5);
  shown = vec4(mix(vec3(0.74, 0.73, 0.7), vec3(0.95, 0.93, 0.88), billow), hidden);
}
#endif
