// The captain's table, in the light of his lamp. The shadow of his chart falls on it.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
// Half as wide and high as the chart.
uniform vec2 _Chart = vec2(2.45, 1.31);

VARYING vec2 at;

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz;
  at = place.xz;
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  float board = at.y / 0.42 + 0.5, number = floor(board), seam = abs(board - number - 0.5) * 0.42;
  vec2 along = at + vec2(number * 1.7, 0.0);
  float grain = texture(_Noise, along * vec2(0.16, 1.9)).r, fibres = texture(_Noise, along * vec2(0.5, 9.0)).g;
  vec3 wood = mix(vec3(0.15, 0.085, 0.05), vec3(0.34, 0.2, 0.115), grain * 0.65 + fibres * 0.35);
  wood *= (0.85 + 0.3 * fract(number * 0.618)) * mix(1.0, 0.35, smoothstep(0.2, 0.21, seam));
  vec2 beyond = max(abs(at - vec2(0.02, -0.03)) - _Chart + 0.02, 0.0);
  wood *= 1.0 - 0.75 * exp(-length(beyond) * 14.0);
  shown = vec4(wood * mix(0.4, 1.1, exp(-dot(at, at) * 0.09)), 1.0);
}
#endif
