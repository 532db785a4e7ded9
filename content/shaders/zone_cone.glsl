// Where guns are about to fire. Ripples run out along it, brighter once it has a ship in it.
#include "zone.glsl"

#ifndef VERTEX
void main() {
  float away = length(spot), share = away / reach;
  float side = spot.y * sin(halfWidth) - abs(spot.x) * cos(halfWidth), inside = min(side, reach - away);
  float ripple = fract(away * 0.5 - time * 0.75);
  ripple = ripple * ripple * ripple * min((1.0 - ripple) * 25.0, 1.0);

  float wash = (0.2 + 0.12 * _Alert) * (1.0 - 0.7 * share) + ripple * (0.08 + 0.2 * _Alert) + Glow(inside, 0.45) * 0.4;
  float lines = Rim(inside, 0.03 + 0.015 * _Alert) * (0.75 + 0.25 * _Alert);
  shown = Painted(wash, lines, mix(_TintColor.rgb, vec3(1.0), 0.25)) * (Within(inside) * smoothstep(0.1, 0.9, away));
}
#endif
