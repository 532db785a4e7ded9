// Where rain hits the water: a drop leaps up, and a ring opens and is gone.
#include "frame.glsl"
#include "waves.glsl"

VARYING vec2 corner;
VARYING float clear;
VARYING float age;

#ifdef VERTEX

uniform vec3 middle;  // of what the eye sees of the water near it

const float reach = 8.0;

void main() {
  float turns = position.y + time * 2.8, count = floor(turns);
  age = turns - count;
  vec2 off = fract(position.xz + count * vec2(0.618, 0.383) - middle.xz / reach) - 0.5, at = middle.xz + off * reach;
  // A triangle around the ring.
  corner = texturePlace * vec2(1.732, 3.0) - vec2(0.0, 1.0);
  vec2 source;
  vec3 place = SurfaceAt(at + corner * (0.006 + 0.024 * age), source) + vec3(0.0, 0.01, 0.0);
  clear = (1.0 - age) * (1.0 - smoothstep(0.35, 0.50, length(off)));
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

void main() {
  float away = length(corner), ring = smoothstep(0.55, 0.8, away) * (1.0 - smoothstep(0.8, 1.0, away));
  float drop = (1.0 - smoothstep(0.1, 0.3, age)) * (1.0 - smoothstep(0.4, 0.9, away));
  shown = vec4(mix(fogColour, vec3(0.95, 1.0, 1.0), 0.5), clear * max(0.32 * ring, drop));
}

#endif
