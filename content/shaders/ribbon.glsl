// What lies on the waves around a hull and behind it, as engine/sea/wake_picture.cpp lays it out.
#include "frame.glsl"
#include "waves.glsl"
#include "foam.glsl"

VARYING vec3 place;
VARYING vec4 fog;
VARYING vec2 source;
VARYING float raised;  // how much of the wave at her bow or stern is here
// Distances from the keel's line: this place, the bow's wave, the side of the hull or of what it has churned; how much foam.
VARYING vec4 line;
VARYING float beyond;  // how far ahead of the hull, or astern
VARYING float left;    // of all this
VARYING float parted;  // how much of the bow's wave

#ifdef VERTEX
layout(location = 4) in vec4 across;
layout(location = 5) in vec4 foamLiftBeyondAndLeft;

void main() {
  place = SurfaceAt(position.xy, source);
  float beside = max(abs(across.x) - across.z, 0.0) / 0.05;
  // Not over a low deck.
  float lift = foamLiftBeyondAndLeft.y, low = lift < 0.0 ? 1.0 : min(0.2 + abs(across.x) / max(across.z, 0.001), 1.0);
  raised = abs(lift) * exp(-beside * beside) * low;
  place.y += raised;
  fog = FogBefore(place);
  beyond = foamLiftBeyondAndLeft.z;
  left = foamLiftBeyondAndLeft.w;
  parted = across.w;
  line = vec4(across.xyz, foamLiftBeyondAndLeft.x);
  gl_Position = viewProjection * vec4(place, 1.0);
  // A little nearer than the water that it lies on, which has other triangles; but never before the planks.
  bool isWithin = beyond <= 0.0 && abs(across.x) < 0.7 * across.z;
  vec4 nearer = viewProjection * vec4(mix(place, eye, isWithin ? 0.0 : 0.012), 1.0);
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#endif
