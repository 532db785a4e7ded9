// A screw that a spell puts above a ship's masts.
#include "aura.glsl"

#ifdef VERTEX
void main() {
  // It is solid, and so it shrinks where others fade. From afar it is larger than life.
  float size = smoothstep(0.0, 0.6, Unfolded()) * Strength() * clamp(distance(eye, world[3].xyz) / 5.0, 1.0, 1.7);
  Place(position * size);
  // Nearer to the eye, and as large as before: no mast cuts it.
  gl_Position = viewProjection * vec4(mix(place, eye, 0.2), 1.0);
  facing = normalize(mat3(world) * normal);
}
#else
void main() {
  float light = 0.85 + 0.35 * dot(normalize(facing), normalize(eye - place + vec3(0.0, distance(eye, place), 0.0)));
  shown = vec4(Fogged(mix(paint * light, _Color.rgb, pow(Rim(), 3.0) * 0.6), place), 1.0);
}
#endif
