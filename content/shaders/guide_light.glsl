// A signal rocket, to be seen from afar by day, by night and through rain: it burns over its trail.
#include "frame.glsl"

uniform mat4 world;
uniform vec4 _Tint = vec4(0.0, 0.0, 0.0, 1.0);  // its alpha says how plain it is

VARYING vec2 at;
flat VARYING float surface;  // so high on the picture the sea begins

#ifdef VERTEX
void main() {
  at = texturePlace;
  gl_Position = viewProjection * world * vec4(position, 1.0);
  // Below the compass, or one would see a red trail and not what has left it; but never down in the water.
  const float compass = 0.82;
  vec4 light = viewProjection * world * vec4(0.0, 0.2, 0.0, 1.0), foot = viewProjection * world * vec4(0.0, 0.06, 0.0, 1.0);
  float high = light.y / light.w, reach = max(high - foot.y / foot.w, 0.0001), lowered = clamp(high - compass, 0.0, reach);
  gl_Position.y -= lowered * gl_Position.w;
  surface = 0.3 / 17.0 + 0.14 * lowered / reach;
}
#else
void main() {
  // In units, from where it burns.
  vec2 away = vec2(at.x * 10.0, (at.y - 0.2) * 17.0);
  float far = length(away), flicker = 0.9 + 0.1 * sin(time * 7.0 + 2.0 * sin(time * 3.1));
  float star = exp2(-far * far * 22.0), glow = 0.5 * exp2(-far * far * 3.5) * flicker;
  // The smoke on which it has climbed out of the water: the older, the wider and thinner, and the wind bends it.
  float below = max(-away.y, 0.0), bent = 0.05 * below * below + 0.05 * sin(below * 3.1 + time * 0.5) * min(below, 1.0);
  float wide = 0.07 + 0.07 * below, off = (away.x - bent) / wide;
  float puffs = 0.8 + 0.2 * sin(below * 7.0 + 2.0 * sin(below * 2.7) + off + time * 0.6);
  float trail = exp2(-off * off) * puffs * (0.95 - 0.14 * below) * step(away.y, 0.0);
  // Nothing else in the sky is red all day: in gold it would be a second sun. Its smoke is red near it.
  float light = min(star + glow, 1.0), cover = light + trail * (1.0 - light);
  vec3 smoke = Developed(skyLight * 0.6 + sunColour * 0.12) * mix(vec3(0.92, 0.86, 0.84), vec3(1.25, 0.55, 0.48), exp2(-0.9 * below));
  vec3 burns = mix(vec3(1.0, 0.20, 0.13), vec3(1.0, 0.84, 0.74), star);
  shown = vec4(mix(smoke, burns, light / max(cover, 0.001)), cover * smoothstep(0.0, 0.04, at.y - surface) * min(_Tint.a, 1.0));
}
#endif
