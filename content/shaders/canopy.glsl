// Light and air under trees.

uniform sampler2D _Noise;
uniform vec4 _Air = vec4(0.52, 0.74, 0.62, 0.19);  // its colour by day, and how thick it is for each unit of way

// How much sun comes through the crowns, from 0 to 1: in spots, which the wind moves. `woods` says how thick the trees stand.
float SunThroughCrowns(vec3 place, float woods) {
  vec2 at = place.xz - toSun.xz * (place.y / max(toSun.y, 0.35));
  at = at * 1.1 + vec2(0.0014, 0.0009) * sin(time * vec2(0.9, 0.7));
#ifdef VERTEX
  vec3 crowns = textureLod(_Noise, at, 0.0).rgb;
#else
  vec3 crowns = texture(_Noise, at).rgb;
#endif
  float gaps = crowns.g * 0.65 + crowns.b * 0.35;
  return mix(1.0, smoothstep(0.45, 0.58, gaps), smoothstep(0.1, 0.5, woods));
}

// At night the moon is kind to whoever walks there: his eyes get used to the dark.
float ByNight() { return 1.0 - smoothstep(0.14, 0.3, skyLight.g); }

// How much of the sky's light comes below the crowns.
float SkyThroughCrowns(float woods) { return mix(1.0 - 0.22 * woods, 1.9 + 0.5 * woods, ByNight()); }

// The damp air between the trees parts them from each other, and closes the view behind the last ones.
vec4 AirBefore(vec3 place, float woods) {
  vec3 way = place - eye;
  float away = length(way);
  vec4 open = FogBefore(place);
  vec3 light = skyLight * (0.55 + 0.8 * ByNight()) + sunColour * (0.22 + 0.45 * pow(0.5 + 0.5 * dot(way / away, toSun), 4.0));
  // Far hills stand in clearer air.
  float thick = min(1.0 - exp(-_Air.a * max(away - 0.4, 0.0)), 0.8) * mix(1.0, 0.6, smoothstep(6.0, 20.0, away));
  vec4 damp = vec4(Developed(Linear(_Air.rgb) * light), thick);
  return mix(open, vec4(damp.rgb, max(damp.a, open.a)), smoothstep(0.0, 0.4, woods));
}
