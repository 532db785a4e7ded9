// The values that all shaders share, as FrameValues in engine/picture/frame_values.h has them.

struct PointLight {
  vec4 place;   // xyz, and 1 / its range, squared
  vec4 colour;
};

layout(std140) uniform Frame {
  mat4 viewProjection;
  mat4 view;
  mat4 toShadow;
  vec3 eye;
  float time;
  vec3 toSun;
  float shadowStrength;
  vec3 sunColour;
  float fogDensity;
  vec3 skyLight;
  float fogStart;
  vec3 groundLight;
  float fogScale;
  vec3 fogColour;
  float lightCount;
  vec3 fogGlow;
  float landHaze;
  vec2 pixels;
  float clearing;
  float snow;
  vec3 shownPlace;
  float shownRadius;
  vec3 laneEnd;
  float laneWidth;
  vec2 ledge;
  float ledgeAt;
  float ledgeBehind;
  PointLight lights[8];
};

#ifdef LAMPLIT
// What stands on the captain's table knows neither day nor weather.
#define skyLight vec3(0.52, 0.5, 0.46)
#define groundLight vec3(0.34, 0.29, 0.23)
#define sunColour vec3(1.25, 1.14, 0.95)
#define toSun vec3(-0.45, 0.75, 0.48)
#define fogDensity 0.0
#define fogScale 0.0
#define landHaze 0.0
#define snow 0.0
#define lightCount 0.0
#endif

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec2 texturePlace;
#else
out vec4 shown;
#endif

// From 0 by day to 1.
float Night() { return 1.0 - smoothstep(0.14, 0.27, skyLight.g); }

// Colours of content are as the eye sees them; light adds up in linear numbers.
vec3 Linear(vec3 seen) { return seen * seen; }

// The last step of whatever is lit: bright light is bent gently instead of cut, and becomes a colour of the screen.
vec3 Developed(vec3 light) { return sqrt(light * (1.0 + light * 0.12) / (1.0 + light * 0.55)); }

#ifndef VERTEX
// For each pixel another number from 0 to 1, evenly spread: what is left out by it gets thinner.
float Grain() { return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))); }

// Whether a pixel is left out because it would hide him. That ball reaches from his feet to his shoulders. The hole has his own
// shape, for beside him one would see the water through the planks; and on whatever is no higher than his feet he stands.
bool WouldHide(vec3 place) {
  const float legs = 0.42, hat = 0.62, tall = 2.0, overFeet = 0.2;
  if (shownRadius == 0.0) return false;
  vec3 here = place - eye, feet = shownPlace - vec3(0.0, shownRadius * (1.0 - legs), 0.0), toEye = eye - feet;
  float away = length(here), high = (tall - legs) * shownRadius;
  vec3 way = here / away;
  // Where on him the way through this pixel comes nearest to his middle.
  float up = clamp((toEye.y - way.y * dot(way, toEye)) / (1.0 - way.y * way.y), 0.0, high);
  float reached = way.y * up - dot(way, toEye), off = length(toEye + way * reached - vec3(0.0, up, 0.0));
  return off < shownRadius * mix(legs, hat, up / high) && away < reached &&
         place.y > shownPlace.y - shownRadius * (1.0 - overFeet);
}

// Whether a pixel is left out because what it belongs to stands so far away, before whom the camera has to show.
// All of it goes at once: thinned, a rope would be a row of dots.
bool IsCleared(float away) { return clearing > 0.0 && away < clearing; }
#endif

// How much of a place the fog hides, 0 to 1. Exponential fog leaves clear what is near.
float FogAt(vec3 place) {
  float away = distance(place, eye), dense = away * fogDensity;
  return max(1.0 - exp(-dense * dense), clamp((away - fogStart) * fogScale, 0.0, 1.0));
}

// The colour of the air at the horizon, seen in this direction (of length 1): it glows around the sun.
vec3 HazeAt(vec3 direction) {
  float near = 0.5 + 0.5 * dot(direction, toSun), narrow = near * near * near;
  return mix(fogColour, fogGlow, narrow * narrow);
}

// The fog before a place, its amount last: for small things it is enough to ask at their corners.
// Over the water it is a little darker than the sky, or whatever stands there would seem to float; but less so towards the
// horizon, which would be a line.
vec3 DarkOverSea(float away) { return vec3(0.09, 0.07, 0.04) / (1.0 + 0.0001 * away * away); }
vec4 FogOverSea(vec3 place) {
  float fog = FogAt(place);
  return vec4(HazeAt(normalize(place - eye)) * (1.0 - fog * DarkOverSea(distance(place, eye))), fog);
}
vec4 FogBefore(vec3 place, float foot) {
  vec4 fog = vec4(HazeAt(normalize(place - eye)), FogAt(place));
  float away = distance(place, eye);
  fog.a = max(fog.a, 0.5 - 0.5 * exp(-landHaze * away));
  // Far water mirrors the sky. So whatever stands in it fades toward its foot, or it would seem to float.
  float far = max(smoothstep(16.0, 45.0, away), smoothstep(0.05, 0.4, fog.a)), fades = 0.97 * far * exp2(-max(place.y, 0.0) * (5.0 - 2.5 * far) / foot);
  // And far off all of it is pale: masts of a wreck or a tower that stood out over such a foot would hang in the air.
  float pale = 0.6 * smoothstep(32.0, 58.0, away);
  return vec4(fog.rgb * (1.0 - fades * mix(vec3(0.36, 0.26, 0.12), DarkOverSea(away), fog.a)), 1.0 - (1.0 - fog.a) * (1.0 - fades) * (1.0 - pale));
}
vec4 FogBefore(vec3 place) { return FogBefore(place, 1.0); }
// Of a ship only the waterline fades, or her sails would be left alone.
vec4 FogBeforeShip(vec3 place) { return FogBefore(place, 0.2); }

// Applied to the colour of the screen, after Developed.
vec3 Fogged(vec3 seen, vec4 fog) { return mix(seen, fog.rgb, fog.a); }
vec3 Fogged(vec3 seen, vec3 place) { return mix(seen, HazeAt(normalize(place - eye)), FogAt(place)); }
