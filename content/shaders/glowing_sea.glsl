// The water shines around a hull, and rings of light run away from it.
#include "ribbon.glsl"

uniform vec4 _TintColor = vec4(0.08, 0.9, 0.68, 1.0);

#ifndef VERTEX
void main() {
  // 0 at the planks, 1 at the rim.
  float away = max(length(line.xw) - line.z, 0.0) / (line.y - line.z);
  if (away >= 1.0) discard;
  vec2 at = source + origin;
  float lace = texture(water, at * 0.4 + time * 0.015).b, patches = texture(water, at * 0.25).a;
  float ring = 0.5 + 0.5 * sin(away * 15.0 + patches * 11.0 - time * 2.0);
  float near = 1.0 - away;
  float shine = near * near * (0.3 + 0.45 * near) + near * (0.25 + ring * ring) * smoothstep(0.25, 0.8, lace) * 0.75;
  vec3 seen = _TintColor.rgb * shine + vec3(0.55, 0.2, 0.3) * max(shine - 0.6, 0.0);
  shown = vec4(seen, min(shine, 1.0) * 0.7) * (1.0 - fog.a);
}
#endif
