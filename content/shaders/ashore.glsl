// Land and what grows on it: in facets, and from afar as pale as distant hills.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;

VARYING vec3 fromEye;  // far from the world's origin, places are too coarse for facets
VARYING vec3 around;
VARYING vec3 outwards;  // as if it had no facets
VARYING vec4 fog;

// From 0 to 1: what only those see who are near grows out of the coarse shape of land (game/world/land_renderer.cpp).
float NearnessOf(vec3 at) { return 1.0 - smoothstep(6.5, 8.5, distance(at, eye)); }

#ifdef VERTEX

void StandAt(vec3 at, vec3 facing) {
  fromEye = at - eye;
  outwards = facing;
  around = AmbientAt(at, facing) + LampsAt(at, facing);
  fog = FogBefore(at);
  // Where land ends to be drawn nobody sees it any more.
  fog.a = max(fog.a, smoothstep(75.0, 128.0, distance(at, eye)));
  gl_Position = viewProjection * vec4(at, 1.0);
}

#else

vec3 Facet() {
  vec3 facet = cross(dFdx(fromEye), dFdy(fromEye));
  return normalize(dot(facet, fromEye) > 0.0 ? -facet : facet);
}

// What a wave has just left on the sand at this height: it is wet, and foam lies where the water has turned. For whoever stands there.
vec3 Washed(vec3 paint, float height, float broad, vec3 fine) {
  float reach = 0.0095 + 0.004 * sin(time * 0.9 + broad * 9.0) + 0.008 * (broad - 0.5), rest = reach - height + 0.005 * (fine.g - 0.5);
  paint *= 1.0 - 0.32 * (1.0 - smoothstep(0.009, 0.018, height + (broad - 0.5) * 0.012));
  float lace = max(exp2(-max(rest, 0.0) * 700.0), 0.5 * smoothstep(0.04, 0.01, abs(fine.b - 0.5)));
  return mix(paint, vec3(1.0, 0.97, 0.90), 0.85 * smoothstep(0.0, 0.0006, rest) * smoothstep(0.6, 0.9, outwards.y) * lace);
}

// What throws light back into its shade, as sand does, has that only as deep as `shade` says.
vec4 Lit(vec3 paint, vec3 facet, float shade) {
  // The moon's light goes around a cliff softly, or each of its few corners would have a pale strip.
  float soft = 0.8 * Night();
  vec3 light = around + sunColour * (max(dot(facet, toSun) + soft, 0.0) / (1.0 + 1.6 * soft) * mix(1.0, SunAt(eye + fromEye), shade));
  // Where all of it is bright, the eye narrows: or a meadow at noon would be as pale as its beach.
  light /= 1.0 + 0.3 * max(light.g - 0.8, 0.0);
  return vec4(Fogged(Developed(Linear(paint) * light), fog), 1.0);
}
vec4 Lit(vec3 paint, vec3 facet) { return Lit(paint, facet, 1.0); }

#endif
