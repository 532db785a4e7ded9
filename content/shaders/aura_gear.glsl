// A cogwheel of old brass that turns around a hull, tick by tick, half sunk in the water's shine.
#include "aura.glsl"

uniform float _Teeth = 16.0;
uniform float _Pace = 2.5;  // teeth a second

#ifdef VERTEX
void main() { Place(position * mix(0.4, 1.0, Unfolded())); }
#else
void main() {
  float beat = time * _Pace, turned = floor(beat) + smoothstep(0.0, 0.35, fract(beat));
  float around = at.x * _Teeth - turned;
  float tooth = abs(fract(around) * 2.0 - 1.0);
  float edge = mix(0.62, 0.95, smoothstep(0.42, 0.55, tooth));
  float inside = min(edge - at.y, at.y - 0.3);
  float worn = texture(_Noise, vec2(around * 0.12, at.y * 0.5)).r;
  float body = smoothstep(0.0, 0.03, inside);
  // Its edges catch the light, and a line is engraved around it.
  float bevel = 1.0 - smoothstep(0.0, 0.07, inside), line = 1.0 - smoothstep(0.0, 0.012, abs(at.y - 0.47));
  vec3 brass = _Color.rgb * (0.55 + 0.5 * worn) * (1.0 - 0.5 * line) + vec3(0.35, 0.28, 0.14) * bevel;
  Show(InThisLight(brass), body * (0.42 + 0.25 * bevel + 0.3 * (worn - 0.4)));
}
#endif
