// Where a broadside of the player's ship reaches, in three bands of range. Its picture has the marks in red, and how
// deep the wash is in green.
#include "zone.glsl"

uniform sampler2D _MainTex;
uniform float _Loaded = 1.0;
uniform float _Band = 0.0;  // in which the target is

#ifndef VERTEX
void main() {
  vec2 picture = texture(_MainTex, vec2(spot.x / halfWidth * 0.5 + 0.5, spot.y / reach)).rg;
  float third = reach / 3.0, inside = min(side, reach - spot.y);
  float isHeld = _Plain * step(abs(spot.y / third - _Band - 0.5), 0.5);

  // While the guns are loading, only a broken outline is left.
  float dashes = max(_Loaded, smoothstep(0.2, 0.26, abs(fract((spot.x + spot.y) * 2.5) - 0.5)));
  float rim = Rim(inside, 0.025 + 0.045 * _Plain) * dashes;
  float bands = Stroke(abs(spot.y - 1.5 * third) - 0.5 * third, 0.03) * max(_Plain * 0.7, step(side, 0.3));
  float lines = max(max(rim, bands) * (0.55 + 0.4 * _Loaded), picture.r * _Plain * (0.6 + 0.4 * isHeld));

  float wash = picture.g * _Plain + 0.12 * isHeld + Glow(inside, 0.4) * (0.22 * _Loaded + 0.2 * _Plain);
  vec3 bright = mix(mix(_TintColor.rgb, vec3(1.0), 0.75), vec3(1.0, 0.86, 0.42), _Plain);
  shown = Painted(wash, lines, bright) * (Within(inside) * smoothstep(0.0, 0.9, spot.y));
}
#endif
