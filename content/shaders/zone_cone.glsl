// Where guns are about to fire. Ripples run out along it, brighter once it has a ship in it.
#include "zone.glsl"

#ifndef VERTEX
void main() {
  float away = length(spot), share = away / reach;
  float inside = min(side, reach - away);
  // How far this place is behind the nearest ripple.
  const float apart = 1.8;
  float behind = (0.5 - fract(away / apart - time * 0.5)) * apart;
  float trail = Glow(abs(behind), 0.7) * step(0.0, behind);

  float wash = (0.2 + 0.06 * _Alert) * (1.0 - share) * (1.0 - share) + 0.03 + Glow(inside, 0.4) * 0.4 + trail * 0.3 * _Alert;
  float lines = max(Rim(inside, 0.05) * 0.95, Stroke(behind, 0.02) * step(abs(behind), 0.4) * (0.35 + 0.55 * _Alert));
  shown = Painted(wash, lines, mix(_TintColor.rgb, vec3(1.0), 0.12)) * (Within(inside) * smoothstep(0.1, 0.9, away));
}
#endif
