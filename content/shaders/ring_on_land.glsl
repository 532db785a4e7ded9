// A ring of light on the ground. Its mesh is 1 wide, and lies on every hump; leaves of grass hide none of it.
#include "frame.glsl"

uniform mat4 world;
uniform vec4 _Color = vec4(1.0, 0.75, 0.25, 1.0);
uniform float _Line = 0.07;  // how wide its edge is, as a share of it

VARYING float away;  // from its middle to its edge
VARYING float haze;
VARYING vec3 land;

#ifdef VERTEX
void main() {
  vec3 place = land = (world * vec4(position, 1.0)).xyz;
  away = texturePlace.y;
  haze = FogAt(place);
  // Nearer to the eye, and as large as before.
  gl_Position = viewProjection * vec4(mix(place, eye, 0.03), 1.0);
}
#else
void main() {
  float edge = smoothstep(_Line, _Line / 2.0, abs(away - 0.9)), glow = 0.5 * pow(away / 0.9, 0.21 / _Line) * step(away, 0.9);
  // A wave runs inward, to where one is wanted.
  float wave = 0.35 * smoothstep(1.7 * _Line, 0.0, abs(away - 0.9 * (1.0 - fract(time * 0.4)))) * away;
  // Down a bank its line would be torn into a broad band.
  float level = smoothstep(0.55, 0.8, abs(normalize(cross(dFdx(land), dFdy(land))).y));
  shown = vec4(_Color.rgb, max(edge, glow + wave) * _Color.a * (1.0 - haze) * level);
}
#endif
