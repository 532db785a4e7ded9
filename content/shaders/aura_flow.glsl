// Streaks that run along bands: a gale, a whirl, the lines of a magnet.
#include "aura.glsl"

uniform float _Streaks = 1.0;  // on each band
uniform float _Pace = 2.0;     // streaks a second
uniform float _Steady = 0.0;   // what is seen of the band between them

#ifdef VERTEX
void main() { Place(position); }
#else
void main() {
  float along = fract(at.x * _Streaks - time * _Pace + at.z);
  float streak = max(smoothstep(0.25, 0.9, along) * (1.0 - smoothstep(0.9, 1.0, along)), _Steady);
  float ends = smoothstep(0.0, 0.15, min(at.x, Unfolded() - at.x));
  float core = streak * ends - abs(at.y * 2.0 - 1.0);
  Show(mix(paint * _Color.rgb, vec3(1.0), smoothstep(0.6, 1.2, core)), smoothstep(0.0, 0.5, core) * 0.9);
}
#endif
