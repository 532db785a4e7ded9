// Foam and dark water around a hull, and the trail behind it.
#include "ribbon.glsl"

#ifndef VERTEX

void main() {
  float off = abs(line.x), beside = max(off - line.z, 0.0), isHull = smoothstep(0.0, 0.02, line.z);
  vec2 at = source + origin;
  float patches = texture(water, at * 0.12).a;
  float arm = (off - line.y) / (0.02 + 0.06 * line.y);
  float waves = exp(-arm * arm) * line.w * (0.35 + 0.6 * patches);
  float churned = mix(exp(-off * off * 45.0), exp(-beside * 26.0), isHull) * line.w;
  float foam = max(waves, churned);
  float shade = smoothstep(0.0, 0.13, line.z) * exp(-beside * 12.0) * 0.55;

  float lace = texture(water, at * 0.47).b * 0.6 + texture(water, at.yx * 1.31).b * 0.4;
  vec4 white = FoamOf(lace, min(foam, 0.95));
  float milky = smoothstep(0.0, 0.7, foam) * 0.6;

  vec3 seen = Fogged(Developed(mix(MilkyLight(), white.rgb, white.a)), fog);
  float covers = max(max(white.a, milky), smoothstep(0.005, 0.02, raised));
  shown = vec4(seen * covers, covers + (1.0 - covers) * shade * (1.0 - fog.a));
}

#endif
