// What hovers between the trees: dust in the sun by day, and fireflies at night.
#include "frame.glsl"
#include "light.glsl"
#include "canopy.glsl"

uniform mat4 world;
uniform vec4 _Color = vec4(0.75, 1.0, 0.35, 1.0);
uniform vec4 _Dust = vec4(1.0, 0.97, 0.80, 0.7);

VARYING vec4 light;
VARYING vec2 corner;

#ifdef VERTEX
layout(location = 4) in vec2 cloth;   // which of its corners
layout(location = 5) in vec3 toFoot;  // the way to the ground below it

void main() {
  vec3 foot = (world * vec4(position + toFoot, 1.0)).xyz;
  float luck = fract(texturePlace.y * 57.0 + foot.x * 13.0), slow = time * (0.3 + 0.4 * luck) + luck * 40.0;
  vec3 middle = foot + vec3(0.06 * sin(slow), -toFoot.y * (1.0 + 0.35 * sin(slow * 1.7)), 0.06 * cos(slow * 0.8));
  float night = 1.0 - smoothstep(0.14, 0.3, skyLight.g), away = distance(middle, eye);
  float blinks = smoothstep(0.2, 0.9, sin(time * (1.0 + luck) + luck * 90.0));
  float shines = SunThroughCrowns(middle, 1.0) * smoothstep(0.5, 1.0, dot(sunColour, vec3(0.33)));
  light = night > 0.5 ? vec4(_Color.rgb, _Color.a * blinks) : vec4(_Dust.rgb, _Dust.a * shines * smoothstep(1.2, 0.6, away));
  light.a *= smoothstep(0.12, 0.25, away) * (1.0 - smoothstep(2.2, 3.0, away));
  float size = light.a > 0.01 ? (night > 0.5 ? 0.007 : 0.0011) : 0.0;
  corner = cloth;
  vec3 right = vec3(view[0][0], view[1][0], view[2][0]), up = vec3(view[0][1], view[1][1], view[2][1]);
  gl_Position = viewProjection * vec4(middle + (right * cloth.x + up * cloth.y) * size, 1.0);
}
#else
void main() {
  float off = dot(corner, corner);
  shown = vec4(light.rgb, light.a * (0.35 * max(1.0 - off, 0.0) + smoothstep(0.16, 0.04, off)));
}
#endif
