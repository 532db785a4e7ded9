// Where guns are about to fire: it fills from them outwards. In the middle only a thin hatching lies on the water.
#include "zone.glsl"

#ifndef VERTEX
void main() {
  float away = length(spot), inside = min(side, reach - away);
  float behind = _Due * reach - away, filled = Within(behind);

  float wash = 0.05 + Glow(side, 0.9) * 0.26 + filled * (0.14 + 0.34 * Glow(behind, 0.9));
  float lines = max(Rim(side, 0.035) * 0.55, Stroke(behind, 0.03) * 0.35);
  shown = Painted(wash, lines, mix(_TintColor.rgb, vec3(1.0), 0.12)) * (Within(inside) * smoothstep(0.1, 0.9, away) * Ebbing(away / reach));
}
#endif
