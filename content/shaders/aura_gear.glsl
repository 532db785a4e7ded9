// A cogwheel of light that turns around a hull.
#include "aura.glsl"

uniform float _Teeth = 16.0;
uniform float _Pace = 2.5;  // teeth a second

#ifdef VERTEX
void main() { Place(position * mix(0.4, 1.0, Unfolded())); }
#else
void main() {
  float tooth = abs(fract(at.x * _Teeth - time * _Pace) * 2.0 - 1.0);
  float edge = mix(0.55, 0.95, smoothstep(0.42, 0.6, tooth));
  float inside = min(edge - at.y, at.y - 0.22);
  float body = smoothstep(0.0, 0.03, inside), line = 1.0 - smoothstep(0.03, 0.12, abs(inside - 0.03));
  Show(mix(_Color.rgb, vec3(1.0, 0.92, 0.6), line), body * 0.6 + line * 0.5);
}
#endif
