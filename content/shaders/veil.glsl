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
void main() {
  vec3 slow = texture(_Noise, vec2(at.x * 0.45 + time * 0.006, at.y * 0.35 - time * 0.011)).rgb;
  vec3 quick = texture(_Noise, vec2(at.x * 1.1 - time * 0.010, at.y * 0.8 - time * 0.027)).rgb;
  float billows = slow.r * 0.6 + quick.g * 0.4 - 0.5, off = length(at);
  // A bank of mist: thick over the water in its middle, and torn toward its edge.
  float cover = smoothstep(0.0, 0.75, 0.85 - off + 1.8 * billows);
  cover *= 1.0 - smoothstep(0.7, 1.0, max(abs(at.x), at.y));
  // At its foot it spreads over the water, and thins out.
  cover *= smoothstep(-1.0, 0.25, at.y + 0.3 * billows);
  // It is of the air around it, only paler, by night most of all. The other sky shines low in its middle, nearly white.
  float day = dot(fog.rgb, vec3(0.33)), heaped = 1.0 + mix(0.7, 0.25, day) * billows;
  vec3 mist = (fog.rgb * mix(1.08, 0.96, day) + vec3(0.20, 0.23, 0.25) * (1.0 - day)) * heaped, other = mix(_Color.rgb, vec3(1.0), 0.6 * exp2(-9.0 * off)) * (0.85 + 0.12 * day);
  float shine = (0.5 + 0.5 * quick.b) * exp2(-2.2 * off) * mix(1.4, 0.7, smoothstep(0.1, 0.6, day));
  // It opens before whoever sails through it.
  cover *= mix(0.08, 0.92 - 0.2 * day, smoothstep(4.0, 10.0, distance(eye, spot)));
  shown = vec4(Fogged(mix(mist, other, min(shine, 1.0)), fog), cover);
}
#endif
