// What the zones of guns and strikes have in common: a wash of colour with a bright rim. game/ships/telegraph_look.cpp
// sets the values.
#include "patch.glsl"

uniform vec4 _TintColor = vec4(1.0, 0.2, 0.12, 1.0);
uniform float _Strength = 1.0;  // it fades in and out
uniform float _Alert = 0.0;     // 1 while a ship is in it

#ifndef VERTEX

// A line along the edge, and a glow that ebbs away inwards.
float Rim(float inside, float thickness) { return Stroke(inside - thickness * 0.5 - fwidth(inside), thickness); }
float Glow(float inside, float depth) {
  float left = max(1.0 - inside / depth, 0.0);
  return left * left;
}

// The sea's own colour is covered, not only brightened: red added to green water would be grey. By night less is enough.
vec4 Painted(float wash, float lines, vec3 lineColour) {
  float day = clamp(dot(skyLight + sunColour, vec3(0.5)), 0.0, 1.0);
  wash *= mix(0.55, 1.0, day);
  lines *= mix(0.75, 1.0, day);
  return mix(vec4(_TintColor.rgb, 1.0) * wash, vec4(lineColour, 1.0), lines) * (_Strength * clear);
}

#endif
