// Where a broadside of the player's ship reaches, in three bands of range: the nearer, the better the guns hit, and the
// deeper is the wash. Around the band with the target the lines turn gold. Hers at both sides are one, and run past her.
#include "zone.glsl"
#include "foam.glsl"

uniform float _Band = 0.0;  // in which the target is

#ifndef VERTEX
void main() {
  float third = reach / 3.0, band = spot.y / third;
  float clear = smoothstep(0.0, 2.0, spot.y), isHeld = clear * smoothstep(0.75, 0.35, abs(band - _Band - 0.5));
  // Below her both are equally faint.
  float plain = mix(min(0.35 / max(_Strength, 0.01), 1.0), 1.0, clear);
  // Broken foam winds along its sides, and the wash comes up softly towards its middle: a drawn line, or another blue right behind it,
  // would be a seam in the sea. Where a band ends there is a short line at either side.
  vec2 at = onSea + origin;
  float broken = smoothstep(0.3, 0.7, texture(water, at * 0.37).a) * smoothstep(0.2, 0.8, texture(water, at.yx * 1.6).b);
  float wide = max(0.2, 1.5 * fwidth(side)), drift = broken * Glow(abs(side - wide - 0.35 * texture(water, at * 0.13).a), wide);
  float ticks = Stroke(abs(spot.y - 1.5 * third) - 0.5 * third, 0.025) * Glow(side, 0.35);

  float wash = clear * smoothstep(0.0, 0.7, side / halfWidth) * (0.26 - 0.07 * band + 0.16 * isHeld);
  vec3 bright = mix(mix(_TintColor.rgb, vec3(1.0), 0.7), vec3(1.0, 0.86, 0.42), isHeld);
  shown = Painted(wash, max(drift, ticks) * 0.7 * plain, bright) * (Within(min(side, reach - spot.y)) * Ebbing(spot.y / reach));
}
#endif
