// Painted wood, stone and earth: plain colours of the corners, in the light of the place.
#include "lit.glsl"

uniform mat4 world;
uniform vec4 _TintColor = vec4(1.0, 1.0, 1.0, 1.0);
// Shows where the alpha of a corner is low.
uniform vec4 _PaintColor = vec4(0.45, 0.16, 0.12, 1.0);
uniform float _Glow = 0.0;

#ifdef VERTEX
void main() {
  place = (world * vec4(position, 1.0)).xyz;
  vec3 facing = normalize(mat3(world) * normal);
  paint = Linear(mix(_PaintColor.rgb, colour.rgb, colour.a) * _TintColor.rgb);
  around = AmbientAt(place, facing) + LampsAt(place, facing) + _Glow;
  direct = sunColour * max(dot(facing, toSun), 0.0);
  fog = FogBefore(place);
#ifdef CLEARS
  away = (viewProjection * world[3]).w;
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
}
#endif
