// People of a harbour, as one mesh. Each corner knows the middle of its owner's way and how long that is, and he goes to and
// fro there; or he stands about, if he has none.
#include "frame.glsl"
#ifdef SHADE
VARYING float shade;
vec3 place;
#ifndef VERTEX
void main() { shown = vec4(0.03, 0.03, 0.04, shade); }
#endif
#else
#include "lit.glsl"
#endif

uniform mat4 world;

#ifdef VERTEX
layout(location = 4) in vec2 limb;  // how far it swings when he takes a step; his luck
layout(location = 5) in vec3 walk;  // xz: where he walks; y: half of his way

void main() {
  const float pace = 0.05, rest = 0.1;  // of his time, at each end
  float luck = limb.y, heading = texturePlace.x;
  float round = fract(time * pace * (0.8 + 0.4 * luck) * (1.0 - 2.0 * rest) / (4.0 * max(walk.y, 0.1)) + luck * 7.0);
  float at = clamp((abs(round * 2.0 - 1.0) - 0.5) / (1.0 - 2.0 * rest), -0.5, 0.5), gone = at * 2.0 * walk.y;
  // At each end he turns.
  float turned = round < 0.25 ? smoothstep(-0.03, 0.03, round)
                              : round < 0.75 ? 1.0 - smoothstep(0.47, 0.53, round) : smoothstep(0.97, 1.03, round);
  vec3 own = position - vec3(walk.x, 0.0, walk.z), facing = normal;
  bool stands = walk.y == 0.0;
  float step = stands ? time * 2.5 + luck * 40.0 : gone * 75.0, walks = !stands && abs(at) < 0.5 ? 1.0 : 0.0;
  own.z += limb.x * 0.3 * sin(step) * (stands ? 1.0 : walks);
  own.y += 0.0015 * abs(cos(step)) * walks;
  // Whoever stands looks around, and his feet stay where they are.
  float yaw = heading + (stands ? 0.5 * sin(time * 0.4 + luck * 40.0) * smoothstep(0.02, 0.06, own.y) : 3.14159 * turned);
  mat2 turn = mat2(cos(yaw), -sin(yaw), sin(yaw), cos(yaw));
  own.xz = turn * own.xz + vec2(sin(heading), cos(heading)) * gone + walk.xz;
  facing.xz = turn * facing.xz;

  place = (world * vec4(own, 1.0)).xyz;
#ifdef SHADE
  shade = colour.r * (1.0 - FogAt(place));
  // Nearer to the eye than the ground.
  place += (eye - place) * 0.003;
#else
  facing = normalize(mat3(world) * facing);
  paint = Linear(colour.rgb);
  around = AmbientAt(place, facing) + LampsAt(place, facing);
  direct = sunColour * max(dot(facing, toSun), 0.0);
  fog = FogBefore(place);
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
}
#endif
