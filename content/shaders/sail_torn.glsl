// Canvas with holes and a ragged foot. It is a shader of its own because what leaves pixels out draws more slowly.
#define TORN
#include "sail.glsl"

uniform float _Holes = 0.3;    // the share of places that have one
uniform float _Fraying = 0.2;  // how far up the longest rents go

#ifdef FRAGMENT
float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 437.585); }

// A sail that shrinks into its spar becomes a bundle, in which nobody sees a hole.
float Bundled() { return 1.0 - smoothstep(0.2, 0.6, length(world[2].xyz) / length(world[0].xyz)); }

// It is scorched toward each edge.
float Whole() {
  // Holes as small as pixels would glitter: from afar the canvas is whole, and darker by as much.
  vec2 pixel = fwidth(weave);
  float far = smoothstep(0.12, 0.36, max(pixel.x * 0.42, pixel.y * 3.0));
  if (weave.x < 0.5) return 1.0;
  vec2 grid = weave * vec2(0.42, 3.0), cell = floor(grid);
  float luck = Chance(cell);
  vec2 off = grid - cell - vec2(0.35) - 0.3 * fract(luck * vec2(17.0, 59.0));
  // Canvas tears along its threads: one hole is a slit, the next one wide, and each has jags of its own.
  vec2 kind = fract(luck * vec2(173.0, 311.0));
  off += 0.26 * abs(fract(grid.yx * (1.4 + 3.4 * kind) + luck * 9.0) - 0.5) - 0.065;
  off *= mix(vec2(1.7, 0.75), vec2(0.9, 1.5), kind.y);
  float hole = luck < _Holes ? length(off) - 0.1 - 0.3 * _Holes * fract(luck * 131.0) - 0.1 * _Holes : 1.0;
  float rent = Chance(vec2(floor(weave.x), 7.0)) * (1.0 - abs(fract(weave.x) * 2.0 - 1.0));
  float edge = min(hole + far, far + (1.001 - weave.y - _Fraying * rent) * 2.0) + 2.0 * Bundled();
  if (edge < 0.0) discard;
  return mix(0.35, 1.0, max(far, smoothstep(0.0, 0.07, edge))) * (1.0 - 0.4 * _Holes * far);
}
#endif
