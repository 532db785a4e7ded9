// For what draws a finished picture once more.
#include "frame.glsl"

uniform sampler2D picture;

VARYING vec2 at;

#ifdef VERTEX
void main() {
  at = position.xy * 0.5 + 0.5;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif
