// Smooths the edges of a finished picture along their direction.
#include "finished.glsl"

#ifndef VERTEX

// Green tells it well enough, and one channel is read faster than three.
float BrightnessAt(int right, int up) {
  return texelFetch(picture, ivec2(gl_FragCoord.xy) + ivec2(right, up), 0).g;
}

vec3 Smoothed(vec3 own) {
  float here = own.g;
  float leftDown = BrightnessAt(-1, -1), rightUp = BrightnessAt(1, 1);
  float leftUp = BrightnessAt(-1, 1), rightDown = BrightnessAt(1, -1);
  float darkest = min(here, min(min(leftDown, rightUp), min(leftUp, rightDown)));
  float brightest = max(here, max(max(leftDown, rightUp), max(leftUp, rightDown)));
  float edge = smoothstep(0.03, 0.10, (brightest - darkest) / (0.2 + brightest));

  vec2 along = vec2(leftDown + rightDown - leftUp - rightUp, leftDown + leftUp - rightDown - rightUp);
  float level = (leftDown + rightUp + leftUp + rightDown) * 0.03 + 0.008;
  along = clamp(along / (min(abs(along.x), abs(along.y)) + level), -3.0, 3.0) / vec2(textureSize(picture, 0));
  vec3 around = texture(picture, at - along * 0.5).rgb + texture(picture, at + along * 0.5).rgb;
  return mix(own, around * 0.36 + own * 0.28, edge);
}

void main() {
  vec3 own = texelFetch(picture, ivec2(gl_FragCoord.xy), 0).rgb;
  shown = vec4(Smoothed(own), 1.0);
}
#endif
