// The sea's waves, by the numbers of engine/sea/waves.h and in the same steps; four waves at a time.

uniform sampler2D shoals;
uniform vec3 shoalsAre;  // turns of the picture for each unit, the height of what is empty there, and how much higher it is full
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

// How far below the sea's level the ground lies.
float DepthAt(vec2 place) { return -shoalsAre.y - textureLod(shoals, place * shoalsAre.x, 0.0).r * shoalsAre.z; }

// No wave runs up the beach as high as it came.
float CalmAt(vec2 place) { return 0.3 + 0.7 * smoothstep(0.0, 0.4, DepthAt(place)); }

// For what lies on the water there, which has come from `source`.
vec3 SurfaceAt(vec2 place, out vec2 source) {
  vec4 calm = vec4(CalmAt(place)), keep[2] = vec4[2](calm, calm);
  source = place - Displacement(place, keep);
  return vec3(place.x, RoundHeight(source, keep), place.y);
}
