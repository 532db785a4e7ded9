// Signs, names, ropes, smoke and sparks: shown in their own colours, dimmed by the fog alone.
#include "frame.glsl"

uniform sampler2D picture;
uniform bool isAdditive;

VARYING vec4 paint;
VARYING vec2 at;
VARYING float fog;

#ifdef VERTEX
void main() {
  paint = colour;
  at = texturePlace;
  fog = FogAt(position);
  gl_Position = viewProjection * vec4(position, 1.0);
}
#else
void main() {
  vec4 own = texture(picture, at) * paint;
  shown = isAdditive ? vec4(own.rgb, own.a * (1.0 - fog)) : vec4(mix(own.rgb, fogColour, fog), own.a);
}
#endif
