// A skin of whirling water: the funnel of a waterspout, the veil around it, the spray at its foot.
#include "storm.glsl"

uniform vec4 _DarkColor = vec4(0.16, 0.2, 0.27, 1.0);
uniform vec4 _PaleColor = vec4(0.62, 0.7, 0.78, 1.0);
uniform vec2 _Repeats = vec2(1.0, 3.0);  // of the streaks, around and along
uniform float _Pace = 0.5;               // repeats a second
uniform float _Twist = 2.0;
uniform float _Holes = 0.0;              // from 0, a closed skin, to 1
uniform float _Softness = 0.16;          // of their edges
uniform float _Frayed = 0.0;             // how many more holes there are at its top

VARYING float up;  // 0 on the water, 1 in the cloud

#ifdef VERTEX
void main() {
  up = clamp(position.y / 10.0, 0.0, 1.0);
  // It writhes between its two ends, and swellings climb up it.
  vec2 bend = vec2(sin(up * 6.5 - time * 0.8), cos(up * 5.1 - time * 0.57)) * 3.6 * up * (1.0 - up);
  float swell = 1.0 + 0.2 * up * (1.0 - up) * sin(up * 44.0 - time * 5.0 + texturePlace.x * 6.2832);
  Put(vec3(position.xz * swell + bend, position.y).xzy);
}
#else
void main() {
  vec2 flow = at * _Repeats + vec2(time * _Pace, -time * 0.22);
  flow.y += at.x * _Twist;
  float streaks = texture(_Noise, flow).r * 0.6 + texture(_Noise, flow + vec2(time * _Pace * 0.6, 0.0)).b * 0.4;
  float squarely = Squarely();

  float cover = smoothstep(0.0, _Softness, streaks - _Holes - _Frayed * at.y * at.y);
  cover *= smoothstep(0.0, 0.3, squarely + (streaks - 0.62) * 0.9);
  // It comes down from the cloud, and is lost in it again.
  cover *= smoothstep(0.0, 0.25, up + _Presence * 1.25 - 1.0) * (1.0 - smoothstep(0.84, 0.97, up));

  float pale = smoothstep(0.42, 0.72, streaks) * (0.8 - 0.55 * up) + 0.4 * exp(-up * 12.0) + 0.25 * (1.0 - squarely);
  vec4 paint = mix(_DarkColor, _PaleColor, min(pale, 1.0));
  shown = Lit(paint.rgb, paint.a * cover * smoothstep(0.15, 1.2, length(toEye)));
}
#endif
