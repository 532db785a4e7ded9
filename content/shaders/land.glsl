// The ground: sand where the sea reaches it, bare rock where it is steep, and green between. TERRACED has fields in steps, and
// NEAR shows more to those who come near.
#include "ashore.glsl"

uniform sampler2D _Noise;
uniform vec4 _Sand = vec4(0.95, 0.87, 0.66, 1.0);
uniform vec4 _Meadow = vec4(0.54, 0.71, 0.29, 1.0);
uniform vec4 _Scrub = vec4(0.36, 0.58, 0.26, 1.0);
uniform vec4 _Forest = vec4(0.17, 0.38, 0.19, 1.0);  // under trees
uniform vec4 _Path = vec4(0.82, 0.69, 0.47, 1.0);
uniform vec4 _Rock = vec4(0.55, 0.50, 0.45, 1.0);
uniform vec4 _Vein = vec4(0.68, 0.63, 0.56, 1.0);
uniform float _Veins = 0.5;  // the higher, the thinner they are
uniform float _Level = 0.62;  // the steepest ground on which something grows: 1 is level, 0 upright
uniform vec4 _Peak = vec4(0.62, 0.60, 0.45, 0.5);  // on high ground, as much as its alpha says
uniform float _PeakFrom = 1.9;

VARYING vec4 nature;  // how thick the woods are, whether it is bare, how near, and how far from the next lane

#ifdef VERTEX
void main() {
  // Of the close form of a land: how far above a corner its coarse form lies, and a 1.
  nature = vec4(colour.rb, texturePlace.y * NearnessOf((world * vec4(position, 1.0)).xyz), colour.g * 0.4);
  vec3 at = position + vec3(0.0, texturePlace.x * (1.0 - nature.z), 0.0);
  StandAt((world * vec4(at, 1.0)).xyz, normalize(mat3(world) * normal));
}
#else
void main() {
  vec3 facet = Facet(), place = eye + fromEye;
  float near = nature.z;
  vec3 broad = texture(_Noise, place.xz * 0.09).rgb, fine = texture(_Noise, place.xz * 0.43 + place.y * 0.2).rgb;
  facet = normalize(mix(facet, outwards, 0.3 + 0.4 * near));
  float level = mix(facet.y, outwards.y, 0.4) + (fine.r - 0.5) * 0.22;
  float bare = max(1.0 - smoothstep(_Level, _Level + mix(0.12, 0.04, near), level), nature.y);

  vec3 green = mix(_Meadow.rgb, _Scrub.rgb, smoothstep(0.42, 0.58, broad.g));
#ifdef TERRACED
  {
    // The tread of a step is a flooded field, its riser a wall of earth.
    float field = smoothstep(0.3, 0.42, place.y) * smoothstep(0.60, 0.70, level) * (1.0 - smoothstep(0.2, 0.5, nature.x));
    float height = place.y * 7.0 + broad.r * 1.5, within = fract(height), pixel = fwidth(height);
    float wall = smoothstep(0.66, 0.74, within) * clamp(1.6 - 2.0 * pixel, 0.0, 1.0);
    vec3 crop = mix(_Meadow.rgb, vec3(0.78, 0.74, 0.40), fract(floor(height) * 0.618) * 0.7);
    green = mix(green, mix(crop, _Scrub.rgb * 0.6, wall), field);
  }
#endif
  green = mix(green, _Forest.rgb, nature.x * 0.85);
  // Layers of stone, and clefts that run down through them.
  float layer = texture(_Noise, vec2(broad.b * 0.12, place.y * _Veins + fine.g * 0.03)).g;
  float cleft = texture(_Noise, vec2((place.x + place.z) * 0.7, place.y * 0.12)).b;
  vec3 rock = mix(_Rock.rgb, _Vein.rgb, smoothstep(0.42, 0.56, layer)) * (0.86 + 0.26 * mix(cleft, 0.5, near));

  float shore = place.y + (fine.b - 0.5) * mix(0.06, 0.02, near);
  float sand = (1.0 - smoothstep(0.11, mix(0.17, 0.125, near), shore)) * (1.0 - 0.75 * bare);
  vec3 uneven = vec3(0.0);
#ifdef NEAR
  vec2 front = SeenFromItsFront(place, outwards);
  vec3 grain = texture(_Noise, front * 2.6).rgb;
  // Within reach of the hand it would be a blur without a finer one.
  float away = length(fromEye), close = 1.0 - smoothstep(0.8, 2.2, away);
  if (close > 0.0) grain += close * (textureLod(_Noise, front * 13.0, max(log2(away * 5.0), 0.0)).gbr - 0.5);
  // Each layer juts out over the one below it, and its edge catches the light.
  float layers = place.y * 3.4 + broad.g * 1.6 + fine.r * 0.7 + grain.g * 0.16, way = fract(layers);
  float clear = near * clamp(1.6 - 4.0 * fwidth(layers), 0.0, 1.0);
  float shade = 1.0 - smoothstep(0.0, 0.3, way), rim = smoothstep(0.7, 0.94, way) * (1.0 - shade);
  rock *= mix(1.0, 0.96 - 0.36 * shade + 0.2 * rim, clear) * (1.0 + near * 0.5 * (grain.b - 0.5));
  uneven = near * (grain - 0.5) * mix(0.5, 0.8, bare) * (1.0 - 0.85 * sand) + vec3(0.0, clear * bare * (0.7 * rim - 0.4 * shade), 0.0);
  green *= 1.0 + near * (0.12 * smoothstep(0.44, 0.54, grain.g) + 0.34 * (grain.b - 0.5) - 0.06);
  float wide = 0.075 + 0.06 * (grain.r - 0.5) + 0.05 * (fine.b - 0.5), trodden = near * (1.0 - smoothstep(wide, wide + 0.025, nature.w));
  green = mix(green, _Path.rgb * (0.9 + 0.2 * grain.b), trodden);
#endif
  vec3 paint = mix(green, _Peak.rgb, _Peak.a * smoothstep(_PeakFrom, _PeakFrom + 0.5, place.y + fine.g - 0.5));
  paint = mix(paint, rock, bare);
  paint = mix(paint, _Sand.rgb, sand);
  // The last wave has just run off.
  paint *= 1.0 - vec3(0.30, 0.38, 0.46) * (1.0 - smoothstep(mix(0.02, 0.01, near), mix(0.055, 0.03, near), shore));
  // Sand has no edges.
  shown = Lit(paint * (0.9 + 0.2 * fine.g), normalize(mix(facet, outwards, 0.9 * sand) + uneven));
}
#endif
