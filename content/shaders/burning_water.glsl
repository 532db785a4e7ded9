// Pale fire that creeps over black water in veins, and is brightest along its edge.
#include "patch.glsl"

uniform sampler2D _Noise;

VARYING float clear;

#ifdef VERTEX
void main() { clear = 1.0 - 0.7 * FogAt(Lay()); }
#else
void main() {
  vec3 drift = texture(_Noise, spot * 0.09 + time * 0.012).rgb;
  vec3 noise = texture(_Noise, spot * 0.13 + drift.rg * 0.13 - time * vec2(0.02, 0.008)).rgb;
  float inside = reach - length(spot) - 0.35 * drift.b;
  float veins = exp(-abs(noise.g - 0.5) * 24.0) * (0.25 + 1.1 * drift.r);
  float heat = veins + 0.3 * smoothstep(0.45, 0.8, noise.r) + exp(-inside * inside * 16.0) * (0.4 + noise.b);

  vec3 fire = vec3(0.04, 0.8, 0.66) * heat + vec3(0.9, 0.2, 0.3) * max(heat - 0.65, 0.0);
  shown = vec4(vec3(0.0, 0.07, 0.1) + fire, 0.78) * smoothstep(-0.14, 0.05, inside) * Within(reach - length(spot)) * clear;
}
#endif
