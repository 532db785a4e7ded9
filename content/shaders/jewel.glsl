// Polished gold and gems: their facets flash, and they have a light of their own.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform float _Glow = 0.3;

VARYING vec3 seen;

#ifdef VERTEX
void main() {
  // One that stands where the captain does gets out of his eyes.
  float size = smoothstep(0.15, 0.22, distance(eye, world[3].xyz));
  vec3 place = (world * vec4(position * size, 1.0)).xyz, facing = normalize(mat3(world) * normal);
  vec3 paint = Linear(colour.rgb), mirrored = reflect(normalize(place - eye), facing);
  float own = _Glow * (0.4 + 1.6 * max(dot(facing, normalize(eye - place) * 0.6 + vec3(0.0, 0.5, 0.0)), 0.0));
  vec3 light = AmbientAt(place, facing) + LampsAt(place, facing) + own + sunColour * max(dot(facing, toSun), 0.0);
  float flash = pow(0.5 + 0.5 * sin(dot(mirrored, vec3(5.0, 7.0, 3.0)) + time * 1.5), 14.0);
  seen = Fogged(Developed(paint * light + (paint + 0.25) * flash * 0.7), FogBefore(place));
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
void main() { shown = vec4(seen, 1.0); }
#endif
