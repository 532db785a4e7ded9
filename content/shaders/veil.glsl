// A wall of mist that glows like the sky above another sea.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform vec4 _Color = vec4(1.0, 0.7, 0.45, 1.0);

VARYING vec2 at;
VARYING vec3 spot;
VARYING vec4 fog;

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz;
  at = texturePlace;
  spot = place;
  fog = FogBefore(place) * vec4(1.0, 1.0, 1.0, 0.5);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
// Its sheets are wider than high, and billows are round.
float Billows(vec2 place) {
  vec2 far = place * vec2(0.42, 0.36);
  float slow = texture(_Noise, far + time * vec2(0.004, -0.003)).r, quick = texture(_Noise, far * 2.6 - time * vec2(0.006, 0.012)).g;
  return slow * 0.65 + quick * 0.35 - 0.5;
}

void main() {
  vec2 toLight = vec2(0.0, 0.12) - at;
  float billows = Billows(at), off = length(toLight * vec2(1.0, 1.2));
  // A bank of mist: it is heaped over the water, highest in its middle, and its upper edge is soft and round.
  float top = 0.7 * (1.0 - at.x * at.x) + 0.9 * billows;
  float cover = smoothstep(0.0, 0.42, top - max(at.y, 0.0));
  cover *= 1.0 - smoothstep(0.7, 1.0, max(abs(at.x), at.y));
  // At its foot it spreads over the water in tongues, and thins out.
  cover *= smoothstep(-0.8, 0.35, at.y + 1.2 * billows);
  // It is of the air around it, only paler. The other sky shines through it from low in its middle, and lights each billow on that side.
  float day = dot(fog.rgb, vec3(0.33)), lit = billows - Billows(at + normalize(toLight) * 0.07);
  vec3 mist = fog.rgb * mix(1.15, 0.96, day) + vec3(0.07, 0.09, 0.11) * (1.0 - day);
  vec3 other = mix(_Color.rgb, vec3(1.0), 0.35 * exp2(-9.0 * off));
  float shine = exp2(-3.2 * off * off - 1.1 * off) * (0.85 + 1.2 * lit);
  mist *= 1.0 + mix(1.0, 0.4, day) * (lit + 0.5 * billows);
  // It opens before whoever sails through it.
  cover *= mix(0.08, 0.9 - 0.2 * day, smoothstep(4.0, 10.0, distance(eye, spot)));
  shown = vec4(Fogged(mix(mist, other, clamp(shine * mix(0.8, 0.6, day), 0.0, 1.0)), fog), cover);
}
#endif
