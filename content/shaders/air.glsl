// The sky without its clouds, as it is seen and as it is mirrored in the sea.

uniform vec3 zenith;

vec3 SkyAt(vec3 direction) {
  float up = max(direction.y, 0.0);
  return mix(HazeAt(direction), zenith, 1.0 - exp2(-6.0 * up));
}
