// A sea as a cartographer has drawn it, on old paper within a frame of degrees. It lies in the light of a lamp at any hour.
#include "frame.glsl"

uniform mat4 world;
// The way to the coast in steps of an eighth of its pixels, and in whole ones: 128 is the coast, and land lies above it.
// Then how mountainous the land is.
uniform sampler2D _Coasts;
// Eight signs in a row for each sea: three mountains, four woods, and a rare one. Red is ink, green what it covers.
uniform sampler2D _Signs;
uniform float _Row = 0.0;
uniform sampler2D _Noise;
uniform vec4 _Paper = vec4(0.93, 0.84, 0.65, 1.0);
uniform vec4 _Ink = vec4(0.28, 0.17, 0.1, 1.0);
uniform vec4 _Winds = vec4(0.6, 0.2, 0.12, 1.0);
uniform vec4 _Land = vec4(0.78, 0.74, 0.48, 1.0);
uniform vec4 _Sea = vec4(0.48, 0.68, 0.68, 1.0);
// On the map: where the lines of the winds meet, and which part of the chart is shown: its middle and its size.
uniform vec2 _Rose = vec2(0.25, 0.35);
uniform vec4 _Part = vec4(0.0, 0.0, 4.96, 2.68);

VARYING vec2 at;  // on the map

#ifdef VERTEX
void main() {
  at = _Part.xy + (texturePlace - 0.5) * _Part.zw;
  gl_Position = viewProjection * world * vec4(position, 1.0);
}
#else
const vec2 Picture = vec2(2048.0, 1024.0);
const float Border = 0.215;  // from the edge of the paper to the frame
const float PixelsPerUnit = 450.0, SignSize = 0.085;

float pixel;  // of the screen, on the map

// How much of a pixel a line covers. What is too thin to be seen fades instead of breaking up.
float Line(float away, float width) {
  float low = max(away - pixel * 0.6, -width), high = min(away + pixel * 0.6, width);
  return max(high - low, 0.0) / (pixel * 1.2);
}

vec2 OnPicture(vec2 place) { return place * PixelsPerUnit / Picture + 0.5; }

// Of the coast, on the map; less than nought at sea.
float WayInland(vec4 picture) {
  vec2 ways = (picture.rg - 128.0) * vec2(0.125, 1.0);
  return mix(ways.x, ways.y, smoothstep(12.5, 15.0, abs(ways.y))) / PixelsPerUnit;
}

float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5); }

// What stands on the land here; the last number says how far above its foot this is.
vec3 SignAt(vec2 shift) {
  vec2 grid = at / SignSize + shift, cell = floor(grid), within = grid - cell;
  vec4 picture = textureLod(_Coasts, OnPicture((cell + 0.5 - shift) * SignSize), 0.0) * 255.0;
  float chance = Chance(cell + shift * 7.0), kind = floor(chance * 97.0);
  bool isMountain = picture.b > 90.0, isRare = chance > 0.985;
  float column = isMountain ? mod(kind, 3.0) : isRare ? 7.0 : 3.0 + mod(kind, 4.0);
  float there = step(128.0 + SignSize * 0.42 * PixelsPerUnit, picture.g) * (isMountain ? 1.0 : step(0.55, chance));
  vec2 place = (vec2(column, 3.0 - _Row) + within) * vec2(0.125, 0.25);
  return vec3(textureLod(_Signs, place, log2(pixel / SignSize * 128.0)).rg * there, within.y);
}

// Thirty-two winds blow through a rose. They are faint where they meet: it is drawn on the fog, and goes with that.
float WindsFrom(vec2 rose, float winds) {
  vec2 way = at - rose;
  float wind = atan(way.y, way.x) / 6.2831853 * winds;
  return smoothstep(0.04, 0.24, length(way)) * Line((fract(wind + 0.5) - 0.5) / winds * 6.2831853 * length(way), 0.0007);
}

void main() {
  pixel = max(fwidth(at.x), fwidth(at.y) * 0.7);
  vec3 rough = texture(_Noise, at * 2.3).rgb, broad = texture(_Noise, at * 0.37 + 0.2).rgb;
  vec4 picture = texture(_Coasts, OnPicture(at)) * 255.0;
  float inland = WayInland(picture) + (rough.g - 0.5) * 0.004, sea = -inland;

  // ---- the paper: stained, folded, and darker toward its edges
  vec2 margins = abs(_Part.zw) * 0.5 - 0.03 - abs(at - _Part.xy);
  float margin = min(margins.x, margins.y) + (rough.r - 0.5) * 0.05 + (broad.g - 0.5) * 0.05;
  vec3 paper = _Paper.rgb * (0.9 + 0.2 * broad.r) * mix(vec3(0.72, 0.62, 0.5), vec3(1.0), smoothstep(0.0, 0.3, margin));

  // ---- washes of colour, that gather along the coast
  vec3 land = mix(paper, _Land.rgb, 0.6 + 0.35 * exp(-inland * 40.0) + (rough.b - 0.5) * 0.25);
  vec3 water = mix(paper, _Sea.rgb, clamp(0.22 + 0.6 * exp(-sea * 14.0) + (broad.b - 0.5) * 0.3, 0.0, 1.0));
  float edge = clamp(inland / pixel + 0.5, 0.0, 1.0);
  vec3 drawn = mix(water, land, edge);

  // ---- ink at sea
  float lines = 0.0, away = 0.0065, strength = 0.8;
  for (int i = 0; i < 4; ++i) {
    lines = max(lines, strength * Line(sea - away, 0.0008));
    away += 0.0062;
    strength *= 0.75;
  }
  float winds = max(WindsFrom(_Rose, 32.0), WindsFrom(-0.7 * _Rose, 16.0));
  drawn = mix(drawn, _Winds.rgb, winds * 0.4 * (1.0 - edge));
  drawn = mix(drawn, _Ink.rgb, lines * (0.6 + 0.5 * rough.r) * (1.0 - edge));

  // ---- what stands on the land, the nearest foot in front
  vec3 behind = SignAt(vec2(0.0)), front = SignAt(vec2(0.5));
  if (behind.z > front.z) {
    vec3 other = behind;
    behind = front;
    front = other;
  }
  vec3 body = mix(land, _Paper.rgb, 0.25);
  drawn = mix(mix(drawn, body, behind.g), _Ink.rgb, behind.r * 0.85);
  drawn = mix(mix(drawn, body, front.g), _Ink.rgb, front.r * 0.85);

  // ---- the coast: a quill presses harder where the land throws a shadow
  float northwest = texture(_Coasts, OnPicture(at + vec2(-0.006, 0.006))).r * 255.0;
  float pressed = clamp((northwest - picture.r) / 30.0, 0.0, 1.0);
  drawn = mix(drawn, _Ink.rgb, Line(inland, max(0.0016 + 0.0018 * pressed, pixel * 0.6)));

  // ---- the frame
  float outside = Border - min(margins.x, margins.y), along = margins.x < margins.y ? at.y : at.x;
  vec3 framed = mix(drawn, paper, step(0.0, outside));
  float frame = max(max(Line(outside, 0.003), Line(outside - 0.022, 0.0012)), max(Line(outside - 0.05, 0.0012), Line(outside - 0.062, 0.005)));
  frame = max(frame, Line(outside - 0.036, 0.007) * step(0.5, fract(along * 5.0)));
  framed = mix(framed, _Ink.rgb, frame * 0.9);

  float folds = min(abs(fract(at.x / 1.225 + 0.5) - 0.5) * 1.225, abs(at.y));
  framed *= 1.0 - 0.075 * exp(-folds * 110.0) + 0.05 * exp(-abs(folds - 0.012) * 200.0);
  shown = vec4(framed, clamp(margin / pixel, 0.0, 1.0));
}
#endif
