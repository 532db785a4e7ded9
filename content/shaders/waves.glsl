// The sea's waves, by the numbers of engine/sea/waves.h and in the same steps; four waves at a time.

uniform vec4 waves[12];  // turns along x, along z and at the start, height, pull along x and z: two of each

vec4 Cosine(vec4 turns) {
  vec4 u = 0.25 - abs(turns - round(turns)), s = u * u;
  return u * (6.2831405 + s * (-41.334228 + s * (81.243368 - 70.075107 * s)));
}

vec4 TurnsAt(vec2 place, int group) { return waves[group] * place.x + waves[2 + group] * place.y + waves[4 + group]; }

// `keep` has a share of each wave: the short ones are left out where they are smaller than the triangles.
vec2 Displacement(vec2 place, vec4 keep[2]) {
  vec4 a = Cosine(TurnsAt(place, 0) + 0.25) * keep[0], b = Cosine(TurnsAt(place, 1) + 0.25) * keep[1];
  return vec2(dot(a, waves[8]) + dot(b, waves[9]), dot(a, waves[10]) + dot(b, waves[11]));
}

float RoundHeight(vec2 place, vec4 keep[2]) {
  return dot(Cosine(TurnsAt(place, 0)) * keep[0], waves[6]) + dot(Cosine(TurnsAt(place, 1)) * keep[1], waves[7]);
}
