// A statue: bronze, and green where the rain runs down. Whatever its model is painted in doesn't show.
#include "lit.glsl"

uniform mat4 world;
uniform vec4 _Metal = vec4(0.42, 0.30, 0.17, 1.0);
uniform vec4 _Patina = vec4(0.36, 0.62, 0.54, 1.0);

#ifdef VERTEX
void main() {
  place = (world * vec4(position, 1.0)).xyz;
  vec3 facing = normalize(mat3(world) * normal);
  float rain = smoothstep(0.0, 0.8, facing.y + 0.35 * sin(place.x * 90.0) * sin(place.z * 70.0 + place.y * 40.0));
  paint = Linear(mix(_Metal.rgb, _Patina.rgb, 0.25 + 0.75 * rain));
  vec3 toEye = normalize(eye - place);
  float shine = pow(max(dot(facing, normalize(toSun + toEye)), 0.0), 12.0);
  around = AmbientAt(place, facing) + LampsAt(place, facing);
  direct = sunColour * (max(dot(facing, toSun), 0.0) + 0.9 * shine * (1.0 - 0.7 * rain));
  fog = FogBefore(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#endif
