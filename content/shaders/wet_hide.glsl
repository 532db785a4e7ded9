// What has just come out of the sea: it glistens, water runs down it, and it is white where it breaks the surface.
// A colour glows the more, the lower its alpha is.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform float _Streaming = 1.0;  // how much of the foam and the running water shows

VARYING vec3 paint;
VARYING vec3 around;
VARYING vec3 direct;
VARYING vec3 glow;
VARYING vec3 facing;
VARYING vec3 place;
VARYING vec4 fog;
VARYING vec2 shell;  // the place in its pattern, or nothing

#ifdef VERTEX
void main() {
  place = (world * vec4(position, 1.0)).xyz;
  vec3 toEye = normalize(eye - place);
  facing = normalize(mat3(world) * normal);
  paint = Linear(colour.rgb);
  shell = texturePlace;
  glow = paint * (1.0 - colour.a) * 2.4;
  // The sea throws light back at it, so that it is more than an outline against the sun or by night.
  vec3 thrownBack = (skyLight * 0.2 + vec3(0.05, 0.07, 0.09)) * max(dot(facing, toEye), 0.0);
  around = AmbientAt(place, facing) + LampsAt(place, facing) + thrownBack;
  direct = sunColour * max(dot(facing, toSun), 0.0);
  fog = FogBefore(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
// From -1 to 1, in upright threads that run down.
float Threads() {
  vec2 across = place.xz * 23.0 + 2.0 * sin(place.zx * 7.3);
  return sin(across.x) * sin(across.y) * (0.6 + 0.4 * sin(place.y * 6.0 + time * 11.0 + across.x * 0.7 + across.y * 0.4));
}

// The sun on wet scales, and the sky at their edges.
vec3 Shine(float sun) {
  vec3 toEye = normalize(eye - place), outward = normalize(facing);
  float edge = 1.0 - max(dot(outward, toEye), 0.0), glance = max(dot(outward, normalize(toSun + toEye)), 0.0);
  float near = exp2(-60.0 * (1.0 - glance)) * 0.35 + exp2(-500.0 * (1.0 - glance)) * 1.2;
  // A shell is dull beside scales.
  near *= shell.x > 0.0 ? 0.35 : 1.0;
  return sunColour * (sun * near) + skyLight * (edge * edge * edge * max(0.4 + 0.6 * outward.y, 0.0) * 0.5);
}

// Pits and ridges of a shell, as light and shade.
float Shell() {
  float pits = sin(shell.x * 9.0 + 1.7 * sin(shell.y * 5.0)) * sin(shell.y * 11.0 + 1.7 * sin(shell.x * 6.0));
  float ridges = sin(shell.y * 4.0 + sin(shell.x * 2.3)), seen = clamp(1.5 - 6.0 * max(fwidth(shell.x), fwidth(shell.y)), 0.0, 1.0);
  return 1.0 + seen * (0.30 * smoothstep(0.1, 0.7, pits) - 0.30 * smoothstep(0.2, 0.8, -pits) + 0.10 * ridges) * step(0.001, shell.x);
}

void main() {
  float threads = Threads(), sun = SunAt(place);
  float foam = 1.0 - smoothstep(0.0, 0.03, place.y - 0.04 - 0.09 * threads);
  float running = smoothstep(0.0, 0.25, threads - 0.3 - 1.8 * place.y) * 0.3;
  // In a trough much of it is bare that the sea has just covered: there water runs off in threads, too.
  float white = max(foam * smoothstep(-0.1, 0.5, threads) * 0.7, running) * _Streaming;
  vec3 light = mix(paint * Shell() * (around + direct * sun) + Shine(sun) + glow, skyLight * 0.9 + sunColour * 0.3, white);
  shown = vec4(Fogged(Developed(light), fog), 1.0);
}
#endif
