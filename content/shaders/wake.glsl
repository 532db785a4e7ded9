// Foam and dark water around a hull, and the trail behind it.
#include "ribbon.glsl"

#ifndef VERTEX

float Bell(float away) {
  float near = max(1.0 - away * away * 0.29, 0.0);
  return near * near * near;
}

void main() {
  float off = abs(line.x), beside = max(off - line.z, 0.0), isHull = smoothstep(0.0, 0.02, line.z);
  vec2 at = source + origin;
  vec4 broad = texture(water, at * 0.47);
  float patches = broad.a;
  float waves = Bell((off - line.y) / (0.02 + 0.06 * line.y)) * line.w * (0.35 + 0.6 * patches);
  float near = exp(-beside * 13.0);
  float churned = mix(Bell(off * 6.7), near * near, isHull) * line.w;
  float foam = max(waves, churned);
  float shade = smoothstep(0.0, 0.13, line.z) * near * 0.55;

  float lace = broad.b * 0.6 + texture(water, at.yx * 1.31).b * 0.4;
  vec4 white = FoamOf(lace, min(foam, 0.95));
  float milky = smoothstep(0.0, 0.7, foam) * 0.6;

  vec3 seen = Fogged(Developed(mix(MilkyLight(), white.rgb, white.a)), fog);
  float covers = max(max(white.a, milky), smoothstep(0.005, 0.02, raised));
  shown = vec4(seen * covers, covers + (1.0 - covers) * shade * (1.0 - fog.a));
}

#endif
