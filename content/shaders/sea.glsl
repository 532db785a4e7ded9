// The sea. ROUGH is for slow machines, FINE has the shadows of ships on it; in a wind it is FOAMING.
// Near a coast it is SHALLOW: it shines green over the sand, and breaks.
#ifdef FINE
#define SHADOWED
#define SOFTLY
#endif
#include "frame.glsl"
#include "air.glsl"
#include "waves.glsl"
#include "foam.glsl"
#include "light.glsl"

VARYING vec3 place;
VARYING vec2 source;  // where the water came from that waves have moved here

VARYING vec3 swell;   // slopes of the four longest waves, and how much they press
VARYING vec3 lamps;   // the light of flashes and fires

// What changes slowly from place to place is worked out at the corners.
VARYING vec4 fog;
VARYING vec3 green;     // light that comes through the crests, most from the sun behind them
VARYING vec3 rippling;  // how strong the short and the broad ripples are, and how clear the edges of what they mirror
flat VARYING vec3 deep;

uniform float zoom;

uniform vec4 slopes[8];  // how steep a wave is along x and z, how much it presses, turns for each unit: two of each

#ifdef SHALLOW
uniform vec4 sand;
#endif

// Slopes of four waves along x and z, and how much they press the water together; a rough curve is enough for the light.
vec3 SlopeOf(int group, vec2 source, vec4 keep) {
  vec4 turns = TurnsAt(source, group), part = turns - round(turns), size = abs(part), rest = 0.25 - size;
  vec4 sine = part * (16.0 * size - 8.0) * keep, cosine = rest * (8.0 - 16.0 * abs(rest)) * keep;
  return vec3(dot(sine, slopes[group]), dot(sine, slopes[2 + group]), dot(cosine, slopes[4 + group]));
}

// Of the next two along x and z alone: they press the water too little to be seen, and ripples stand for the shortest. Far off,
// where they are a few pixels high, they would look like corduroy.
vec2 ShortSlope(vec2 source, float away) {
  vec2 turns = waves[1].xy * source.x + waves[3].xy * source.y + waves[5].xy, part = turns - round(turns);
  vec2 sine = part * (16.0 * abs(part) - 8.0) * clamp(2.0 - away * 0.2 * slopes[7].xy, 0.0, 1.0);
  return vec2(dot(sine, slopes[1].xy), dot(sine, slopes[3].xy));
}

#ifdef VERTEX

// The fan before the eye: see engine/sea/sea_picture.cpp.
uniform float bearing, bearingStep, eyeHeight, firstRing, ringStep, wavyRings, flatRingStep;

// Slow, broad noise: where it is low the water lies calm.
float WindAt(vec2 spot) {
  vec2 at = spot + 7.0 * sin(spot.yx * vec2(0.061, 0.047) + time * 0.02);
  float patches = sin(at.x * 0.113 + time * 0.031) * sin(at.y * 0.157 - time * 0.023) + 0.6 * sin(dot(at, vec2(0.071, -0.052)) + 1.0);
  return smoothstep(-0.9, 0.9, patches);
}

void Colour() {
  vec3 toEye = normalize(eye - place);
  float away = distance(eye, place) * zoom;
  fog = FogOverSea(place);
  float against = 0.5 - 0.5 * dot(toEye.xz, normalize(toSun.xz));
  green = vec3(0.010, 0.400, 0.400) * (skyLight * 0.5 + sunColour * (0.18 + 0.35 * against * against)) * tint.rgb;
  deep = vec3(0.002, 0.050, 0.100) * (skyLight * 1.5 + sunColour * 0.40) * tint.rgb;
  rippling.xy = vec2(1.0, 0.8) / (1.0 + away * vec2(0.03 * away, 0.07)) * (0.35 + 0.9 * WindAt(place.xz + origin));
  rippling.z = 0.5 / (0.05 + 0.28 * away / (24.0 + away));
}

void main() {
  float beyond = max(position.y - wavyRings, 0.0);
  float away = eyeHeight * sinh(firstRing + (position.y - beyond) * ringStep + beyond * flatRingStep);
  float gap = away * (beyond > 0.0 ? flatRingStep : ringStep);
  float turn = bearing + position.x * bearingStep;
  place = vec3(eye.x + away * sin(turn), 0.0, eye.z + away * cos(turn));
  vec4 keep[2];
  for (int i = 0; i < 2; ++i) keep[i] = clamp(2.0 - 6.0 * gap * slopes[6 + i], 0.0, 1.0);
#ifdef SHALLOW
  float calm = CalmAt(place.xz);
  keep[0] *= calm;
  keep[1] *= calm;
#endif
  source = place.xz - Displacement(place.xz, keep);
  place.y = RoundHeight(source, keep);
  swell = SlopeOf(0, source, keep[0]);
  // It mirrors what stands beyond it. By day a flash hardly shows on the water.
  vec3 fromEye = normalize(place - eye);
  lamps = LampsAt(place, normalize(vec3(fromEye.x, 0.5, fromEye.z))) * (1.0 - 0.8 * smoothstep(0.2, 0.5, skyLight.g));
  Colour();
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

// A lamp stands on the water as a trail towards the eye, which grows wider and is broken by small waves.
vec3 LampsMirrored(vec2 slope) {
  vec3 light = vec3(0.0);
  // So wide is a pixel on the patch: finer flecks would be dashes that flicker.
  const vec2 size = vec2(0.8, 1.2);
  float pixel = max(length(dFdx(place.xz)), length(dFdy(place.xz))) * size.y, blur = 1.0 + log2(pixel * float(textureSize(water, 0).x));
  for (int i = 0; i < int(lightCount); ++i) {
    vec3 way = place - lights[i].place.xyz;
    float strength = 1.0 - dot(way, way) * lights[i].place.w;
    if (strength <= 0.0) continue;
    vec2 ahead = normalize(eye.xz - lights[i].place.xz), at = vec2(dot(way.xz, vec2(ahead.y, -ahead.x)), dot(way.xz, ahead));
    float aside = (at.x + 0.4 * slope.x) / (0.05 + 0.11 * max(at.y, 0.0));
    float flecks = textureLod(water, at * size + time * vec2(0.02, -0.05), blur).g;
    light += lights[i].colour.rgb * (strength * exp2(-2.0 * aside * aside) * smoothstep(0.0, 0.3, at.y) * smoothstep(0.35, 0.95, flecks));
  }
  return light * vec3(1.0, 1.3, 1.1);  // or a faint one would be rust
}

uniform float storm;
uniform float glitters;  // 0 when no sun or moon is seen
uniform float gusts, shadows;  // of the wind that runs ahead of a storm; and of torn clouds

void main() {
  vec3 toEye = eye - place;
  float away = length(toEye);
  toEye /= away;
  away *= zoom;
  vec2 slope = (swell.xy + ShortSlope(source, away)) * (1.0 + swell.z);
  float pressed = swell.z;

  // Ripples: short strokes near the eye, broad ones farther off.
  vec2 at = source + origin;
  vec4 near = texture(water, at * 0.42 + time / 60.0 * vec2(1.0, 2.0));
#ifndef ROUGH
  // One alone would repeat itself like threads of a cloth.
  near.rg = 0.5 + 0.7 * (near.rg + texture(water, at * mat2(0.33, 0.21, -0.21, 0.33) - time / 50.0 * vec2(1.0, 0.4)).rg - 1.0);
#endif
#ifdef SHALLOW
  // Whoever stands on the beach sees smaller ones, and smaller waves that break.
  float close = (1.0 - smoothstep(1.5, 4.0, away)) * (1.0 - smoothstep(0.6, 1.0, eye.y));
  near = mix(near, texture(water, at * mat2(2.1, 0.9, -0.9, 2.1) + time / 40.0 * vec2(1.0, -1.0)), close);
#endif
#ifdef ROUGH
  vec4 wide = near;
#else
  vec4 wide = texture(water, at.yx * 0.093 - time / 60.0);
  // One alone would lie in rows of plates towards the horizon.
  wide.rg = 0.5 * (wide.rg + texture(water, at * mat2(0.049, 0.033, -0.033, 0.049) + time / 80.0).rg);
#endif
  vec2 ripples = (near.rg - 0.5) * rippling.x + (wide.rg - 0.5) * rippling.y;
  vec3 normal = normalize(vec3(-slope.x, 1.0, -slope.y) - vec3(ripples.x, 0.0, ripples.y) * (0.30 + 0.25 * storm));

  // What it mirrors has clear edges near the eye, as if set down with a brush.
  float facing = max(dot(normal, toEye), 0.0), grazing = 1.0 - facing;
  float mirrors = grazing * grazing * grazing;
  float bright = clamp((mirrors - 0.56) * rippling.z + 0.5, 0.0, 1.0);
  // A red haze would lie on blue water as brown smears: it mirrors less of that in patches, and more of what is higher up.
  float red = clamp(4.0 * (fog.r - fog.b) + 0.6, 0.0, 1.0);
  mirrors = 0.03 + 0.42 * mirrors + (0.13 - 0.08 * red) * bright * bright * (3.0 - 2.0 * bright);
  // Never quite the horizon near the eye, or each patch there would have a bright rim.
  float up = length(vec2(2.0 * facing * normal.y - toEye.y, 0.15 / (1.0 + 0.15 * away)));
  vec3 mirrored = Linear(mix(zenith, fog.rgb, exp2(-(6.0 + 14.0 * red) * up))) * 1.25;

  float relief = 2.6 - 1.4 * storm;  // small waves are to be seen as well
  float crest = clamp(0.50 + (pressed + place.y) * relief, 0.0, 1.0);
  float sunny = clamp(0.45 - dot(slope, toSun.xz) * relief * 2.0, 0.0, 1.0);

  float wavelets = smoothstep(0.03, 0.10, dot(normal, toSun) - toSun.y);
  vec3 body = mix(deep, green, crest * crest * (0.35 + 0.65 * sunny) + 0.16 * wavelets);
  // By night the sky is as dark as the water, and no wave is seen by it: the moon shades them softly, and small ones glint.
  if (Night() > 0.0) {
    float small = ripples.y, fine = texture(water, at * 1.9 - time / 40.0).g - 0.5;
    float moonlit = smoothstep(-0.2, 0.35, 0.35 * small + 0.2 * fine - 1.4 * dot(slope, normalize(toSun.xz + 1e-5)));
    float glint = smoothstep(0.15, 0.75, fine + 0.5 * small) / (1.0 + 0.1 * away);
    body += Night() * skyLight * (0.5 * moonlit * moonlit + 0.45 * glint);
  }

#ifdef SHALLOW
  float ground = DepthAt(place.xz), depth = max(ground + (near.a - 0.5) * mix(0.05, 0.012, close), 0.0), onShore = 1.0 - smoothstep(24.0, 38.0, away);
  // Water takes the red first.
  vec3 bottom = Linear(sand.rgb) * exp2(-depth * vec3(9.0, 1.2, 0.6) - vec3(1.2, 0.0, -0.25) * smoothstep(0.0, 0.1, depth)) * (skyLight * 0.65 + sunColour * 0.5);
  // Nothing of it is left where other water begins, which is drawn without a ground.
  float clarity = max(1.0 - depth, 0.0);
  body = mix(body, bottom * mix(min(tint.rgb, 1.0), vec3(1.0), clarity) * (0.8 + 0.4 * near.b), onShore * clarity * clarity * (2.0 - clarity));
#endif

#ifdef FINE
  float sun = SunAt(place);
#else
  const float sun = 1.0;
#endif
  vec3 light = mix(body * (0.3 + 0.7 * sun), mirrored, mirrors);

  // Glitter. Far off, where ripples are smaller than a pixel, it melts into a sheen; near the eye that would lie there like
  // grease, and breaks into flecks.
  vec3 halfway = toEye + toSun;
  halfway = normalize(vec3(halfway.x, max(halfway.y, 0.25), halfway.z));  // no path is narrower than the sun above it
  float shine = max(dot(normal, halfway), 0.0);
  // Toward the horizon, where waves hardly scatter it, it would open like a trumpet.
  float sheen = max(1.0 - (1.0 - shine) * mix(26.0, 150.0, smoothstep(15.0, 70.0, away)), 0.0);
  sheen *= sheen * mix(1.6 * smoothstep(0.02, 0.2, dot(near.rg - 0.5, toEye.xz)), 1.0, smoothstep(6.0, 40.0, away));
  light += glitters * sun * sunColour * (smoothstep(0.9986 - 0.0001 * min(away, 20.0), 0.9998, shine - 0.0020 * (near.b - 0.2)) * 2.4 / (1.0 + 0.06 * away) + sheen * sheen * 0.20);

  float dark = 1.0 - smoothstep(0.08, 0.22, skyLight.g);
  if (dark * max(lamps.r, lamps.b) > 0.0) light += LampsMirrored(ripples) * dark;
  light += 0.012 * lamps;

#ifdef FOAMING
  float foam = smoothstep(0.07, 0.36, pressed) * clamp(storm * 1.3 - 0.22, 0.0, 0.9);
  // A gust darkens the water, and breaks its small crests. One noise alone would lie in rows towards the horizon.
  float cover = 0.5 * wide.a + 0.5 * texture(water, at * mat2(0.0171, 0.0109, -0.0109, 0.0171) + time / 90.0).a;
  float gust = gusts * smoothstep(0.45, 0.66, cover);
  light *= 1.0 - max(0.45 * gust, 0.25 * shadows * smoothstep(0.3, 0.75, cover));
  foam = max(foam, gust * 0.42 * smoothstep(0.0, 0.12, pressed));
  vec4 white = FoamOf(near.b, foam);
  light = mix(mix(light, MilkyLight(), foam * 0.5), white.rgb, white.a);
#endif

#ifdef SHALLOW
  // Lines of surf run in, each with its foam behind it, and the last one washes up and down the sand.
  float line = fract(depth * mix(7.0, 18.0, close) + time * 0.16 + wide.a * 0.9 + near.a * close * 0.5);
  float size = mix(1.0, 0.3, close), wash = (0.028 + 0.02 * sin(time * 0.9 + wide.a * 9.0)) * size;
  // Before a steep shore it would be a thread.
  const float aside = 0.2;
  float steep = length(vec2(DepthAt(place.xz + vec2(aside, 0.0)), DepthAt(place.xz + vec2(0.0, aside))) - ground) / aside;
  wash = max(wash, steep * mix(0.10, 0.02, close));
  float surf = smoothstep(0.0, 0.12, line) * (1.0 - line) * (1.0 - line) * (1.0 - smoothstep(0.05, 0.16 + 0.16 * storm, depth)) * 0.7;
  // No shore breaks them all along: there are gaps, and the last one gets thinner with the way that it runs up. Far off its threads
  // would be lost between the pixels.
  float thick = 0.64 + 0.14 * smoothstep(4.0, 12.0, away);
  surf = max(surf * smoothstep(0.3, 0.55, wide.a), thick - thick * smoothstep(0.3 * wash, wash + 0.035 * size, depth)) * onShore;
  vec4 breaking = FoamOf(mix(near.b, texture(water, at.yx * 2.3).b, 0.5), surf);
  light = mix(light, breaking.rgb, breaking.a);
#endif

  shown = vec4(Fogged(Developed(light), vec4(fog.rgb, fog.a * (1.0 - 0.7 * glitters * sheen))), 1.0);
}

#endif
