// Mist that climbs around a ship, as if hands moved in it. It has the colour of embers until the tint gets its green.
#include "aura.glsl"

#ifdef VERTEX
void main() { Place(position * vec3(1.0, Unfolded(), 1.0)); }
#else
void main() {
  vec2 flow = vec2(at.x * 4.0, at.y * 0.55);
  float slow = texture(_Noise, flow + vec2(time * 0.02, -time * 0.10)).r;
  float quick = texture(_Noise, flow * vec2(2.0, 1.4) + vec2(-time * 0.03, -time * 0.21)).g;
  float wisps = slow * 0.62 + quick * 0.38, low = 1.0 - at.y;
  float cover = smoothstep(0.5, 0.85, wisps + low * 0.3 - at.y * 0.2) * smoothstep(0.0, 0.5, low) * smoothstep(0.0, 0.12, at.y);
  vec3 hue = mix(vec3(1.0, 0.80, 0.50), _Color.rgb, min(_TintColor.g * 5.0, 1.0));
  Show(InThisLight(hue) * (0.85 + 0.35 * wisps), cover * 0.5);
}
#endif
