// Signs, names, ropes, smoke and sparks: shown in their own colours, dimmed by the fog alone.
#include "frame.glsl"

uniform sampler2D picture;

VARYING vec4 paint;
VARYING vec2 at;
VARYING float fog;
VARYING float clear;

#ifdef VERTEX
layout(location = 4) in float clearOfWater;

void main() {
  paint = colour;
  clear = clearOfWater;
  at = texturePlace;
  fog = FogAt(position);
  gl_Position = viewProjection * vec4(position, 1.0);
}
#else
void main() {
  vec4 own = texture(picture, at) * paint * clamp(clear, 0.0, 1.0);
  // Pictures and colours come multiplied by their alpha; without one, colour is only added.
  shown = vec4(mix(own.rgb, fogColour * own.a, fog), own.a);
}
#endif
