// The sun between the crowns, seen in the damp air. A beam stands where its spot of light lies on the ground.
#include "frame.glsl"
#include "light.glsl"
#include "canopy.glsl"

uniform mat4 world;
uniform vec4 _Color = vec4(1.0, 0.95, 0.70, 0.30);
uniform vec2 _Near = vec2(0.2, 0.8);
uniform vec2 _Far = vec2(3.0, 4.0);

VARYING vec4 light;

#ifdef VERTEX
layout(location = 4) in vec2 cloth;   // how far it is to the side
layout(location = 5) in vec3 toFoot;  // the way to where it meets the ground

void main() {
  vec3 foot = (world * vec4(position + toFoot, 1.0)).xyz;
  float high = -toFoot.y, away = distance(foot.xz, eye.xz), wide = 0.065 * texturePlace.y;
  vec3 across = normalize(cross(toSun, eye - foot));
  vec3 place = foot + toSun * (high / max(toSun.y, 0.35)) + across * (cloth.x * wide * (1.0 + high));
  float seen = smoothstep(_Near.x, _Near.y, away) * (1.0 - smoothstep(_Far.x, _Far.y, away));
  float shines = SunThroughCrowns(foot, 1.0) * smoothstep(0.12, 0.3, toSun.y) * smoothstep(0.5, 1.0, dot(sunColour, vec3(0.33)));
  light = vec4(_Color.rgb, _Color.a * seen * shines * (1.0 - abs(cloth.x)) * smoothstep(0.34, 0.2, high) * (0.6 + 0.4 * sin(time * 0.4 + foot.x * 9.0)));
  if (light.a <= 0.0 && seen * shines <= 0.0) place = foot;
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() { shown = light; }
#endif
