// Where a broadside of the player's ship reaches, in three bands of range: the nearer, the better the guns hit, and the
// deeper is the wash. Around the band with the target the lines turn gold. Hers at both sides are one, and run past her.
#include "zone.glsl"

uniform float _Band = 0.0;  // in which the target is

#ifndef VERTEX
void main() {
  float third = reach / 3.0, band = spot.y / third;
  float clear = smoothstep(0.0, 0.9, spot.y), isHeld = clear * smoothstep(0.75, 0.35, abs(band - _Band - 0.5));
  // Below her both are equally faint.
  float plain = mix(min(0.35 / max(_Strength, 0.01), 1.0), 1.0, clear);
  // Dashes lead along its sides, and the wash comes up softly beside them: a whole line with another blue behind it would be a seam
  // in the sea. Where a band ends there is a short line at either side.
  float dashes = smoothstep(0.16, 0.2, abs(fract(spot.y * 1.25) - 0.5));
  float ticks = Stroke(abs(spot.y - 1.5 * third) - 0.5 * third, 0.025) * Glow(side, 0.35);

  float wash = clear * smoothstep(0.0, 0.8, side) * (0.26 - 0.07 * band + 0.16 * isHeld);
  vec3 bright = mix(mix(_TintColor.rgb, vec3(1.0), 0.7), vec3(1.0, 0.86, 0.42), isHeld);
  shown = Painted(wash, max(Rim(side, 0.045) * dashes, ticks) * 0.7 * plain, bright) * (Within(min(side, reach - spot.y)) * Ebbing(spot.y / reach));
}
#endif
