// Leaves, seen from among them. The wind stirs them, and those that would hide what the captain looks at sink into the ground.
#define CLEARS
#define DRAWN Drawn()
#include "frame.glsl"
#include "foliage.glsl"
#include "lit.glsl"
#include "making_room.glsl"

uniform mat4 world;
uniform vec4 _Foot = vec4(0.11, 0.30, 0.14, 1.0);  // of a leaf
uniform vec4 _Tip = vec4(0.52, 0.74, 0.23, 1.0);
uniform vec4 _Other = vec4(0.62, 0.76, 0.30, 1.0);  // the tips of some
uniform vec4 _Snow = vec4(0.93, 0.96, 1.0, 0.0);    // on what looks up, as much as its alpha says
uniform float _Sinks = 1.0;
uniform float _Stays = 0.0;  // 1: it does not make room before the captain, for he has to see it

#ifdef VERTEX
void main() {
  vec3 foot = (world * vec4(position + toFoot, 1.0)).xyz;
  away = max((viewProjection * vec4(foot, 1.0)).w, _Stays);
#ifdef TREES
  if (StandsInLane(foot)) away = 0.0;
#endif
  float sunk = _Sinks * (1.0 - smoothstep(0.07, 0.14, distance(foot.xz, eye.xz)));
  place = (world * vec4(position + toFoot * sunk, 1.0)).xyz;
  float gust = sin(time * 1.3 + foot.x * 4.0 + foot.z * 2.7), flutter = sin(time * 4.1 + position.x * 60.0 + position.z * 47.0);
  place.xz += vec2(0.8, 0.6) * (cloth.x * (0.004 * gust + 0.0012 * flutter) * (1.0 - sunk));

  vec3 up = Facing(normalize(mat3(world) * normal), eye - place);
  float luck = colour.g;
  vec3 leaf = mix(_Foot.rgb, mix(_Tip.rgb, _Other.rgb, luck), colour.r) * (0.88 + 0.24 * luck);
  vec3 seen = mix(leaf, colour.rgb, step(0.5, colour.a));
  paint = Linear(mix(seen, _Snow.rgb, _Snow.a * smoothstep(0.35, 0.75, up.y) * colour.r));
  // Leaves also shine where the sun stands behind them.
  float sun = dot(up, toSun), through = colour.a < 0.5 ? 0.45 * max(-sun, 0.0) + 0.12 : 0.0;
  around = AmbientAt(place, up) * Sheltered(-toFoot.y) + LampsAt(place, up);
  direct = sunColour * (max(sun, 0.0) + through);
  fog = FogBefore(place);
  DrawOn(1.0 - fog.a, up, eye - place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#endif
