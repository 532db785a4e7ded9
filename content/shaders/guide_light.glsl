// A signal rocket, to be seen from afar by day, by night and through rain: it burns over its trail.
#include "frame.glsl"

uniform mat4 world;
uniform vec4 _Tint = vec4(0.0, 0.0, 0.0, 1.0);  // its alpha says how plain it is

VARYING vec2 at;

#ifdef VERTEX
void main() {
  at = texturePlace;
  gl_Position = viewProjection * world * vec4(position, 1.0);
}
#else
void main() {
  // In units, from where it burns.
  vec2 away = vec2(at.x * 10.0, (at.y - 0.24) * 17.0);
  float far = length(away), flicker = 0.9 + 0.1 * sin(time * 7.0 + 2.0 * sin(time * 3.1));
  float star = exp2(-far * far * 12.0), glow = 0.5 * exp2(-far * 3.2) * flicker;
  float rays = 0.5 * exp2(-min(abs(away.x), abs(away.y)) * 16.0 - far * 1.6) * flicker;
  // The trail of smoke on which it has climbed is thin, and sways.
  float below = max(-away.y, 0.0), sway = 0.11 * sin(below * 1.3 + time * 0.4) * below;
  float trail = 0.4 * exp2(-abs(away.x - sway) * 8.0 / (0.6 + 0.4 * below)) * step(away.y, 0.0) * smoothstep(0.0, 0.16, at.y);
  float light = (star + glow + rays + trail) * (1.0 - smoothstep(0.7, 1.0, abs(at.x)));
  // Nothing else in the sky is red all day: in gold it would be a second sun.
  vec3 seen = mix(vec3(1.0, 0.20, 0.13), vec3(1.0, 0.84, 0.74), star);
  seen = mix(seen, vec3(0.80, 0.74, 0.74), trail / max(light, 0.001));
  shown = vec4(seen, min(light, 1.0) * min(_Tint.a, 1.0));
}
#endif
