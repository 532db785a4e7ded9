// The likeness of an artefact that springs up before a ship's sails, so that all see what is at work there.
#include "aura.glsl"

uniform float _FacesEye = 1.0;
uniform float _Middle = 0.55;  // the height in its model that comes to its place

#ifdef VERTEX
void main() {
  vec3 toEye = (eye - world[3].xyz) * mat3(world);
  float yaw = (atan(toEye.x, toEye.z) + 0.45 * sin(time * 2.5)) * _FacesEye;
  mat3 turn = mat3(cos(yaw), 0.0, -sin(yaw), 0.0, 1.0, 0.0, sin(yaw), 0.0, cos(yaw));
  // It is solid, and so it shrinks where others fade. From afar it is larger than life.
  float size = smoothstep(0.0, 0.6, Unfolded()) * Strength() * clamp(distance(eye, world[3].xyz) / 5.0, 1.0, 1.7);
  Place(turn * (position - vec3(0.0, _Middle, 0.0)) * size);
  // Nearer to the eye, and as large as before: no mast cuts it.
  gl_Position = viewProjection * vec4(mix(place, eye, 0.2), 1.0);
  facing = normalize(mat3(world) * turn * normal);
}
#else
void main() {
  float light = 0.85 + 0.35 * dot(normalize(facing), normalize(eye - place + vec3(0.0, distance(eye, place), 0.0)));
  shown = vec4(Fogged(mix(paint * light, _Color.rgb, pow(Rim(), 3.0) * 0.6), place), 1.0);
}
#endif
