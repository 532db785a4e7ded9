// A shield: a bubble of honeycomb that closes from the water upwards, with a gleam that runs over it.
#include "aura.glsl"

#ifdef VERTEX
void main() { Place(position); }
#else
// 0 in the middle of a cell, 1 on its walls.
float Honeycomb(vec2 spot) {
  const vec2 cell = vec2(1.0, 1.732);
  vec2 a = abs(mod(spot, cell) - cell * 0.5), b = abs(mod(spot + cell * 0.5, cell) - cell * 0.5);
  vec2 off = dot(a, a) < dot(b, b) ? a : b;
  return 2.0 * max(off.x, dot(off, cell * 0.5));
}

void main() {
  float open = Unfolded() * 1.1 - at.y;
  if (open < 0.0) discard;
  // Cells keep their shape, and get smaller toward the top.
  float rise = min(mix(-0.3, 1.5708, at.y), 1.45);
  float wall = smoothstep(0.82, 0.97, Honeycomb(vec2(at.x * 26.0, log(tan(0.7854 + rise * 0.5)) * 4.14)));
  wall *= 1.0 - smoothstep(0.75, 0.92, at.y);
  float rim = pow(Rim(), 2.5), gleam = pow(0.5 + 0.5 * sin(at.y * 7.0 - time * 3.5), 6.0);
  float seam = 1.0 - smoothstep(0.0, 0.09, min(open, abs(at.y - 0.09)));
  float light = rim * 0.8 + wall * (0.13 + 0.35 * gleam + 0.4 * rim) + seam * 0.4;
  Show(mix(_Color.rgb, vec3(0.9, 1.0, 1.0), min(light, 1.0) * 0.8), 0.07 + light);
}
#endif
