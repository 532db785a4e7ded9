// The sea under a waterspout: black water, and arms of foam that wind inwards. It ends where the harm ends.
#include "patch.glsl"
#include "foam.glsl"

uniform float _Presence = 1.0;
uniform float _Core = 5.0;  // within this radius the harm is worse

VARYING vec4 fog;

#ifdef VERTEX
void main() { fog = FogBefore(Lay()); }
#else
void main() {
  float away = length(spot), inside = reach - away;
  float turn = 1.7 * log(away + 0.6) - time * 0.55;
  vec2 wound = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * spot;
  float lace = texture(water, wound * 0.24).b, patches = texture(water, wound * 0.07).a;

  float arms = 0.5 + 0.5 * sin(atan(wound.x, wound.y) * 5.0 + patches * 7.0);
  float core = 1.0 - smoothstep(_Core - 0.3, _Core + 0.1, away);
  float rims = exp(-inside * inside * 9.0) + 0.8 * exp(-(away - _Core) * (away - _Core) * 12.0);
  vec4 foam = FoamOf(lace, min(arms * arms * (0.2 + 0.22 * core) + rims * 0.45 + exp(-away * away * 0.3), 0.8));

  vec3 white = Developed(max(foam.rgb, vec3(0.1, 0.14, 0.2)));
  vec4 seen = mix(vec4(0.01, 0.05, 0.08, 1.0) * (0.55 + 0.25 * core), vec4(white * vec3(0.88, 0.96, 1.0), 1.0), foam.a * 0.9);
  shown = vec4(mix(seen.rgb, fog.rgb * seen.a, fog.a * 0.5), seen.a) * smoothstep(0.0, 0.15, inside) * _Presence;
}
#endif
