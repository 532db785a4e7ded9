// The wood of a ship: planks with their seams, its captain's paint, and windows that are lit when it gets dark. What is WEATHERED
// stands on the shore or in the water, and has cracks or worn plaster, and the mark of the sea at its foot.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
// Shows where the alpha of a corner is low.
uniform vec4 _PaintColor = vec4(0.45, 0.16, 0.12, 1.0);
uniform float _Lit = 1.0;  // 0 once nobody is left to light her lamps
// At 1 it is left out where it stands too near before somebody who fights on deck, as masts do.
uniform float _Clears = 0.0;

#ifdef WEATHERED
uniform sampler2D _Ground;    // its green is stone
uniform float _Cracks = 0.5;  // how plain they are
uniform float _Grain = 1.3;   // how often the picture fits into a unit
VARYING vec3 own;             // where it lies in its model
VARYING vec3 looks;           // and how it faces there
#endif

VARYING vec3 around;
VARYING vec3 direct;
VARYING vec3 place;
VARYING vec4 fog;
VARYING vec2 plank;  // whole numbers are the middles of planks
VARYING float away;  // if this is a part of a mast, so far away it stands
#ifdef LACQUER
VARYING vec4 gloss;  // how the wood faces, and how much of it is painted
#endif
#ifdef STANDS
VARYING float lost;  // how far its foot lies beyond the lower edge; APART, each part has its own in the water
#endif

#ifdef VERTEX
layout(location = 4) in vec2 cloth;  // x: how brightly it shines at night, y: how deep it sinks into its wall

void main() {
  place = (world * vec4(position, 1.0)).xyz;
  vec3 facing = normalize(mat3(world) * normal);
#ifdef WEATHERED
  // Whoever looks along a street would see all its windows in a few pixels.
  place -= facing * (cloth.y * (1.0 - smoothstep(0.06, 0.12, dot(facing, normalize(eye - place)))));
#endif
  vec3 paint = Linear(mix(_PaintColor.rgb, colour.rgb, colour.a));
#ifdef WEATHERED
  // What is level has been swept.
  paint = mix(paint, vec3(0.80, 0.86, 0.92), snow * smoothstep(0.5, 0.62, facing.y) * (1.0 - smoothstep(0.97, 0.985, facing.y)));
#endif
  around = paint * (AmbientAt(place, facing) + LampsAt(place, facing)) + vec3(1.5, 0.72, 0.16) * (cloth.x * Night() * _Lit);
  direct = paint * sunColour * max(dot(facing, toSun), 0.0);
  plank = texturePlace;
  // Its middle counts, and no height: all of it goes at once.
  const float girth = 0.011;
  away = (viewProjection * vec4(place.x - facing.x * girth, shownPlace.y, place.z - facing.z * girth, 1.0)).w;
#ifdef WEATHERED
  own = position;
  looks = normal;
#endif
#ifdef LACQUER
  gloss = vec4(facing, 1.0 - colour.a);
#endif
#ifdef STANDS
#ifdef APART
  vec4 foot = viewProjection * vec4(place.x, 0.0, place.z, 1.0);
#else
  vec4 foot = viewProjection * world[3];
#endif
  lost = -foot.y - foot.w;
#endif
#ifdef WEATHERED
  fog = FogBefore(place);
#else
  fog = FogBeforeShip(place);
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
#ifdef ON_FOOT
  if (WouldHide(place) || (_Clears > 0.0 && IsCleared(away))) discard;
#endif
#if defined(STANDS) && !defined(ON_FOOT)
  if (lost > Grain() * 0.06) discard;
#endif
  float row = floor(plank.y + 0.5), pixel = fwidth(plank.y);
  float board = floor(plank.x + row * 0.37 + 0.5);
  float shade = fract(row * 0.618 + board * 0.414 + 0.5) * 0.26 - 0.13;
  float seam = clamp((abs(plank.y - row) - 0.45) / max(pixel, 0.01) + 0.5, 0.0, 1.0);
  // Planks that are thinner than a pixel would glitter.
  float wood = 1.0 + (shade - 0.4 * seam) * clamp(1.4 - 2.2 * pixel, 0.0, 1.0);
  vec3 light = wood * (around + direct * SunAt(place));
#ifdef WEATHERED
  float drawn = texture(_Ground, SeenFromItsFront(own, looks) * _Grain).g - 0.5;
  // Masons have smoothed what is laid in courses.
  light *= 1.0 + _Cracks * (pixel > 0.0 ? 0.18 : 1.0) * drawn;
  light *= mix(vec3(0.55, 0.66, 0.62), vec3(1.0), smoothstep(0.02, 0.07, place.y + 0.06 * drawn));
#endif
#ifdef LACQUER
  vec3 facing = normalize(gloss.xyz), from = normalize(place - eye), mirrored = reflect(from, facing);
  float edge = pow(1.0 - max(-dot(from, facing), 0.0), 3.0);
  light += gloss.w * (skyLight * (0.06 + 0.7 * edge) * smoothstep(-0.2, 0.6, mirrored.y)
                      + sunColour * (0.9 * pow(max(dot(mirrored, toSun), 0.0), 48.0)) * SunAt(place));
#endif
  shown = vec4(Fogged(Developed(light), fog), 1.0);
}
#endif
