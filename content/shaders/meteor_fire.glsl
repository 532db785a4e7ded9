// The fire around a falling stone: white at its head, torn into red tongues behind.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;

VARYING vec2 at;  // around it, and from head to tail
VARYING vec3 facing;
VARYING vec3 place;

#ifdef VERTEX
void main() {
  at = texturePlace;
  place = (world * vec4(position, 1.0)).xyz;
  facing = mat3(world) * normal;
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  float thick = abs(dot(normalize(facing), normalize(eye - place))), back = at.y * at.y;
  float tongues = texture(_Noise, vec2(at.x, back * 0.55 - time * 1.3)).g;
  float heat = (1.0 - back) * (0.5 + 0.6 * thick) + (tongues - 0.5) * (0.5 + back);
  vec3 fire = mix(vec3(0.85, 0.16, 0.03), vec3(1.0, 0.62, 0.1), smoothstep(0.2, 0.6, heat));
  fire = mix(fire, vec3(1.0, 0.97, 0.75), smoothstep(0.65, 1.05, heat));
  // The stone shows through.
  float before = gl_FrontFacing ? 1.0 - thick * (1.0 - smoothstep(0.08, 0.2, back)) : 1.0;
  shown = vec4(fire, smoothstep(0.18, 0.42, heat) * before * (1.0 - 0.7 * FogAt(place)));
}
#endif
