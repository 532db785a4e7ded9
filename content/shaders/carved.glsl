// Wooden toys: painted, with the grain showing through, and lacquered. What bends is lit at each pixel, or one would see
// how few corners it has.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform float opacity;
// Shows where the alpha of a corner is low.
uniform vec4 _PaintColor = vec4(0.45, 0.16, 0.12, 1.0);
// What is left of each color on the undead.
uniform vec4 _Pallor = vec4(1.0);

VARYING vec3 paint;
VARYING vec3 around;
VARYING vec3 facing;
VARYING vec3 place;
VARYING vec4 fog;
VARYING vec2 grain;  // in thousandths: around the wood, and along it

#ifdef VERTEX
layout(location = 4) in vec2 cloth;  // x: how brightly it shines

void main() {
  place = (world * vec4(position, 1.0)).xyz;
  facing = normalize(mat3(world) * normal);
  paint = Linear(mix(_PaintColor.rgb, colour.rgb, colour.a) * _Pallor.rgb);
  // Never quite dark, so that friend and foe are told apart by night.
  around = AmbientAt(place, facing) + LampsAt(place, facing) + 0.05 + cloth.x * 1.2;
  grain = texturePlace;
  fog = FogBefore(place);
  gl_Position = viewProjection * vec4(place, 1.0);
#ifdef ON_FOOT
  // Rings on the ground are drawn nearer than they lie, and still no foot disappears below one.
  const float aboveRings = 0.01;
  vec4 nearer = viewProjection * vec4(mix(place, eye, min(aboveRings / distance(place, eye), 0.1)), 1.0);
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
#endif
}
#else
void main() {
  vec3 outward = normalize(facing), toEye = normalize(eye - place);
  // Long waves in the wood, and fine lines between them.
  float wave = grain.x * 2.1 + 1.3 * sin(grain.y * 0.23 + 0.7 * sin(grain.x * 0.9));
  float lines = sin(wave) * 0.6 + sin(wave * 3.7 + grain.y * 0.11) * 0.4;
  vec2 pixel = fwidth(grain);
  float seen = clamp(1.3 - 2.5 * pixel.x, 0.0, 1.0);
  // Cloth lies far out in the log: it has threads that cross. Where they are only a few pixels wide they would be a net.
  if (grain.x > 500.0) {
    lines = sin(grain.x * 13.0) * sin(grain.y * 13.0);
    seen = clamp(2.0 - 24.0 * max(pixel.x, pixel.y), 0.0, 1.0);
  }
  // Color is worn thin here, and lies thick there.
  float worn = sin(grain.x * 0.55 + 1.7 * sin(grain.y * 0.31)) * sin(grain.y * 0.47 + 1.3 * sin(grain.x * 0.37));
  vec3 sun = sunColour * SunAt(place);
  // Dark things are felt, hair and leather, and would turn grey in it.
  float lacquer = pow(max(dot(outward, normalize(toSun + toEye)), 0.0), 28.0) * 0.12 *
                  min(0.15 + 2.0 * dot(paint, vec3(1.0)), 1.0);
  vec3 light = paint * (1.0 + 0.06 * lines * seen + 0.1 * worn) * (around + sun * max(dot(outward, toSun), 0.0)) + sun * lacquer;
  // Whoever is seen through keeps an outline, in the colour of his side.
  float outline = smoothstep(0.45, 0.8, 1.0 - abs(dot(outward, toEye))) * min(2.0 - 2.0 * opacity, 1.0);
  shown = vec4(mix(Fogged(Developed(light), fog), 1.3 * _PaintColor.rgb, outline), 1.0);
}
#endif
