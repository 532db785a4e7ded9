// Where guns are about to fire: it fills from them outwards.
#include "zone.glsl"

#ifndef VERTEX
void main() {
  float away = length(spot), share = away / reach, inside = min(side, reach - away);
  float behind = _Due * reach - away, filled = Within(behind) * _Plain;

  float wash = 0.1 + 0.2 * (1.0 - share) * (1.0 - share) + Glow(inside, 0.4) * 0.4 + filled * (0.2 + 0.25 * Glow(behind, 1.2));
  float lines = max(Rim(inside, 0.025 + 0.025 * _Plain), Stroke(behind, 0.03) * _Plain * 0.9);
  shown = Painted(wash, lines, mix(_TintColor.rgb, vec3(1.0), 0.12)) * (Within(inside) * smoothstep(0.1, 0.9, away));
}
#endif
