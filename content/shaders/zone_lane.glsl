// Where a broadside of the player's ship reaches, in three bands of range. Its picture has the marks in red, and how
// deep the wash is in green.
#include "zone.glsl"

uniform sampler2D _MainTex;
uniform float _Loaded = 1.0;
uniform float _Band = 0.0;  // in which the target is

#ifndef VERTEX
void main() {
  float third = reach / 3.0, band = spot.y / third, inside = min(side, reach - spot.y);
  // Each band's marks are as wide as they are long, in a lane of any width.
  vec2 picture = texture(_MainTex, vec2(spot.x / third + 0.5, spot.y / reach)).rg;
  float isHeld = _Plain * smoothstep(0.55, 0.45, abs(band - _Band - 0.5));

  float rim = Rim(side, 0.02 + 0.025 * _Plain);
  // Where a band ends there is a short line at either side.
  float ticks = Stroke(abs(spot.y - 1.5 * third) - 0.5 * third, 0.025) * Glow(side, 0.35);
  float lines = max(max(rim, ticks) * 0.7, picture.r * (0.25 + 0.65 * isHeld));

  float wash = picture.g * _Plain + 0.16 * isHeld + Glow(side, 0.4) * (0.16 * _Loaded + 0.16 * _Plain);
  vec3 bright = mix(mix(_TintColor.rgb, vec3(1.0), 0.7), vec3(1.0, 0.86, 0.42), picture.r * isHeld);
  shown = Painted(wash, lines, bright) * (Within(inside) * smoothstep(0.0, 0.9, spot.y) * Ebbing(spot.y / reach));
}
#endif
