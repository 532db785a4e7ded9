// A trail of molten gold, in threads that drift apart.
#include "ribbon.glsl"

uniform vec4 _TintColor = vec4(1.0, 0.78, 0.22, 1.0);

#ifndef VERTEX
void main() {
  vec2 at = source + origin;
  float lace = texture(water, at * 0.47).b, patches = texture(water, at * 0.16).a;
  // From the keel's line to the waves that spread from the bow.
  float across = line.x / max(line.y, 0.01), off = abs(across);
  float threads = 0.5 + 0.5 * sin(across * 21.0 + patches * 9.0);
  float middle = exp(-off * off * 4.0), arms = exp(-(off - 1.0) * (off - 1.0) * 90.0);
  float gold = (middle * (0.2 + 0.8 * threads * threads) + arms * 0.4) * sqrt(line.w) * (0.5 + 0.9 * lace);
  float covers = smoothstep(0.2, 0.5, gold);
  vec3 metal = _TintColor.rgb * (0.8 + 0.3 * gold) + vec3(0.1, 0.2, 0.5) * smoothstep(0.6, 1.1, gold);
  vec3 sheen = _TintColor.rgb * (middle * line.w * 0.3);
  shown = vec4(mix(sheen, metal, covers), max(covers, middle * line.w * 0.3)) * (1.0 - fog.a);
}
#endif
