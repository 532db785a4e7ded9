// Red, white and blue stripes around a pole. Whoever moves `_MainTex` lets them climb.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform vec2 _MainTex_offset = vec2(0.0);

VARYING vec2 at;
VARYING vec3 light;
VARYING vec4 fog;

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz, facing = normalize(mat3(world) * normal);
  at = texturePlace;
  light = AmbientAt(place, facing) + LampsAt(place, facing) + sunColour * max(dot(facing, toSun), 0.0);
  fog = FogBefore(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  float stripe = fract(at.y * 2.0 - at.x - _MainTex_offset.y);
  vec3 paint = stripe < 0.27 ? vec3(0.78, 0.12, 0.12) : stripe > 0.5 && stripe < 0.77 ? vec3(0.14, 0.28, 0.56) : vec3(0.95, 0.93, 0.88);
  shown = vec4(Fogged(Developed(Linear(paint) * light), fog), 1.0);
}
#endif
