// The likeness of an artefact that springs up over a ship, so that all see what is at work there.
#include "aura.glsl"

uniform float _FacesEye = 1.0;

#ifdef VERTEX
void main() {
  vec3 toEye = (eye - world[3].xyz) * mat3(world);
  float yaw = (atan(toEye.x, toEye.z) + 0.45 * sin(time * 2.5)) * _FacesEye;
  mat3 turn = mat3(cos(yaw), 0.0, -sin(yaw), 0.0, 1.0, 0.0, sin(yaw), 0.0, cos(yaw));
  Place(turn * position * smoothstep(0.0, 0.6, Unfolded()));
  facing = normalize(mat3(world) * turn * normal);
}
#else
void main() {
  float light = 0.85 + 0.3 * dot(normalize(facing), vec3(0.4, 0.85, -0.3));
  Show(mix(paint * light, _Color.rgb, pow(Rim(), 2.0) * 0.7), 0.97);
}
#endif
