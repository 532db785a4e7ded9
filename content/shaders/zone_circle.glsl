// Where something is about to strike. It fills from the middle, and throbs once it is full.
#include "zone.glsl"

#ifndef VERTEX
void main() {
  float away = length(spot), inside = reach - away;
  float behind = _Due * reach - away, filled = Within(behind);
  float throb = step(1.0, _Due) * abs(fract(time * 2.0) * 2.0 - 1.0);

  float wash = 0.08 + Glow(inside, 0.3 * reach) * 0.4 + filled * (0.1 + 0.25 * Glow(behind, 0.3 * reach) + 0.2 * throb);
  float lines = max(Rim(inside, 0.04), Stroke(behind, 0.025) * 0.8);
  shown = Painted(wash, lines, mix(_TintColor.rgb, vec3(1.0, 0.9, 0.5), 0.6)) * Within(inside);
}
#endif
