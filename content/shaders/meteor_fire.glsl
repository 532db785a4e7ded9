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
float Tongues(float around, float back, float speed) {
  return texture(_Noise, vec2(around, back - time * speed)).g;
}

void main() {
  float thick = abs(dot(normalize(facing), normalize(eye - place))), back = at.y * at.y;
  float tongues = 0.6 * Tongues(at.x, back * 0.7, 1.3) + 0.4 * Tongues(at.x * 3.0, back * 2.2, 2.9);
  // It has no skin: its edge is thin, and torn the more the farther back.
  float heat = thick * (1.15 - back) + (tongues - 0.5) * (0.9 + 1.2 * back) - 0.1;
  vec3 fire = mix(vec3(0.8, 0.13, 0.02), vec3(1.0, 0.42, 0.04), smoothstep(0.1, 0.5, heat));
  fire = mix(fire, vec3(1.0, 0.78, 0.28), smoothstep(0.6, 1.1, heat));
  // The stone shows through.
  float before = gl_FrontFacing ? 1.0 - smoothstep(0.3, 0.8, thick) * (1.0 - smoothstep(0.08, 0.2, back)) : 1.0;
  shown = vec4(fire, 0.9 * smoothstep(0.0, 0.6, heat) * before * (1.0 - back) * (1.0 - 0.7 * FogAt(place)));
}
#endif
