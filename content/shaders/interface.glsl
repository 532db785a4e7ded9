// Pictures and letters of the interface. Their colours come multiplied by their alpha.
#include "frame.glsl"

uniform vec2 screen;
uniform sampler2D picture;
#ifdef STENCIL
uniform sampler2D stencil;
uniform vec2 stencilRight, stencilUp, stencilStart;
VARYING vec2 onStencil;
#endif
uniform float _GrayscaleAmount = 0.0;

VARYING vec4 paint;
VARYING vec2 at;

#ifdef VERTEX
void main() {
  paint = vec4(colour.rgb * colour.a, colour.a);
  at = texturePlace;
#ifdef STENCIL
  onStencil = position.x * stencilRight + position.y * stencilUp + stencilStart;
#endif
  gl_Position = vec4(position.xy / screen * 2.0 - 1.0, 0.0, 1.0);
}
#else
void main() {
  vec4 own = texture(picture, at);
  own.rgb = mix(own.rgb, vec3(dot(own.rgb, vec3(0.30, 0.59, 0.11))), _GrayscaleAmount);
  own *= paint;
#ifdef STENCIL
  own *= texture(stencil, onStencil).a;
#endif
  shown = own;
}
#endif
