// What runs along bands: the streaks of a gale, the water of a whirl, iron dust between the ends of a magnet.
#include "aura.glsl"

uniform float _Streaks = 1.0;  // on each band
uniform float _Pace = 2.0;     // streaks a second
uniform float _Steady = 0.0;   // what is seen of the band between them
uniform float _Dust = 0.0;     // from wisps (0) to grains (1)

#ifdef VERTEX
void main() { Place(position); }
#else
void main() {
  float along = fract(at.x * _Streaks - time * _Pace + at.z);
  float streak = max(smoothstep(0.1, 0.85, along) * (1.0 - smoothstep(0.85, 1.0, along)), _Steady);
  float ends = smoothstep(0.0, 0.25, min(at.x, Unfolded() - at.x));
  float across = 1.0 - abs(at.y * 2.0 - 1.0);
  vec2 drift = vec2(at.x * 2.2 - time * _Pace * 0.35 + at.z * 3.1, at.y * 0.22 + at.z);
  float wisps = texture(_Noise, drift).r, grains = texture(_Noise, drift * vec2(5.0, 7.0)).g;
  float torn = mix(wisps, grains, _Dust);
  float cover = smoothstep(0.25, 0.8, streak * ends * across * 1.5 + (torn - 0.62) * 1.3);
  Show(InThisLight(paint * _Color.rgb), cover * mix(0.6, 0.95, _Dust));
}
#endif
