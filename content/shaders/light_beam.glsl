// The beams of a lighthouse, and the glare around a lamp: seen from dusk to dawn.
#include "frame.glsl"

uniform mat4 world;
uniform vec4 _Color = vec4(1.0, 0.86, 0.55, 1.0);
uniform float _Depth = 2.0;  // the higher, the softer its edge

VARYING vec3 place;
VARYING vec3 facing;
VARYING float along;
VARYING float night;

#ifdef VERTEX
void main() {
  place = (world * vec4(position, 1.0)).xyz;
  facing = normalize(mat3(world) * normal);
  along = texturePlace.y;
  // Nobody is blinded who sails by right below the lamp.
  night = (1.0 - smoothstep(0.14, 0.3, skyLight.g)) * mix(0.1, 1.0, smoothstep(3.0, 9.0, distance(eye, world[3].xyz)));
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  // Thick in its middle, thin where the eye only grazes it.
  float depth = abs(dot(normalize(eye - place), normalize(facing)));
  float light = pow(depth, _Depth) * (1.0 - along) * (1.0 - along) * night * 0.5 * (1.0 - 0.6 * FogAt(place));
  shown = vec4(_Color.rgb, light);
}
#endif
