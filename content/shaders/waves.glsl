// The sea's waves, by the numbers of engine/sea/waves.h and in the same steps; four waves at a time.

uniform vec4 waves[12];  // turns along x, along z and at the start, height, pull along x and z: two of each

vec4 Cosine(vec4 turns) {
  vec4 u = 0.25 - abs(turns - round(turns)), s = u * u;
  return u * (6.2831405 + s * (-41.334228 + s * (81.243368 - 70.075107 * s)));
}

vec4 TurnsAt(vec2 place, int group) { return waves[group] * place.x + waves[2 + group] * place.y + waves[4 + group]; }

// `keep` has a share of each wave: the short ones are left out where nobody can see them.
vec2 Displacement(vec2 place, vec4 keep[2]) {
  vec4 a = Cosine(TurnsAt(place, 0) + 0.25) * keep[0], b = Cosine(TurnsAt(place, 1) + 0.25) * keep[1];
  return vec2(dot(a, waves[8]) + dot(b, waves[9]), dot(a, waves[10]) + dot(b, waves[11]));
}

float RoundHeight(vec2 place, vec4 keep[2]) {
  return dot(Cosine(TurnsAt(place, 0)) * keep[0], waves[6]) + dot(Cosine(TurnsAt(place, 1)) * keep[1], waves[7]);
}

#ifndef VERTEX

uniform sampler2D water;

// The white of so much foam, with how much of the place it covers: from a few threads to a sheet with holes. `lace`
// is from the patch of water.
vec4 FoamOf(float lace, float foam) {
  float covers = smoothstep(1.0 - foam, 1.22 - foam * 0.9, lace + 0.12) * smoothstep(0.0, 0.15, foam);
  return vec4((skyLight * 0.75 + sunColour * 0.45) * (0.55 + 0.65 * lace), covers);
}

// Water full of air.
vec3 MilkyLight() { return vec3(0.05, 0.42, 0.44) * (skyLight * 0.7 + sunColour * 0.3); }

#endif
