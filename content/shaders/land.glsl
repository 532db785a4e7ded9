// The ground: sand where the sea reaches it, bare rock where it is steep, and green between. TERRACED has fields in steps, and
// NEAR shows more to those who come near. What its corners say is a table in woods.glsl.
#include "ashore.glsl"

uniform sampler2D _Noise;
uniform sampler2D _Ground;  // a meadow, rock, and leaves
uniform vec4 _Sand = vec4(0.95, 0.87, 0.66, 1.0);
uniform vec4 _Meadow = vec4(0.54, 0.71, 0.29, 1.0);
uniform vec4 _Scrub = vec4(0.36, 0.58, 0.26, 1.0);
uniform vec4 _Forest = vec4(0.17, 0.38, 0.19, 1.0);  // under trees
uniform vec4 _Path = vec4(0.82, 0.69, 0.47, 1.0);
uniform vec4 _Rock = vec4(0.55, 0.50, 0.45, 1.0);
uniform vec4 _Vein = vec4(0.68, 0.63, 0.56, 1.0);
uniform float _Veins = 0.5;  // the higher, the thinner they are
uniform float _Moss = 0.0;   // how thick it lies where rock is less steep
uniform float _Tufts = 0.56;  // how much light and shade its green has
uniform vec4 _Blossom = vec4(1.0, 0.93, 0.62, 0.0);  // strewn over its meadows, as much as its alpha says
uniform float _Level = 0.62;  // the steepest ground on which something grows: 1 is level, 0 upright
uniform vec4 _Peak = vec4(0.62, 0.60, 0.45, 0.5);  // on high ground, as much as its alpha says
uniform float _PeakFrom = 1.9;
uniform float _Snow = 0.0;  // 1 where its green is snow: that covers bare rock, too, and has no edges

VARYING vec4 nature;  // how thick the woods are, how level the ground is, how near, and how far from the next lane

#ifdef VERTEX
void main() {
  nature = vec4(colour.r, normal.y, texturePlace.y * NearnessOf((world * vec4(position, 1.0)).xyz), colour.g * 0.4);
  // It knows more than its normal: the foot of a wall and its ledges are rock, too. What is bare counts as upright.
  nature.y = min(nature.y, colour.a);
  nature.y *= 1.0 - colour.b * (1.0 - _Snow);
  vec3 at = position + vec3(0.0, texturePlace.x * (1.0 - nature.z), 0.0);
  StandAt((world * vec4(at, 1.0)).xyz, normalize(mat3(world) * normal));
}
#else
#ifdef NEAR
// Round, in every other square. Those that are smaller than a pixel are not seen, or they would flicker.
float BlossomAt(vec2 place) {
  place *= 24.0;
  vec3 luck = textureLod(_Noise, floor(place) * 0.137, 0.0).rgb;
  vec2 pixel = fwidth(place);
  float wide = min(luck.b - 0.5, 0.13), away = distance(fract(place), clamp(luck.rg * 2.0 - 0.5, 0.2, 0.8)), soft = max(pixel.x, pixel.y);
  return (1.0 - smoothstep(wide - 0.5 * soft, wide + 0.5 * soft, away)) * (1.0 - smoothstep(0.15, 0.35, soft));
}
#endif

#ifdef TERRACED
// Fields in steps: each lies level, and a wall of stones holds it. They end in a grassy bank.
void LayOutFields(inout vec3 green, inout vec3 facing, vec3 place, float turf, vec3 drawn, float broad, float ragged) {
  const float steps = 6.0;  // for each unit of height
  float level = nature.y, height = place.y * steps + broad * 1.5, pixel = fwidth(height);
  // Not on the shore, not among trees, and what is nearly level is one meadow.
  float field = min(min(place.y - 0.26, 0.8 * (turf - 0.06)), min(0.3 * (0.36 - nature.x), 12.0 * (0.98 - level))) * 12.0 + ragged;
  float seen = smoothstep(0.0, 0.5 + fwidth(field), field) * clamp(1.6 - 2.0 * pixel, 0.0, 1.0);
  if (seen <= 0.0) return;

  float within = fract(height), luck = fract(floor(height) * 0.618 + 0.3);
  float wide = clamp(0.07 * steps * sqrt(1.0 - level * level) / level, 0.03, 0.42);  // of the wall, as a share of its step
  float wall = smoothstep(1.0 - wide - pixel, 1.0 - wide + pixel, within);
  float bank = max(1.0 - smoothstep(0.25 * wide, 0.25 * wide + pixel, within), 1.0 - smoothstep(0.2, 0.3, field));
  vec3 crop = mix(_Meadow.rgb, luck < 0.3 ? vec3(0.58, 0.72, 0.62) : vec3(0.74, 0.72, 0.34), 0.25 + 0.35 * luck);
  crop = mix(crop * (0.8 + 0.4 * drawn.b), green, bank);
  vec3 stones = _Vein.rgb * (0.5 + 0.5 * drawn.g) * (0.7 + 0.5 * (within - 1.0 + wide) / wide);
  green = mix(green, mix(crop, stones, wall), seen);
  facing = mix(facing, mix(vec3(0.0, 1.0, 0.0), normalize(vec3(outwards.x, 0.15, outwards.z)), wall), seen);
}
#endif

void main() {
  vec3 place = eye + fromEye;
  float near = nature.z, level = nature.y;
  vec3 broad = texture(_Noise, place.xz * 0.09).rgb, fine = texture(_Noise, place.xz * 0.43 + place.y * 0.2).rgb;
  // Where a wall meets level ground its corners don't know how steep it is, and what is drawn on it would be stretched.
  vec3 side = vec3(outwards.x, Facet().y, outwards.z);
  // A wall that faces neither way shows what is drawn on both of its sides.
  vec3 size = abs(side);
  vec2 front = size.y > 0.7 ? place.xz : place.zy, bent = 0.05 * broad.rg;
  vec3 drawn = texture(_Ground, front * 0.36 + bent, -0.6).rgb, aside = texture(_Ground, place.xy * 0.36 + bent, -0.6).rgb;
#ifdef NEAR
  drawn += near * (texture(_Ground, front * 0.97, -1.0).rgb - 0.5);
  aside += near * (texture(_Ground, place.xy * 0.97, -1.0).rgb - 0.5);
#endif
  drawn = mix(drawn, aside, size.y > 0.7 ? 0.0 : smoothstep(-0.3, 0.3, size.z - size.x));
  // Turf hangs a little over the rock, whose upper edge lies in its shade. Its foot has no edge, nor has any
  // of it from afar: there green climbs into the rock, tuft by tuft. Snow has none at all.
  float turf = level - _Level + (fine.r - 0.5) * mix(0.4, 0.3, near) + (drawn.r - 0.5) * mix(0.09 * smoothstep(0.1, 0.3, place.y), 0.05, near);
  // It has drifted against the foot of the rock, and lies between its cracks.
  turf += _Snow * (0.45 * (1.0 - smoothstep(0.15, 0.6, place.y)) + 0.5 * (drawn.g - 0.5) * (1.0 - near));
  float foot = dot(vec2(dFdx(place.y), dFdy(place.y)), vec2(dFdx(level), dFdy(level))) < 0.0 ? 1.0 : _Snow;
  float bare = 1.0 - smoothstep(0.0, clamp(1.5 * fwidth(turf), 0.012, 0.03) + 0.05 * max(foot, 0.5 - 0.5 * near), turf);
  float fall = fwidth(place.y) / max(fwidth(level), 0.0001), lip = (1.0 - smoothstep(0.0, 0.06, -turf * fall)) * bare * (1.0 - foot);
  lip *= 1.0 - smoothstep(0.6, 2.0, fall);  // where it hardly gets steeper there is no edge

  vec3 green = mix(_Meadow.rgb, _Scrub.rgb, smoothstep(0.40, 0.60, broad.g + 0.5 * (fine.g - 0.5)));
  green = mix(green, _Forest.rgb, nature.x * 0.85) * (1.0 + _Tufts * (drawn.r - 0.5));
  float shore = place.y + (fine.b - 0.5) * mix(0.06, 0.02, near);
#ifdef NEAR
  // Blossoms in the grass, and larger pebbles on the beach.
  bool isBeach = shore < 0.12;
  // On a slope they would be drawn out.
  float strewn = near * BlossomAt(place.xz * (isBeach ? 0.7 : 1.0)) * smoothstep(0.7, 0.85, outwards.y);
  green = mix(green, _Blossom.rgb, _Blossom.a * strewn * smoothstep(0.52, 0.60, broad.g) * (1.0 - nature.x));
#endif
  vec3 facing = outwards;
#ifdef TERRACED
  LayOutFields(green, facing, place, turf, drawn, broad.r, fine.g - 0.5);
#endif
  // Its edge is ragged: tufts stand on the sand. None lies on the foot of a cliff.
  float sand = (1.0 - smoothstep(0.11, mix(0.17, 0.125, near * (1.0 - _Snow)), shore + 0.05 * near * (drawn.r - 0.5))) * (1.0 - 0.92 * bare) * smoothstep(0.35, 0.55, side.y);
#ifdef NEAR
  // None leads up a wall.
  float wide = 0.075 + 0.06 * (drawn.r - 0.5) + 0.05 * (fine.b - 0.5), trodden = near * (1.0 - smoothstep(wide, wide + 0.025, nature.w)) * smoothstep(0.68, 0.82, outwards.y);
  green = mix(green, _Path.rgb * (0.8 + 0.4 * drawn.b), trodden);
#endif
  vec3 paint = mix(green, _Peak.rgb * (0.7 + 0.6 * drawn.r), _Peak.a * smoothstep(_PeakFrom, _PeakFrom + 0.5, place.y + fine.g - 0.5));
  if (bare > 0.0) {
    // Layers of stone in other colours. They lean, and are bent.
    float depth = place.y + dot(place.xz, vec2(0.3, 0.2)) + 0.7 * broad.r;
    float layer = textureLod(_Noise, vec2(broad.b * 0.12, depth * _Veins + fine.g * 0.03), log2(max(_Veins * 0.4 * length(fromEye), 1.0))).g;
    vec3 rock = mix(_Rock.rgb, _Vein.rgb, smoothstep(0.42, 0.56, layer)) * (0.58 + 0.84 * min(drawn.g, 0.7));
    rock = mix(rock, _Scrub.rgb * (0.5 + drawn.g), _Moss * smoothstep(-0.14, -0.04, turf + 0.4 * (broad.b - 0.5) + 0.3 * (drawn.g - 0.5)));
    // Grass holds on to its ledges; snow has no blades.
    rock = mix(rock, _Scrub.rgb * mix(0.5 + drawn.r, 1.0, 0.8 * _Snow), 0.85 * smoothstep(0.60, 0.70, drawn.g) * smoothstep(0.46, 0.56, broad.g + 0.5 * (fine.r - 0.5)));
    paint = mix(paint, rock * (1.0 - 0.45 * lip), bare);
    // No cliff is as even as its few corners say: it has ribs and gullies.
    vec3 ribs = texture(_Noise, place.xz * 0.31 + place.y * 0.15).rgb - 0.5;
    facing = mix(facing, Facet(), 0.25 * bare * (1.0 - near)) + bare * vec3(1.2 * ribs.r, 0.5 * ribs.b, 1.2 * ribs.g);
  }
  // What is drawn on grass would be wool on a beach, but palms shade it. The moon leaves sand its warmth.
  vec3 grains = mix(vec3(1.0), vec3(1.22, 1.06, 0.86), Night()) * (0.94 + 0.12 * fine.r);
  paint = mix(paint, _Sand.rgb * grains * (1.0 - 0.5 * nature.x), sand);
#ifdef NEAR
  // The highest wave has left weed in a line.
  float weed = 1.0 - smoothstep(0.002, 0.009, abs(shore - 0.05 - 0.04 * (broad.g - 0.5)));
  paint *= mix(vec3(1.0), vec3(0.52, 0.54, 0.38), sand * near * weed * smoothstep(0.52, 0.60, texture(_Ground, place.xz * 3.0).b));
  paint *= 1.0 - 0.35 * sand * near * strewn * smoothstep(0.5, 0.58, fine.r);
#endif
  // The last wave has just run off.
  float wet = 1.0 - smoothstep(0.01, mix(0.07, 0.03, near), shore + 0.03 * (fine.g - 0.5));
  paint *= 1.0 - vec3(0.26, 0.28, 0.28) * (1.0 - 0.6 * _Snow) * wet;
  // Boulders lie in it without surf of their own, and would seem to float: it darkens their feet, and breaks white on them.
  float boulder = (1.0 - smoothstep(0.0, 0.02, level)) * (1.0 - smoothstep(0.45, 0.7, outwards.y));
  float splash = 0.02 + 0.006 * sin(time * 0.9 + 9.0 * fine.b) + 0.07 * (drawn.g - 0.5), foam = boulder * (1.0 - smoothstep(splash, splash + 0.012, place.y));
  paint = mix(paint * (1.0 - 0.3 * boulder * wet), vec3(0.93, 0.98, 1.0), 0.85 * foam);
  sand = max(sand, foam);
  // Sand and foam have no edges, and shine whatever way they slope.
  shown = Lit(paint, normalize(mix(facing, vec3(0.5 * toSun.x, 1.0, 0.5 * toSun.z), 0.95 * sand)), 1.0 - 0.7 * sand);
}
#endif
