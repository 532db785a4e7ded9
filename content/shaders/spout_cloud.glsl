// The cloud from which a waterspout hangs. It turns slowly, and thins out toward its rim.
#include "storm.glsl"

#ifdef VERTEX
void main() {
  float around = texturePlace.x * 6.2832 + time * 0.3;
  float sag = sin(around * 3.0 + position.y * 2.0) * 0.14 + sin(around * 7.0 - position.y * 5.0) * 0.09;
  Put(position + vec3(0.0, sag, 0.0));
}
#else
void main() {
  vec3 noise = texture(_Noise, vec2(at.x * 3.0 + at.y * 1.2 + time * 0.09, at.y * 1.5 - time * 0.03)).rgb;
  float rolls = noise.r * 0.55 + noise.g * 0.3 + noise.b * 0.15;
  float steep = 1.0 - abs(normalize(facing).y);
  vec3 paint = mix(vec3(0.12, 0.15, 0.21), vec3(0.44, 0.49, 0.58), smoothstep(0.3, 1.1, rolls + steep * 0.3 - at.y * 0.2));
  float cover = smoothstep(0.0, 0.24, at.y + (rolls - 0.66) * 0.6) * smoothstep(0.0, 0.08, at.y);
  shown = Lit(paint, cover * smoothstep(0.0, 0.6, _Presence));
}
#endif
