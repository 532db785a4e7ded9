// A curtain of light that hangs in the air, and is in no hurry.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform vec4 _Color = vec4(0.25, 1.0, 0.55, 1.0);
uniform vec4 _HighColor = vec4(0.62, 0.25, 1.0, 1.0);

VARYING vec2 at;  // along it, and up
VARYING float clearness;

#ifdef VERTEX
void main() {
  at = texturePlace;
  float sway = sin(at.x * 6.0 + time * 0.7) * 0.07 + sin(at.x * 13.0 - time * 1.1) * 0.025;
  vec3 place = (world * vec4(position + vec3(sway * (0.5 + at.y), sin(at.x * 4.0 + time * 0.5) * 0.03, 0.0), 1.0)).xyz;
  clearness = 1.0 - FogBefore(place).a;
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  float slow = texture(_Noise, vec2(at.x * 0.55 + time * 0.013, 0.37)).r;
  float rays = texture(_Noise, vec2(at.x * 3.1 - time * 0.021, 0.11 + at.y * 0.04)).g;
  float height = 0.45 + 0.6 * slow, up = at.y / height;
  float light = smoothstep(0.0, 0.24 + 0.1 * rays, at.y) * pow(clamp(1.0 - up, 0.0, 1.0), 1.25) * (0.35 + 1.1 * rays * rays);
  light *= smoothstep(0.0, 0.16, at.x) * (1.0 - smoothstep(0.84, 1.0, at.x));
  // By day one has to know that it is there.
  float night = 1.0 - 0.45 * smoothstep(0.1, 0.9, dot(skyLight, vec3(0.333)));
  vec3 hue = mix(_Color.rgb, _HighColor.rgb, smoothstep(0.15, 0.8, up));
  shown = vec4(mix(hue, vec3(1.0), 0.12 + light * light * 0.3), clamp(light * 1.1, 0.0, 0.85) * night * clearness);
}
#endif
