// A trail of molten gold, in threads that drift apart.
#include "ribbon.glsl"

uniform vec4 _TintColor = vec4(1.0, 0.66, 0.1, 1.0);

#ifndef VERTEX
void main() {
  float off = abs(line.x) / max(line.y, 0.01), fresh = sqrt(line.w);
  vec2 at = source + origin;
  float lace = texture(water, at * 0.4).b, patches = texture(water, at * 0.2).a;
  float middle = exp(-off * off * 7.0), arms = exp(-(off - 0.95) * (off - 0.95) * 160.0);
  float gold = (middle * (0.55 + 0.6 * patches) + arms * 0.6) * fresh;
  float covers = smoothstep(0.05, 0.75, gold * (0.55 + 0.9 * lace)) * (1.0 - FogAt(place));
  vec3 seen = _TintColor.rgb + vec3(0.3, 0.35, 0.5) * smoothstep(0.35, 1.0, lace * gold);
  shown = vec4(seen * covers, covers * 0.92);
}
#endif
