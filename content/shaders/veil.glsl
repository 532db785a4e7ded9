// A wall of mist that glows like the sky above another sea.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform vec4 _Color = vec4(1.0, 0.7, 0.45, 1.0);

VARYING vec2 at;
VARYING vec3 spot;
VARYING vec3 light;
VARYING vec4 fog;

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz;
  at = texturePlace;
  spot = place;
  light = max(skyLight * 0.7 + sunColour * 0.35, vec3(0.16, 0.19, 0.26));
  fog = FogBefore(place) * vec4(1.0, 1.0, 1.0, 0.5);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  vec3 slow = texture(_Noise, vec2(at.x * 0.45 + time * 0.006, at.y * 0.35 - time * 0.011)).rgb;
  vec3 quick = texture(_Noise, vec2(at.x * 1.1 - time * 0.010, at.y * 0.8 - time * 0.027)).rgb;
  float billows = slow.r * 0.6 + quick.g * 0.4, up = at.y + at.x * at.x * 0.5;
  float sides = 1.0 - smoothstep(0.4, 1.0, abs(at.x));
  float cover = smoothstep(0.0, 0.5, billows * 0.9 + 0.42 - up) * sides * smoothstep(0.0, 0.14, at.y);
  // The other sky shines low in its middle, and plainest where the mist is thin.
  float shine = clamp(1.1 - 1.5 * up, 0.0, 1.0) * sides * (0.6 + 0.5 * quick.b);
  vec3 mist = Developed(Linear(vec3(0.88, 0.91, 0.95)) * light);
  // It opens before whoever sails through it.
  cover *= mix(0.08, 0.92, smoothstep(4.0, 10.0, distance(eye, spot)));
  // By night it only glimmers.
  vec3 other = _Color.rgb * clamp(light * 1.7, 0.0, 1.0);
  shown = vec4(Fogged(mix(mist, other, clamp(shine, 0.0, 0.9)), fog), cover);
}
#endif
