// What the zones of guns and strikes have in common: a wash of colour with a bright rim. game/ships/telegraph_look.cpp
// sets the values.
#include "patch.glsl"

uniform vec4 _TintColor = vec4(1.0, 0.2, 0.12, 1.0);
uniform float _Strength = 1.0;  // it fades in and out
uniform float _Due = 0.0;       // at 1 it strikes: it fills until then

VARYING vec2 seen;   // how much of the wash and of the lines
VARYING float side;  // distance from the nearer side of a lane or a cone

#ifdef VERTEX

// Before the eye a zone fills half the picture, and is hardly more than its lines. Far away it is a sliver among the
// sky's reflections, and needs its colour. By night less of both is enough.
void main() {
  vec3 place = Lay();
  float day = clamp(dot(skyLight + sunColour, vec3(0.5)), 0.0, 1.0);
  seen = mix(vec2(0.5, 0.75), vec2(1.0), day) * _Strength * (1.0 - FogAt(place));
  seen.x *= clamp(distance(eye, place) * 0.16, 0.8, 1.7);
  side = isFan ? spot.y * sin(halfWidth) - abs(spot.x) * cos(halfWidth) : halfWidth - abs(spot.x);
}

#else

// A line along the edge, and a glow that ebbs away inwards.
float Rim(float inside, float thickness) {
  float pixel = max(fwidth(inside), 1e-5);
  return clamp(clamp(thickness / pixel, 1.4, pixels.y / 165.0) + 1.0 - inside / pixel, 0.0, 1.0);
}
float Glow(float inside, float depth) {
  float left = max(1.0 - inside / depth, 0.0);
  return left * left;
}

// A zone melts into the sea where it ends.
float Ebbing(float share) { return 1.0 - smoothstep(0.6, 1.0, share); }

// The wash is more light than paint: waves and foam are seen through it.
vec4 Painted(float wash, float lines, vec3 lineColour) {
  return mix(vec4(_TintColor.rgb, 0.65) * min(wash * seen.x, 0.75), vec4(lineColour, 1.0), lines * seen.y) * Afloat();
}

#endif
