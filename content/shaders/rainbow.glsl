// A rainbow over falling water: by day, while the sun shines.
#include "frame.glsl"

uniform mat4 world;

VARYING vec4 light;

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz;
  float shines = smoothstep(0.3, 0.9, dot(sunColour, vec3(0.33))) * (1.0 - FogAt(place));
  // It fades at both edges and toward its feet.
  light = vec4(colour.rgb, 0.32 * shines * sin(texturePlace.x * 3.14159) * smoothstep(0.0, 0.3, 0.5 - abs(texturePlace.y - 0.5)));
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() { shown = light; }
#endif
