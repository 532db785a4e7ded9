// The finished picture goes to the screen. Edges that were drawn with one sample are smoothed along their direction.
#include "frame.glsl"

uniform sampler2D picture;
uniform bool smooths;

VARYING vec2 at;

#ifdef VERTEX
void main() {
  at = position.xy * 0.5 + 0.5;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#else

float Brightness(vec3 seen) { return dot(seen, vec3(0.30, 0.59, 0.11)); }
float BrightnessAt(vec2 place) { return Brightness(texture(picture, place).rgb); }

vec3 Smoothed(vec3 own) {
  vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
  float here = Brightness(own);
  float leftDown = BrightnessAt(at - pixel), rightUp = BrightnessAt(at + pixel);
  float leftUp = BrightnessAt(at + pixel * vec2(-1.0, 1.0)), rightDown = BrightnessAt(at + pixel * vec2(1.0, -1.0));
  float darkest = min(here, min(min(leftDown, rightUp), min(leftUp, rightDown)));
  float brightest = max(here, max(max(leftDown, rightUp), max(leftUp, rightDown)));
  if (brightest - darkest < max(0.04, brightest * 0.1)) return own;

  vec2 along = vec2(leftDown + rightDown - leftUp - rightUp, leftDown + leftUp - rightDown - rightUp);
  float level = max((leftDown + rightUp + leftUp + rightDown) * 0.03, 0.008);
  along = clamp(along / (min(abs(along.x), abs(along.y)) + level), -6.0, 6.0) * pixel;
  vec3 close = 0.5 * (texture(picture, at - along / 6.0).rgb + texture(picture, at + along / 6.0).rgb);
  vec3 wide = 0.5 * close + 0.25 * (texture(picture, at - along * 0.5).rgb + texture(picture, at + along * 0.5).rgb);
  float result = Brightness(wide);
  return result < darkest || result > brightest ? close : wide;
}

void main() {
  vec3 own = texture(picture, at).rgb;
  shown = vec4(smooths ? Smoothed(own) : own, 1.0);
}
#endif
