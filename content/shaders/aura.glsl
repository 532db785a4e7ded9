// What the auras of artefacts share: water, mist and iron that a spell moves. Daylight falls on them, and the night leaves
// them a pale sheen. A FxTexTrans says how much is there.
#include "frame.glsl"

uniform mat4 world;
uniform sampler2D _Noise;
uniform vec4 _TintColor = vec4(0.7, 0.0, 0.0, 0.4);
uniform vec2 _MainTex_offset = vec2(0.0, -0.75);
uniform vec4 _Color = vec4(1.0, 1.0, 1.0, 1.0);

VARYING vec3 place;
VARYING vec3 facing;
VARYING vec3 paint;
VARYING vec3 at;  // on the picture, and how far its pattern is ahead of the others

// Both from 0 to 1: the first grows when it begins, the second falls when it ends.
float Unfolded() { return smoothstep(0.0, 0.2, -_MainTex_offset.y); }
float Strength() { return smoothstep(0.08, 0.3, _TintColor.a); }

#ifdef VERTEX
layout(location = 4) in vec2 cloth;

void Place(vec3 own) {
  place = (world * vec4(own, 1.0)).xyz;
  facing = normalize(mat3(world) * normal);
  paint = colour.rgb;
  at = vec3(texturePlace, cloth.x);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
// A colour as this hour shows it.
vec3 InThisLight(vec3 seen) { return Developed(Linear(seen) * max(skyLight * 0.75 + sunColour * 0.4, vec3(0.3, 0.36, 0.46))); }

// 1 where the eye only grazes it.
float Rim() { return 1.0 - abs(dot(normalize(eye - place), normalize(facing))); }

void Show(vec3 seen, float cover) { shown = vec4(seen, clamp(cover, 0.0, 1.0) * Strength() * (1.0 - FogAt(place))); }
#endif
