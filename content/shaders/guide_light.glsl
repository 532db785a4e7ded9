// A light in the haze, to be seen from afar by day, by night and through rain: a glow on the horizon, and a shaft above.
#include "frame.glsl"

uniform mat4 world;
uniform vec4 _Tint = vec4(0.0, 0.0, 0.0, 1.0);  // its alpha says how plain it is

VARYING vec2 at;
VARYING float night;

#ifdef VERTEX
void main() {
  at = texturePlace;
  night = 1.0 - smoothstep(0.14, 0.5, skyLight.g);
  gl_Position = viewProjection * world * vec4(position, 1.0);
}
#else
void main() {
  float aside = at.x * at.x, up = at.y;
  float shaft = exp2(-aside * 90.0 / (0.3 + up * up * 3.0)) * (1.0 - up) * (1.0 - up) * (0.9 + 0.1 * sin(time * 0.9 + up * 9.0));
  float glow = exp2(-aside * 9.0 - (up - 0.12) * (up - 0.12) * 90.0);
  // Its foot fades: seen from above, that stands on the water and not on the horizon.
  float light = (shaft * 0.75 + glow * 0.4) * smoothstep(0.0, 0.16, up);
  light *= 1.0 - smoothstep(0.7, 1.0, abs(at.x));
  vec3 seen = mix(vec3(1.0, 0.90, 0.62), vec3(1.0, 0.74, 0.36), night);
  shown = vec4(seen, min(light, 1.0) * min(_Tint.a, 1.0));
}
#endif
