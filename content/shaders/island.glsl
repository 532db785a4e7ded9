// The ground of an island for somebody who walks there. Each corner says how near a path is and how thick the jungle stands; height
// and slope tell the rest, and noise gives all of it ragged borders. GENTLE is for where neither beaches nor rock can be.
#include "ashore.glsl"
#include "canopy.glsl"

uniform sampler2D _Ground;  // red: grass; blue: leaves
uniform vec4 _Sand = vec4(1.0, 0.87, 0.58, 1.0);
uniform vec4 _Path = vec4(0.80, 0.60, 0.38, 1.0);
uniform vec4 _Meadow = vec4(0.46, 0.68, 0.25, 1.0);
uniform vec4 _Scrub = vec4(0.27, 0.52, 0.20, 1.0);
uniform vec4 _Moss = vec4(0.19, 0.38, 0.16, 1.0);    // under trees
uniform vec4 _Litter = vec4(0.36, 0.29, 0.15, 1.0);  // fallen leaves
uniform vec4 _Rock = vec4(0.62, 0.31, 0.22, 1.0);
uniform vec4 _Vein = vec4(0.76, 0.47, 0.33, 1.0);

VARYING vec2 cover;
VARYING vec4 air;
VARYING vec3 underSun;

#ifdef VERTEX
void main() {
  cover = colour.rg;
  vec3 at = (world * vec4(position, 1.0)).xyz;
  StandAt(at, normalize(mat3(world) * normal));
  air = AirBefore(at, cover.y);
  underSun = OnShadowMap(at);
}
#else
// Two kinds of ground meet in a ragged line, which is never thinner than a pixel.
float Border(float value, float at) {
  float soft = 0.05 + fwidth(value);
  return smoothstep(at - soft, at + soft, value);
}

void main() {
  vec3 place = eye + fromEye;
  vec3 broad = texture(_Noise, place.xz * 0.37).rgb, fine = texture(_Noise, place.xz * 2.1 + place.y).rgb,
       specks = texture(_Noise, place.xz * 67.0).rgb,
       drawn = texture(_Ground, place.xz * 5.0, -1.0).rgb - 0.5;
  // Single blades are for whoever stands before them: farther off they would run into streaks.
  drawn *= 1.0 - 0.75 * smoothstep(0.8, 3.5, length(fromEye));
  float ragged = (broad.r - 0.5) * 0.5 + (fine.g - 0.5) * 0.45 + drawn.r * 0.2, woods = cover.y;

  // Lush and thin grass run into each other, and where it is thin earth shows between the blades.
  float lush = broad.g + (fine.r - 0.5) * 0.6 + drawn.r * 0.3;
  vec3 green = mix(_Meadow.rgb, _Scrub.rgb, smoothstep(0.32, 0.72, lush));
  green = mix(green, _Path.rgb * 0.85, 0.3 * smoothstep(0.48, 0.72, fine.b - 0.3 * (lush - 0.5) - 0.2 * drawn.r)) * (1.0 + 0.8 * drawn.r);
  float litter = 0.75 * Border(fine.b + drawn.b * 0.35 + (broad.b - 0.5) * 0.6, 0.54);
  vec3 floor = mix(_Moss.rgb * (1.0 + 0.8 * drawn.r), _Litter.rgb * (1.0 + drawn.b), litter);
  vec3 paint = mix(green, floor, Border(woods + ragged * 0.5, 0.35));
  paint *= 0.86 + 0.28 * fine.g;

  // Trodden earth.
  float trodden = Border(cover.x + ragged * 0.3 - drawn.r * 0.15, 0.74);
  vec3 earth = _Path.rgb * (0.86 + 0.28 * fine.b) * (0.94 + 0.12 * specks.g) * (1.0 + 0.3 * drawn.g);
  earth *= 1.0 - 0.08 * smoothstep(0.66, 0.78, specks.r) + 0.08 * smoothstep(0.68, 0.78, specks.b);  // pebbles
  paint = mix(paint, earth, trodden);

#ifndef GENTLE
  // Down by the sea it is all sand.
  float shore = place.y + ragged * 0.035;
  float sand = 1.0 - Border(shore * 8.0, 0.75);
  // The wind has drawn ripples on it, and here and there lies a shell.
  float ripples = sin((place.x * 0.8 + place.z) * 130.0 + (fine.r + fine.b) * 16.0);
  vec3 beach = _Sand.rgb * (0.94 + 0.09 * fine.r) * (1.0 + 0.028 * ripples * smoothstep(0.4, 0.6, broad.g));
  beach *= 1.0 - 0.07 * smoothstep(0.60, 0.64, specks.r) + 0.09 * smoothstep(0.66, 0.68, specks.b);
  paint = mix(paint, beach, sand);

  // Layers of stone where it is steep.
  float steep = Border(1.0 - outwards.y + (fine.b - 0.5) * 0.08 + (broad.r - 0.5) * 0.05 - drawn.r * 0.06, 0.38) * (1.0 - sand);
  if (steep > 0.0) {
    float layer = texture(_Noise, vec2(broad.b * 0.12, place.y * 0.5 + fine.g * 0.02)).g;
    float cleft = texture(_Noise, vec2((place.x + place.z) * 0.8, place.y * 0.14)).b;
    vec3 rock = mix(_Rock.rgb, _Vein.rgb, 0.7 * smoothstep(0.42, 0.58, layer)) * (0.82 + 0.3 * cleft) * (0.94 + 0.12 * fine.r);
    paint = mix(paint, rock, steep);
  }
  paint = Washed(paint, place.y, broad.b, texture(_Noise, place.xz * 9.0).rgb);
#endif

  float sun = max(dot(outwards, toSun), 0.0) * SunOnMap(underSun) * SunThroughCrowns(place, woods);
  vec3 light = around * SkyThroughCrowns(woods) + sunColour * sun;
  shown = vec4(Fogged(Developed(Linear(paint) * light), air), 1.0);
}
#endif
