// Rays that rise around a ship. They have the colour of embers until the tint gets its green.
#include "aura.glsl"

#ifdef VERTEX
void main() { Place(position * vec3(1.0, Unfolded(), 1.0)); }
#else
void main() {
  float ray = floor(at.x * 36.0), luck = fract(sin(ray * 91.7) * 437.5);
  float across = 1.0 - abs(fract(at.x * 36.0) * 2.0 - 1.0);
  float along = fract(at.y * 0.9 - time * (0.6 + luck * 0.5) + luck * 7.0);
  float low = 1.0 - at.y;
  float light = across * across * along * along * (1.0 - smoothstep(0.9, 1.0, along)) * low * 1.1 + pow(low, 7.0) * 0.9;
  vec3 hue = mix(vec3(1.0, 0.75, 0.25), _Color.rgb, min(_TintColor.g * 5.0, 1.0));
  Show(mix(hue, vec3(1.0), light * light * 0.5), light + low * low * 0.12);
}
#endif
