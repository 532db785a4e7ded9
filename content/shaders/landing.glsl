// The ground where the captain lands, seen by somebody who stands on it. Each corner says how much sand, shade and rock there is;
// noise gives them ragged borders.
#include "ashore.glsl"

uniform sampler2D _Noise;
uniform sampler2D _Ground;  // a meadow, rock, and leaves
uniform vec4 _Sand = vec4(0.97, 0.88, 0.63, 1.0);
uniform vec4 _Path = vec4(0.87, 0.70, 0.45, 1.0);
uniform vec4 _Meadow = vec4(0.50, 0.70, 0.26, 1.0);
uniform vec4 _Scrub = vec4(0.30, 0.55, 0.22, 1.0);
uniform vec4 _Forest = vec4(0.15, 0.34, 0.15, 1.0);  // under trees
uniform vec4 _Rock = vec4(0.60, 0.56, 0.52, 1.0);
uniform vec4 _Vein = vec4(0.72, 0.67, 0.60, 1.0);
uniform vec4 _Moss = vec4(0.45, 0.62, 0.26, 0.8);  // on top of rocks, as much as its alpha says
uniform vec4 _Litter = vec4(0.42, 0.34, 0.17, 0.7);  // fallen leaves under trees, as many as its alpha says
uniform float _Tufts = 0.7;                         // how much light and shade its green has

VARYING vec4 cover;

#ifdef VERTEX
void main() {
  cover = colour;
  vec3 at = (world * vec4(position, 1.0)).xyz;
  StandAt(at, normalize(mat3(world) * normal));
#ifdef ON_FOOT
  // A bank at his back would hide his legs: around him it is drawn behind them, with all that lies in it.
  const float near = 0.12, around = 0.22, foot = 0.01;
  float share = ledgeBehind / distance(at, eye) * smoothstep(-foot, foot, ledgeAt - dot(at.xz, ledge)) *
                (1.0 - smoothstep(near, around, distance(at.xz, shownPlace.xz)));
  vec4 farther = viewProjection * vec4(at + (at - eye) * share, 1.0);
  gl_Position.z = farther.z / farther.w * gl_Position.w;
#endif
}
#else
void main() {
  vec3 facet = Facet(), place = eye + fromEye;
  vec3 broad = texture(_Noise, place.xz * 0.55).rgb, fine = texture(_Noise, place.xz * 2.3 + place.y).rgb,
       specks = texture(_Noise, place.xz * 31.0).rgb, drawn = texture(_Ground, SeenFromItsFront(place, facet) * 6.0, -0.7).rgb;
  float tufts = (drawn.r - 0.5) * _Tufts;
  float steep = smoothstep(0.80, 0.62, outwards.y + (fine.b - 0.5) * 0.15);
  bool isBuilt = cover.b > 0.4;  // or lies there: boulders and ruins
  float carried = 1.0 - cover.a;  // sand from the beach, which also covers its rocks
  float stone = isBuilt ? 1.0 : steep * (1.0 - carried);

  // Tufts of grass grow into the sand, and lie dark along its edge.
  float turf = cover.r + (broad.r - 0.5) * 0.5 + (fine.g - 0.5) * 0.4 - tufts * 0.3, sharp = 0.02 + fwidth(turf);
  float bare = smoothstep(0.5 - sharp, 0.5 + sharp, turf), edge = smoothstep(0.34, 0.5, turf);
  // Lush and thin grass run into each other, and where it is thin earth shows between the blades.
  float lush = broad.g + (fine.r - 0.5) * 0.6 + tufts * 0.4;
  vec3 green = mix(_Meadow.rgb, _Scrub.rgb, smoothstep(0.32, 0.72, lush));
  green = mix(green, _Path.rgb * 0.85, 0.34 * smoothstep(0.52, 0.68, fine.b - 0.3 * (lush - 0.5) - 0.7 * tufts));
  green = mix(green, _Forest.rgb, cover.g * 0.9);
  green = mix(green, _Litter.rgb, _Litter.a * cover.g * smoothstep(0.5, 0.62, fine.b + (drawn.b - 0.5) * 0.4));
  green *= (0.94 + 0.12 * fine.b) * (1.0 + tufts) * (1.0 - 0.25 * edge);
  // The beach is pale, with ripples that the wind has drawn, and a path on the heights trodden earth with pebbles.
  float high = smoothstep(0.03, 0.07, place.y - 0.06 * carried + (fine.r - 0.5) * 0.02);
  float ripples = sin((place.x * 0.8 + place.z) * 130.0 + (fine.r + fine.b) * 16.0) * smoothstep(0.4, 0.6, broad.g);
  vec3 earth = mix(_Sand.rgb * (1.0 + 0.028 * ripples), _Path.rgb * (0.80 + 0.30 * drawn.b + 0.10 * broad.b), high) * (0.95 + 0.1 * fine.g);
  earth *= 1.0 + (0.08 + 0.12 * high) * (smoothstep(0.63, 0.66, specks.b) - smoothstep(0.59, 0.63, specks.r));
  vec3 paint = mix(green, earth, bare);

  float layer = texture(_Noise, vec2(broad.b * 0.3, place.y * 5.0 + fine.g * 0.05)).g;
  vec3 rock = mix(_Rock.rgb, _Vein.rgb, 0.6 * smoothstep(0.36, 0.62, layer)) * (0.93 + 0.14 * fine.r);
  // Cliffs are cracked, in large and in small. What masons have cut is smoother.
  float cracks = texture(_Ground, SeenFromItsFront(place, facet) * 2.1).g;
  rock *= mix((0.62 + 0.76 * cracks) * (0.74 + 0.52 * drawn.g), 1.0, isBuilt ? 0.55 : 0.0);
  // Water has run down what nobody has built, and plants hold on to it.
  if (!isBuilt) {
    rock *= 0.7 + 0.6 * texture(_Noise, vec2((place.x + place.z) * 1.7, place.y * 0.35)).b;
    rock = mix(rock, _Scrub.rgb * (0.3 + 0.9 * drawn.r), 0.8 * _Moss.a * smoothstep(0.48, 0.64, broad.b + (fine.g - 0.5) * 0.8 + tufts * 0.2));
  }
  // Masons leave it paler, and no light comes into its corners.
  if (isBuilt) rock = mix(rock, min(_Vein.rgb * 1.12, 1.0), 0.75 * cover.g / cover.b);
  vec3 lumps = texture(_Noise, place.xz * 9.0).rgb;
  rock = mix(rock, _Moss.rgb * (1.0 + tufts), _Moss.a * smoothstep(0.74, 0.88, facet.y + (lumps.r - 0.5) * 0.8) * (1.0 - cover.r));
  if (isBuilt) rock *= cover.b;
  paint = mix(paint, rock, stone);
  paint = Washed(paint, place.y, broad.b, lumps);
  // A cliff is one face, whose narrow triangles would catch the sun like the teeth of a comb.
  shown = Lit(paint, normalize(isBuilt ? facet : outwards));
}
#endif
