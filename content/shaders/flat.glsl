// Signs, names, ropes, smoke and sparks: shown in their own colours, dimmed by the fog alone.
#include "frame.glsl"

uniform sampler2D picture;
uniform bool isAdditive;

VARYING vec4 paint;
VARYING vec2 at;
VARYING float fog;

#ifdef VERTEX
void main() {
  paint = vec4(colour.rgb * colour.a, colour.a);
  at = texturePlace;
  fog = FogAt(position);
  gl_Position = viewProjection * vec4(position, 1.0);
}
#else
void main() {
  vec4 own = texture(picture, at) * paint;
  // Pictures come multiplied by their alpha; without one, colour is only added.
  shown = isAdditive ? vec4(own.rgb * (1.0 - fog), 0.0) : vec4(mix(own.rgb, fogColour * own.a, fog), own.a);
}
#endif
