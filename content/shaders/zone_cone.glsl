// Where guns are about to fire: it fills from them outwards. In the middle only a thin hatching lies on the water.
#include "zone.glsl"

#ifndef VERTEX
void main() {
  float away = length(spot), inside = min(side, reach - away);
  float behind = _Due * reach - away, filled = Within(behind) * _Plain;

  float across = (spot.x + spot.y) * 2.2, pixel = fwidth(across);
  float hatching = clamp((0.05 - abs(fract(across) - 0.5)) / pixel + 0.5, 0.0, 1.0) * clamp(1.5 - 8.0 * pixel, 0.0, 1.0);
  float wash = 0.04 * _Plain + Glow(inside, 0.35 + 0.55 * _Plain) * 0.36 + filled * (0.05 + 0.16 * hatching + 0.3 * Glow(behind, 0.9));
  float lines = max(Rim(inside, 0.025 + 0.025 * _Plain), Stroke(behind, 0.03) * _Plain * 0.9);
  shown = Painted(wash, lines, mix(_TintColor.rgb, vec3(1.0), 0.12)) * (Within(inside) * smoothstep(0.1, 0.9, away));
}
#endif
