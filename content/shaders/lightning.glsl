// A flash over the sky, and the bolt that it comes from: it strikes the sea before whatever lies at the horizon.
#include "frame.glsl"

VARYING vec3 towards;

uniform float away;  // to where it strikes

#ifdef VERTEX

uniform vec2 reach, aside;  // as behind.glsl has them
uniform float depth;        // of that place

void main() {
  towards = vec3((position.xy - aside) * reach, 1.0) * mat3(view);
  gl_Position = vec4(position.xy, depth, 1.0);
}

#else

uniform float bearing, flash;

const float halfTurn = 3.14159265;

void main() {
  vec3 direction = normalize(towards);
  float off = atan(direction.x, direction.z) - bearing, height = direction.y / length(direction.xz);
  off -= 2.0 * halfTurn * round(off / (2.0 * halfTurn));
  // Where the sea begins to hide it: that is measured along the view, so farther off at the picture's sides.
  float foot = -eye.y / (away * length(towards.xz)), above = height - foot;
  float glow = 0.40 * exp(-off * off * 12.0) * smoothstep(0.0, 0.08, height);

  // Corners of a jagged line, one over the other, and a branch that leaves it and ends in the air.
  float way = 0.0, branch = (0.16 - height) * 0.55;
  for (float size = 0.05; size > 0.004; size *= 0.4) {
    float corner = height / size + bearing * 9.0, below = floor(corner);
    vec2 chance = fract(sin(vec2(below, below + 1.0) * 91.7 + bearing * 17.0) * 43758.5) - 0.5;
    way += size * mix(chance.x, chance.y, corner - below);
  }
  float line = abs(off - way), side = abs(off - way * 1.7 - branch) + step(0.16, height) + step(height, 0.05);
  float bright = 1.0 - smoothstep(0.0008, 0.0030, line) + 0.6 - 0.6 * smoothstep(0.0006, 0.0022, side) + 0.35 * exp(-line * 90.0);
  // The sea would cut it off: it ends in the spray that lights up where it strikes.
  bright *= (1.0 - smoothstep(0.30, 0.42, height)) * smoothstep(0.0, 0.022, above);
  float struck = exp(-line * 45.0 - above * above * 3000.0) * 0.8 * smoothstep(0.0, 0.016, above);
  shown = vec4(0.80, 0.87, 1.0, glow * flash + (bright + struck) * min(flash * 1.5, 1.0));
}

#endif
