// A flag in the wind. One picture may hold many flags side by side.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform vec4 _TintColor = vec4(1.0, 1.0, 1.0, 1.0);
uniform sampler2D _BaseMap;
uniform vec2 _BaseMap_offset = vec2(0.0, 0.0);
// Share of the picture that one flag takes.
uniform vec2 _Tile = vec2(1.0, 1.0);
// Where on the picture the flag lies before its offset; whole turns do not count.
uniform vec2 _Origin = vec2(0.0, 0.0);
uniform float _Wind = 1.0;
// To which side it rather swings, and how much rather. Exactly astern the captain looks most often.
uniform float _Aside = -0.05;

VARYING vec3 light;
VARYING vec4 fog;
VARYING vec2 at;
VARYING vec3 place;

#ifdef VERTEX
layout(location = 4) in vec2 cloth;  // y: how far the wind carries it, less than nought to the side

void main() {
  vec3 blown = position;
  // Waves run from the staff outwards and grow on their way.
  // No two flags wave in step.
  float beat = time * (5.0 + 3.0 * _Wind) + world[3].x * 2.0 + world[3].z * 3.0;
  float run = position.z * 42.0 + position.y * 16.0 - beat;
  blown.x += cloth.y * (0.5 * sin(run) + 0.5 * sin(beat * 0.23));
  blown.y += cloth.y * (0.25 + 0.16 * sin(run * 0.5 + 1.0));
  // Whoever looks along it would see a rag: so it swings aside.
  vec2 sight = normalize(((eye - world[3].xyz) * mat3(world)).xz + 1e-5);
  float swing = 0.5 * clamp((sight.x * sign(sight.y) + _Aside) * 20.0, -1.0, 1.0) * (1.0 - smoothstep(0.2, 0.7, abs(sight.x)));
  mat2 turn = mat2(cos(swing), sin(swing), -sin(swing), cos(swing));
  blown.xz = turn * blown.xz;
  place = (world * vec4(blown, 1.0)).xyz;
  vec3 facing = normalize(mat3(world) * (normal + vec3(0.0, 0.0, 0.55 * cos(run))));
  if (dot(facing, eye - place) < 0.0) facing = -facing;
  float sun = dot(facing, toSun);
  light = Linear(_TintColor.rgb) * (AmbientAt(place, facing) + LampsAt(place, facing) + sunColour * (0.3 + 0.7 * max(sun, -0.7 * sun)));
  at = texturePlace * _Tile + fract(_Origin + _BaseMap_offset);
  fog = FogBeforeShip(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() {
  vec3 seen = texture(_BaseMap, at).rgb;
  shown = vec4(Fogged(Developed(Linear(seen) * light), fog), 1.0);
}
#endif
