// Woods. A plant is a tube of four rings that its material draws out: firs, palms, or towers of rock. There are two kinds,
// a high and a low one. NEAR shows their leaves.
#include "ashore.glsl"

uniform sampler2D _Noise;
// How high and how wide each ring is, for a plant of size 1.
uniform vec4 _Heights = vec4(0.05, 0.32, 0.62, 0.78);
uniform vec4 _Widths = vec4(0.22, 0.52, 0.42, 0.0);
uniform vec4 _LowHeights = vec4(0.0, 0.95, 0.6, 1.04);
uniform vec4 _LowWidths = vec4(0.04, 0.03, 0.62, 0.0);
uniform vec4 _Leaf = vec4(0.38, 0.62, 0.25, 1.0);
uniform vec4 _Shade = vec4(0.12, 0.32, 0.16, 1.0);  // of its lower rings
uniform vec4 _LowLeaf = vec4(0.52, 0.68, 0.26, 1.0);
uniform vec4 _LowShade = vec4(0.42, 0.31, 0.20, 1.0);
uniform vec4 _Lobes = vec4(0.82, 0.14, 0.0, 0.0);  // how far its hollows reach out, of the high kind and of the low one
uniform vec4 _Low = vec4(0.12, 1.0, 0.0, 0.0);  // the share of the low kind inland, and on beaches
uniform vec4 _Round = vec4(1.0, 1.0, 0.0, 0.0);  // how round the crowns of both kinds are from nearby
uniform vec4 _Snow = vec4(0.95, 0.97, 1.0, 0.0);

VARYING vec3 paint;

#ifdef VERTEX
layout(location = 4) in vec2 bearing;

void main() {
  bool isLow = colour.r < (colour.a > 0.5 ? _Low.y : _Low.x);
  vec4 heights = isLow ? _LowHeights : _Heights, widths = isLow ? _LowWidths : _Widths;
  if (colour.b < 0.5) {
    float lobe = isLow ? _Lobes.y : _Lobes.x;
    widths.yzw *= lobe;
    // So the leaves of a palm hang down between its hollows.
    heights.z = mix(heights.y, heights.z, lobe);
  }
  // Between two rings its crown is round, for those who are near.
  float near = NearnessOf((world * vec4(position, 1.0)).xyz);
  int ring = min(int(texturePlace.x), 2);
  float beyond = texturePlace.x - float(ring);
  vec2 share = vec2(beyond);
  float bow = near * (isLow ? _Round.y : _Round.x), turn = beyond * 1.5708;
  if (ring == 1) share = mix(share, vec2(sin(turn), 1.0 - cos(turn)), bow);
  if (ring == 2) share = mix(share, vec2(1.0 - cos(turn), sin(turn)), bow);
  float wide = mix(widths[ring], widths[ring + 1], share.x), high = mix(heights[ring], heights[ring + 1], share.y);
  high *= 0.7 + 0.6 * colour.g;
  // Undergrowth, whose size is below 0, only grows there.
  float size = texturePlace.y < 0.0 ? -texturePlace.y * near : texturePlace.y;
  // Nobody sees them so far off, and land_renderer.cpp leaves them out.
  size *= 1.0 - smoothstep(42.0, 55.0, distance((world * vec4(position, 1.0)).xyz, eye));
  vec3 way = vec3(bearing.x * wide, high, bearing.y * wide) * size;

  float up = texturePlace.x / 3.0;
  paint = isLow ? mix(_LowShade.rgb, _LowLeaf.rgb, smoothstep(0.4, 0.7, up)) : mix(_Shade.rgb, _Leaf.rgb, up);
  paint *= 0.82 + 0.36 * colour.g;
  vec3 facing = normalize(mat3(world) * vec3(bearing.x, 0.2 + up, bearing.y));
  StandAt((world * vec4(position + way, 1.0)).xyz, facing);
}
#else
void main() {
  vec3 facet = Facet(), leaf = mix(paint, _Snow.rgb, _Snow.a * smoothstep(0.22, 0.5, facet.y)), facing = facet + outwards * 0.5;
#ifdef NEAR
  vec3 place = eye + fromEye;
  float near = NearnessOf(place);
  vec3 leaves = near * (texture(_Noise, SeenFromItsFront(place, outwards) * 2.9).rgb - 0.5);
  leaf *= 1.0 + 1.1 * leaves.g;
  facing = mix(facet, outwards, 0.4 * near) + outwards * 0.5 + leaves * 1.2;
#endif
  shown = Lit(leaf, normalize(facing));
}
#endif
