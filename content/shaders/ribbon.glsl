// What lies on the waves around a hull and behind it, as engine/sea/wake_picture.cpp lays it out.
#include "frame.glsl"
#include "waves.glsl"
#include "foam.glsl"

VARYING vec3 place;
VARYING vec4 fog;
VARYING vec2 source;
VARYING float raised;  // how much of the bow's wave is here
// Distances from the keel's line: this place, the bow's wave, the side of the hull or of what it has churned; how much foam.
VARYING vec4 line;
VARYING float beyond;  // how far ahead of the hull, or astern

#ifdef VERTEX
layout(location = 4) in vec3 across;
layout(location = 5) in vec3 foamLiftAndBeyond;

void main() {
  place = SurfaceAt(position.xy, source);
  float beside = max(abs(across.x) - across.z, 0.0) / 0.05;
  raised = foamLiftAndBeyond.y * exp(-beside * beside);
  place.y += raised;
  fog = FogBefore(place);
  beyond = foamLiftAndBeyond.z;
  line = vec4(across, foamLiftAndBeyond.x);
  gl_Position = viewProjection * vec4(place, 1.0);
  // A little nearer than the water that it lies on, which has other triangles.
  vec4 nearer = viewProjection * vec4(mix(place, eye, 0.012), 1.0);
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#endif
