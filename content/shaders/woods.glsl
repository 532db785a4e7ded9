// Woods. A plant is a tube of rings that its material draws out, 0 to 3: firs, palms, or towers of rock. There are two kinds,
// a high and a low one. A crown whose lowest ring is -1 reaches into the ground, as one sees it from afar.
//
// What each corner of a land says. tools/shipwright writes it for land as one sees it from afar (landscape.cpp, plant.h), and
// game/world/close_land.cpp for land nearby, with the plants of nursery.cpp:
//
//                  | on the ground (land.glsl)                 | on a plant (here)
//   colour.r       | how thick the woods are                   | its luck: where _Low is more, it is of the low kind
//   colour.g       | how far the next lane is, up to 0.4       | how high it is for its size, and how light
//   colour.b       | 1 where nothing grows                     | how light it is there: 0 in a hollow of its crown
//   colour.a       | how level it is on its steepest side      | 1 if it stands on a beach, else 0
//   texturePlace.x | how far above it the land as seen from    | its ring, from -1 to 3; or how high in a crown, from 9 to 11,
//                  | afar lies                                 | or in a fir, from 20 to 21
//   texturePlace.y | 1 nearby, 0 from afar                     | its size; below 0 it grows as one comes near
//   bearing        |                                           | how far it is from the stem, along x and z
#include "ashore.glsl"

uniform sampler2D _Ground;  // green: stone, blue: leaves
// How high and how wide each ring is, for a plant of size 1.
uniform vec4 _Heights = vec4(0.05, 0.32, 0.62, 0.78);
uniform vec4 _Widths = vec4(0.22, 0.52, 0.42, 0.0);
uniform vec4 _LowHeights = vec4(0.0, 0.95, 0.6, 1.04);
uniform vec4 _LowWidths = vec4(0.04, 0.03, 0.62, 0.0);
uniform vec4 _Leaf = vec4(0.38, 0.62, 0.25, 1.0);
uniform vec4 _Shade = vec4(0.12, 0.32, 0.16, 1.0);  // of its lower rings
uniform vec4 _LowLeaf = vec4(0.52, 0.68, 0.26, 1.0);
uniform vec4 _LowShade = vec4(0.42, 0.31, 0.20, 1.0);
// How far its hollows reach out, of the high kind and of the low one; and what its crown is from nearby: 1 are clumps of leaves, 2 the
// skirts of a fir.
uniform vec4 _Lobes = vec4(0.82, 0.14, 0.0, 0.0);
uniform vec4 _Bark = vec4(0.36, 0.27, 0.20, 0.0);  // of trunks, as much as its alpha says
uniform vec4 _Low = vec4(0.12, 1.0, 0.0, 0.0);  // the share of the low kind inland, and on beaches
uniform vec4 _Round = vec4(1.0, 1.0, 0.0, 0.0);  // how round the crowns of both kinds are
uniform vec4 _Snow = vec4(0.95, 0.97, 1.0, 0.0);
uniform vec4 _Leaves = vec4(1.0, 1.0, 0.0, 0.0);  // whether both kinds have any: 0 is stone or ice

VARYING vec4 paint;   // and whether it is leaves
VARYING float frays;  // whether it is a round crown, which ends in them; its trunk does not

#ifdef VERTEX
layout(location = 4) in vec2 bearing;

void main() {
  bool isLow = colour.r < (colour.a > 0.5 ? _Low.y : _Low.x);
  vec4 heights = isLow ? _LowHeights : _Heights, widths = isLow ? _LowWidths : _Widths;
  float near = NearnessOf((world * vec4(position, 1.0)).xyz), up = texturePlace.x / 3.0;
  vec3 way, facing = vec3(bearing.x, 0.2 + up, bearing.y);
  frays = 0.0;
  if (texturePlace.x > 15.0) {
    // A place in a fir, from its foot to its top.
    way = vec3(bearing.x * widths.x, mix(heights.x, heights.w, texturePlace.x - 20.0), bearing.y * widths.x);
    facing = normal;
    up = colour.b;
  } else if (texturePlace.x > 8.0) {
    // A place in a crown, which hangs down as far as it rises, or into the ground.
    vec3 at = vec3(bearing.x, texturePlace.x - 10.0, bearing.y);
    way = vec3(at.x * widths.z, mix(heights.z, at.y < 0.0 ? min(heights.y, 2.0 * heights.z - heights.w) : heights.w, abs(at.y)), at.z * widths.z);
    facing = normal;
    up = colour.b;
    frays = up > 0.0 ? 1.0 : 0.0;
  } else {
    if (colour.b < 0.5) {
      float lobe = isLow ? _Lobes.y : _Lobes.x;
      widths.yzw *= lobe;
      // So the leaves of a palm hang down between its hollows.
      heights.z = mix(heights.y, heights.z, lobe);
    }
    // Between two rings its crown is round.
    int ring = min(int(texturePlace.x), 2);
    float beyond = texturePlace.x - float(ring);
    vec2 share = vec2(beyond);
    float bow = isLow ? _Round.y : _Round.x, turn = beyond * 1.5708;
    if (ring == 1) share = mix(share, vec2(sin(turn), 1.0 - cos(turn)), bow);
    if (ring == 2) share = mix(share, vec2(1.0 - cos(turn), sin(turn)), bow);
    float wide = mix(widths[ring], widths[ring + 1], share.x), high = mix(heights[ring], heights[ring + 1], share.y);
    bool isCrown = (isLow ? _Lobes.a : _Lobes.b) == 1.0;
    if (texturePlace.x < 0.0) {
      wide = isCrown ? 0.45 * widths.z : widths.x;
      high = heights.x - 0.2;
    }
    way = vec3(bearing.x * wide, high, bearing.y * wide);
    if ((isLow ? _Lobes.a : _Lobes.b) == 2.0) {
      // One skirt from its foot to its top, and snow on all of it.
      wide = widths.x * clamp((heights.w - high) / (heights.w - heights.x), 0.0, 1.0);
      way.xz = bearing * wide;
      facing.y = 1.0, up = 0.6;
    }
    // Light falls on it as on a ball.
    if (isCrown) {
      facing = vec3(way.x / widths.z, 0.3 + (high - heights.z) / (heights.w - heights.z), way.z / widths.z);
      frays = texturePlace.x < 0.0 ? 1.0 : 0.5 * texturePlace.x;
    }
  }
  way.y *= 0.7 + 0.6 * colour.g;
  // Undergrowth, whose size is below 0, only grows there.
  float size = texturePlace.y < 0.0 ? -texturePlace.y * near : texturePlace.y;
  // Nobody sees them so far off, and land_renderer.cpp leaves them out. Right before the eye they would hide everything else.
  float away = distance((world * vec4(position, 1.0)).xyz, eye);
  size *= mix(0.75, 1.3, fract(colour.r * 29.3));
  size *= (1.0 - smoothstep(42.0, 55.0, away)) * smoothstep(5.0, 8.0, away / max(size, 0.01));

  vec3 leaf = isLow ? mix(_LowShade.rgb, _LowLeaf.rgb, smoothstep(0.4, 0.7, up)) : mix(_Shade.rgb, _Leaf.rgb, up);
  // A crown that reaches into the ground has leaves there, too.
  if ((texturePlace.x < 0.5 && frays < 1.0) || up == 0.0) leaf = mix(leaf, _Bark.rgb, _Bark.a);
  // It stands in the ground, and not on it.
  if (texturePlace.x == 0.0) leaf *= 0.45;
  // No two neighbours are of the same green. A palm on the beach is light, or one would only see its trunk before the woods.
  float kin = fract(colour.r * 13.7), light = colour.g;
  if (colour.a > 0.5) kin = 0.6 + 0.4 * kin, light = 0.7 + 0.3 * light;
  leaf *= mix(vec3(0.76, 0.84, 0.90), vec3(1.20, 1.15, 0.98), light);
  if (leaf.g > leaf.r) leaf *= mix(vec3(0.72, 0.82, 0.90), vec3(1.04, 0.94, 0.92), kin);
  // Blossoms pale with distance.
  if (isLow && leaf.r > leaf.g) leaf = mix(leaf, vec3(dot(leaf, vec3(0.4, 0.5, 0.1))), 0.45 * smoothstep(7.0, 24.0, away));
  paint = vec4(leaf, isLow ? _Leaves.y : _Leaves.x);
  StandAt((world * vec4(position + way * size, 1.0)).xyz, normalize(mat3(world) * facing));
}
#else
void main() {
  // A crown is lit as a ball, but has only a few flat sides: what is drawn on them must lie as they do.
  vec2 front = SeenFromItsFront(eye + fromEye, Facet());
  vec3 drawn = texture(_Ground, front * mix(0.7, 1.3, paint.a)).rgb, leaf = paint.rgb, facing = normalize(outwards);
  if (frays * paint.a > 0.5 && dot(facing, fromEye) > (0.8 * drawn.b - 0.8) * length(fromEye)) discard;
  // Boughs, each round and light on top.
  float bough = texture(_Ground, front * 0.42, -1.0).b - 0.5;
  leaf *= 1.0 + 1.1 * bough * paint.a;
  // Snow lies on top of them, in patches.
  if (_Snow.a > 0.0) leaf = mix(leaf, _Snow.rgb, _Snow.a * smoothstep(0.5, 0.66, facing.y + 0.7 * bough));
  shown = Lit(leaf * (0.45 + 1.1 * mix(drawn.g, drawn.b, paint.a)), facing);
}
#endif
