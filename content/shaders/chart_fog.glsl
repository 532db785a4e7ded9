// Hides those waters of a chart where the captain has never been. Its edge is torn, and drifts.
#include "frame.glsl"

uniform mat4 world;
// White where it has lifted.
uniform sampler2D _Mask;
uniform sampler2D _Noise;
uniform vec4 _Paper = vec4(0.93, 0.84, 0.65, 1.0);
uniform vec4 _Ink = vec4(0.28, 0.17, 0.1, 1.0);

VARYING vec2 at;
VARYING vec2 place;

#ifdef VERTEX
void main() {
  vec3 there = (world * vec4(position, 1.0)).xyz;
  at = texturePlace;
  place = there.xz;
  gl_Position = viewProjection * vec4(there, 1.0);
}
#else
// The mask has few pixels: between them it runs smoothly.
float OpenAt(vec2 where) {
  vec2 size = vec2(textureSize(_Mask, 0)), pixel = clamp(where * size, vec2(0.5), size - 0.5) - 0.5, within = fract(pixel);
  return texture(_Mask, (floor(pixel) + within * within * (3.0 - 2.0 * within) + 0.5) / size).r;
}

float SlowAt(vec2 where) { return texture(_Noise, where * 0.33 + time * vec2(0.003, 0.001)).r; }

void main() {
  float slow = SlowAt(place), lit = SlowAt(place + vec2(-0.04, 0.05)) - slow;
  float billow = slow * 0.65 + texture(_Noise, place * 1.1 + slow * 0.1 - time * vec2(0.002, 0.004)).g * 0.35;
  float ragged = texture(_Noise, place * 2.9 + time * vec2(-0.004, 0.003)).b;
  float soft = 0.5 - OpenAt(at) + (billow - 0.5) * 0.6, thick = soft + (ragged - 0.5) * 0.25;
  // It ends on the innermost line of the chart's frame.
  float torn = smoothstep(0.0, 0.05, thick), within = 0.0015 + max(abs(place.x) - 2.235, abs(place.y) - 1.095);
  float inFrame = clamp(0.5 - within / fwidth(within), 0.0, 1.0);

  vec3 mist = mix(_Paper.rgb * 0.9, mix(_Paper.rgb, vec3(1.0), 0.08 + 0.37 * _Paper.g), clamp(0.35 + billow * 0.7 - lit * 1.6, 0.0, 1.0));
  mist = mix(mist, _Ink.rgb, exp(-abs(thick - 0.03) * 50.0) * 0.35);
  // What is known of the coasts there can be guessed at where it is thin, and its shadow falls on the chart.
  float hidden = torn * mix(0.86, 0.97, smoothstep(0.35, 0.65, billow)), shadow = smoothstep(-0.12, 0.08, soft) * 0.35;
  float all = hidden + shadow * (1.0 - hidden);
  shown = vec4(mix(vec3(0.1, 0.06, 0.03), mist, hidden / max(all, 0.001)), all * inFrame);
}
#endif
