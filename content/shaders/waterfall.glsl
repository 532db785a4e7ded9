// Water that falls, white where it breaks. Whoever moves `_MainTex` lets it run.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform vec2 _MainTex_offset = vec2(0.0);

VARYING vec2 at;
VARYING vec3 light;
VARYING vec4 fog;

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz;
  at = texturePlace;
  light = skyLight + sunColour * 0.5;
  fog = FogBefore(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  // Threads of water, drawn out the longer the farther they have fallen.
  vec2 run = vec2(at.x * 0.9, at.y * 0.5) - _MainTex_offset;
  float threads = texture(_Noise, run * vec2(1.0, 0.35)).r * 0.6 + texture(_Noise, run * vec2(2.3, 1.0)).g * 0.4;
  float white = smoothstep(0.42 - 0.25 * at.y, 0.62, threads), edge = 1.0 - abs(at.x * 2.0 - 1.0);
  vec3 water = mix(vec3(0.35, 0.62, 0.68), vec3(0.97, 0.99, 1.0), white);
  float cover = smoothstep(0.0, 0.35, edge + 0.7 * (threads - 0.5)) * (0.72 + 0.28 * white);
  shown = vec4(Fogged(Developed(Linear(water) * light), fog), cover);
}
#endif
