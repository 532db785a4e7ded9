// Foam and dark water around a hull, and the trail behind it.
#include "frame.glsl"
#include "waves.glsl"
#include "foam.glsl"

VARYING vec3 place;
VARYING vec2 source;
VARYING float raised;  // how much of the bow's wave is here
VARYING vec4 line;  // distances from the keel's line: this place, the bow's wave, the hull's side; how much foam

#ifdef VERTEX
layout(location = 4) in vec3 across;
layout(location = 5) in vec2 foamAndLift;

void main() {
  vec4 keep[2] = vec4[2](vec4(1.0), vec4(1.0));
  source = position.xy - Displacement(position.xy, keep);
  float beside = max(abs(across.x) - across.z, 0.0) / 0.05;
  raised = foamAndLift.y * exp(-beside * beside);
  place = vec3(position.x, RoundHeight(source, keep) + raised, position.y);
  line = vec4(across, foamAndLift.x);
  gl_Position = viewProjection * vec4(place, 1.0);
  // A little nearer than the water that it lies on, which has other triangles.
  vec4 nearer = viewProjection * vec4(mix(place, eye, 0.012), 1.0);
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}

#else

void main() {
  float off = abs(line.x), beside = max(off - line.z, 0.0), isHull = smoothstep(0.0, 0.02, line.z);
  vec2 at = source + origin;
  float patches = texture(water, at * 0.12).a;
  float arm = (off - line.y) / (0.02 + 0.06 * line.y);
  float waves = exp(-arm * arm) * line.w * (0.35 + 0.6 * patches);
  float churned = mix(exp(-off * off * 45.0), exp(-beside * 26.0), isHull) * line.w;
  float foam = max(waves, churned);

  float lace = texture(water, at * 0.47).b * 0.6 + texture(water, at.yx * 1.31).b * 0.4;
  vec4 white = FoamOf(lace, min(foam, 0.95));
  float milky = smoothstep(0.0, 0.7, foam) * 0.6;
  float shade = isHull * exp(-beside * 12.0) * 0.55;

  vec3 seen = mix(Fogged(Developed(MilkyLight()), place), Fogged(Developed(white.rgb), place), white.a);
  float covers = max(max(white.a, milky), smoothstep(0.005, 0.02, raised));
  shown = vec4(seen * covers, covers + (1.0 - covers) * shade * (1.0 - FogAt(place)));
}

#endif
