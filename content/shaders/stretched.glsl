// Stretches a coarse picture over the screen, and keeps it crisp: each pixel is a curve through the sixteen around it.
#include "finished.glsl"

#ifndef VERTEX

// The sixteen in five looks: the card mixes neighbours by itself, and the corners weigh next to nothing.
void main() {
  vec2 size = vec2(textureSize(picture, 0)), place = at * size, middle = floor(place - 0.5) + 0.5;
  vec2 f = place - middle;
  vec2 before = f * (-0.5 + f * (1.0 - 0.5 * f)), behind = f * f * (-0.5 + 0.5 * f);
  vec2 second = f * (0.5 + f * (2.0 - 1.5 * f)), between = 1.0 - before - behind;
  vec2 low = (middle - 1.0) / size, high = (middle + 2.0) / size, inner = (middle + second / between) / size;

  vec4 sum = vec4(texture(picture, inner).rgb, 1.0) * between.x * between.y;
  sum += vec4(texture(picture, vec2(low.x, inner.y)).rgb, 1.0) * before.x * between.y;
  sum += vec4(texture(picture, vec2(high.x, inner.y)).rgb, 1.0) * behind.x * between.y;
  sum += vec4(texture(picture, vec2(inner.x, low.y)).rgb, 1.0) * between.x * before.y;
  sum += vec4(texture(picture, vec2(inner.x, high.y)).rgb, 1.0) * between.x * behind.y;
  shown = vec4(sum.rgb / sum.a, 1.0);
}
#endif
