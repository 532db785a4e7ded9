// A pool in the ground, on a level sheet that lies on that: so one looks past its near bank down on the water, and sees the far one
// above it. Where `texturePlace` is 1 long lies its shore.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform vec4 _Earth = vec4(0.44, 0.33, 0.21, 1.0);
uniform vec4 _Deep = vec4(0.07, 0.23, 0.25, 1.0);
uniform vec4 _Crowns = vec4(0.10, 0.22, 0.10, 1.0);  // of the trees around it, which it mirrors

VARYING vec2 at;
VARYING vec3 place;
VARYING vec3 around;
VARYING vec4 fog;

#ifdef VERTEX
void main() {
  place = (world * vec4(position, 1.0)).xyz;
  at = (mat3(world) * vec3(texturePlace.x, 0.0, texturePlace.y)).xz;
  around = AmbientAt(place, vec3(0.0, 1.0, 0.0)) + LampsAt(place, vec3(0.0, 1.0, 0.0));
  fog = FogBefore(place);
  // The ground has its own triangles, and would break through it at each of their edges.
  gl_Position = viewProjection * vec4(place + (eye - place) * min(0.04, 0.014 / distance(place, eye)), 1.0);
}
#else
// How far within its shore that is.
float Within(vec2 at) {
  float turn = atan(at.x, at.y);
  return 1.0 + 0.07 * sin(3.0 * turn + 1.0) + 0.05 * sin(5.0 * turn) + 0.12 * (texture(_Noise, at * 0.35).r - 0.5) - length(at);
}

void main() {
  const float sunk = 0.07;
  vec3 from = normalize(place - eye), fine = texture(_Noise, at * 0.9).rgb;
  vec2 on = at + from.xz * (sunk / max(-from.y, 0.2));
  float bank = Within(at), water = Within(on), sun = SunAt(place);
  vec3 light = around + sunColour * (max(toSun.y, 0.0) * sun), earth = _Earth.rgb * (0.8 + 0.4 * fine.g);

  // What drips into its middle sends rings to the shore, and the air draws ripples.
  float away = length(on), ring = cos(away * 26.0 - time * 5.0) * 0.16 * exp2(-2.0 * away);
  vec2 ripples = texture(_Noise, on * 0.5 + time * vec2(0.012, 0.008)).rg + texture(_Noise, on * 0.8 - time * vec2(0.009, 0.014)).gb - 1.0;
  vec3 facing = normalize(vec3(0.09 * ripples + ring * on / max(away, 0.05), 1.0).xzy), mirrored = reflect(from, facing);
  float clear = 1.0 - max(-dot(from, facing), 0.0), mirrors = 0.22 + 0.7 * clear * clear * clear;
  float crowns = 0.45 + 0.25 * (texture(_Noise, mirrored.xz * 0.4).b - 0.5);
  vec3 sky = mix(Linear(HazeAt(mirrored)), skyLight, 0.4), trees = Linear(_Crowns.rgb) * around;
  // Its bed shows near the shore, where the water has a bright rim.
  vec3 bed = Linear(mix(earth * 0.75, _Deep.rgb, smoothstep(0.0, 0.5, water))) * light;
  vec3 pool = mix(bed, mix(trees, sky, smoothstep(-0.25, 0.3, mirrored.y - crowns)), mirrors) +
              sunColour * (sun * pow(max(dot(mirrored, toSun), 0.0), 90.0)) + 0.12 * light * smoothstep(0.03, 0.0, abs(water - 0.03));

  vec3 wall = Linear(earth * mix(0.34, 0.6, smoothstep(-sunk, 0.0, water))) * light;
  // Around it the earth is wet, and dries little by little.
  float inside = smoothstep(0.0, 0.03, bank), wet = 0.75 * smoothstep(-0.3, 0.0, bank + 0.2 * (fine.b - 0.5));
  vec3 seen = mix(Linear(earth * 0.62) * light, mix(wall, pool, smoothstep(0.0, 0.015, water)), inside);
  shown = vec4(Fogged(Developed(seen), fog), mix(wet, 1.0, inside));
}
#endif
