// What the funnel of a waterspout and its cloud have in common. game/ships/hazards/tornado.cpp sets the values.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform float _Presence = 1.0;  // it forms and dissolves
uniform float _Flash = 0.0;

VARYING vec2 at;  // around a skin, and along it
VARYING vec3 facing;
VARYING vec3 toEye;
VARYING vec3 light;
VARYING vec4 fog;

#ifdef VERTEX

// It is seen from afar: the haze takes less of it than of other things, and the night leaves it a pale sheen.
void Put(vec3 corner) {
  vec3 place = (world * vec4(corner, 1.0)).xyz;
  at = texturePlace;
  facing = normal;
  toEye = eye - place;
  light = max(skyLight * 0.8 + sunColour * (0.3 + 0.25 * dot(normal, toSun)), vec3(0.2, 0.26, 0.38));
  light += vec3(0.66, 0.66, 1.0) * _Flash * _Flash * 1.6 * exp(-length(corner - vec3(0.0, 7.0, 0.0)) * 0.18);
  fog = FogBefore(place) * vec4(1.0, 1.0, 1.0, 0.4);
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

// 1 where the eye looks straight at the skin, 0 at its outline.
float Squarely() { return abs(dot(normalize(facing), normalize(toEye))); }

vec4 Lit(vec3 paint, float cover) { return vec4(Fogged(Developed(Linear(paint) * light), fog), cover); }

#endif
