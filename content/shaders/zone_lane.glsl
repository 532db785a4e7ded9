// Where a broadside of the player's ship reaches, in three bands of range: the nearer, the better the guns hit, and the
// deeper is the wash. It is brighter around the band with the target. Hers at both sides are one, and run past her.
#include "zone.glsl"

uniform float _Band = 0.0;  // in which the target is

#ifndef VERTEX
void main() {
  float band = spot.y / reach * 3.0, clear = smoothstep(0.0, 2.0, spot.y), isHeld = clear * (1.0 - smoothstep(0.1, 1.1, abs(band - _Band - 0.5)));
  // Below her both are equally faint.
  float plain = mix(min(0.35 / max(_Strength, 0.01), 1.0), 1.0, clear);
  // All of it is light in the water, without an edge: a drawn line, or another blue right behind it, would be a seam in the sea.
  // Along its sides it breathes, and comes and goes in long stretches.
  float inside = side / halfWidth, off = inside - 0.22, breath = 0.7 + 0.3 * sin(spot.y * 0.8 + time * 0.7);
  float shine = exp(-60.0 * off * off) * smoothstep(0.0, 0.15, inside) * breath * plain * (0.12 + 0.03 * isHeld);
  float wash = clear * smoothstep(0.0, 0.9, inside) * (0.2 - 0.05 * band + 0.05 * isHeld);
  shown = Painted(wash + shine, 0.0, vec3(0.0)) * (1.0 - smoothstep(0.4, 1.0, spot.y / reach));
}
#endif
