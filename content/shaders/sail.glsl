// Canvas: filled by the wind, furled toward its yard, and bright where the sun stands behind it.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform vec4 _TintColor = vec4(1.0, 1.0, 1.0, 1.0);
// A coat of arms on the sail that has a place for it.
uniform sampler2D _DetailAlbedoMap;
// y from 0, all sail set, down to -0.85, all furled.
uniform vec4 _offset = vec4(0.0, 0.0, 0.0, 0.0);
uniform float _AllowWind = 1.0;
uniform float _Wind = 1.0;
uniform float _WindForce = 1.0;

VARYING vec3 paint;
VARYING vec3 around;
VARYING vec3 direct;
VARYING vec3 place;
VARYING vec4 fog;
VARYING vec2 at;

#ifdef VERTEX
layout(location = 4) in vec2 cloth;  // how far it hangs, how far the wind carries it

void main() {
  float set = clamp(1.0 + _offset.y / 0.85, 0.08, 1.0);
  float flutter = 0.06 * sin(time * 2.3 * _WindForce + position.y * 9.0 + position.x * 5.0);
  float filled = _AllowWind * set * (0.55 + 0.45 * min(_Wind, 1.3) + flutter);
  vec3 hung = position;
  hung.y += cloth.x * (1.0 - set);
  // Square sails are carried ahead, the others to the side.
  float slack = abs(cloth.y) * (1.0 - filled);
  if (cloth.y > 0.0) hung.z += slack;
  else hung.x -= slack;

  place = (world * vec4(hung, 1.0)).xyz;
  vec3 facing = normalize(mat3(world) * normal);
  if (dot(facing, eye - place) < 0.0) facing = -facing;
  paint = Linear(colour.rgb * _TintColor.rgb);
  at = texturePlace;
  around = AmbientAt(place, facing) + LampsAt(place, facing);
  float sun = dot(facing, toSun);
  direct = sunColour * max(sun, -0.55 * sun);
  fog = FogBefore(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  // Painted on both sides, so that it can be read from ahead and from astern.
  vec2 side = gl_FrontFacing ? at : vec2(1.0 - at.x, at.y);
  vec4 arms = texture(_DetailAlbedoMap, side);
  bool isBare = at == vec2(0.0) || side.x < 0.0 || side.x > 1.0;
  vec3 canvas = isBare ? paint : paint * mix(vec3(1.0), Linear(arms.rgb / max(arms.a, 0.01)), arms.a);
  // A sail does not stand in its own light: the sun shines through it.
  shown = vec4(Fogged(Developed(canvas * (around + direct * SunAt(place + toSun * 0.04))), fog), 1.0);
}
#endif
