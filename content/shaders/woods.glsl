// Woods. A plant is a tube of four rings that its material draws out: firs, palms, or towers of rock. There are two kinds,
// a high and a low one.
#include "ashore.glsl"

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
uniform vec4 _Snow = vec4(0.95, 0.97, 1.0, 0.0);

VARYING vec3 paint;

#ifdef VERTEX
layout(location = 4) in vec2 bearing;

void main() {
  bool isLow = colour.r < (colour.a > 0.5 ? _Low.y : _Low.x);
  int ring = int(texturePlace.x + 0.5);
  float wide = isLow ? _LowWidths[ring] : _Widths[ring], high = isLow ? _LowHeights[ring] : _Heights[ring];
  if (colour.b < 0.5 && ring > 0) {
    float lobe = isLow ? _Lobes.y : _Lobes.x;
    wide *= lobe;
    // So the leaves of a palm hang down between its hollows.
    if (ring == 2) high = mix(isLow ? _LowHeights.y : _Heights.y, high, lobe);
  }
  high *= 0.7 + 0.6 * colour.g;
  vec3 way = vec3(bearing.x * wide, high, bearing.y * wide) * texturePlace.y;

  float up = ring == 0 ? 0.0 : float(ring) / 3.0;
  paint = isLow ? mix(_LowShade.rgb, _LowLeaf.rgb, smoothstep(0.4, 0.7, up)) : mix(_Shade.rgb, _Leaf.rgb, up);
  paint *= 0.82 + 0.36 * colour.g;
  vec3 facing = normalize(mat3(world) * vec3(bearing.x, 0.2 + up, bearing.y));
  StandAt((world * vec4(position + way, 1.0)).xyz, facing);
}
#else
void main() {
  vec3 facet = Facet();
  shown = Lit(mix(paint, _Snow.rgb, _Snow.a * smoothstep(0.22, 0.5, facet.y)), normalize(facet + outwards * 0.5));
}
#endif
