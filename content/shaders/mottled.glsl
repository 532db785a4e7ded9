// The wet hide of what lives in the deep: blotches, warts, and spots through which waves of light run.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
// The hide shows where the alpha of a corner is low.
uniform vec4 _PaintColor = vec4(0.62, 0.14, 0.18, 1.0);
uniform vec4 _BlotchColor = vec4(0.25, 0.06, 0.18, 1.0);
uniform vec4 _SpotColor = vec4(0.3, 1.0, 0.85, 1.0);
uniform float _Glow = 0.0;  // of the spots by day

VARYING vec4 paint;
VARYING vec3 around;
VARYING vec3 place;
VARYING vec3 facing;
VARYING vec4 fog;
VARYING vec3 skin;  // the place in its pattern, and how brightly it shines by itself

#ifdef VERTEX
layout(location = 4) in vec2 cloth;

void main() {
  place = (world * vec4(position, 1.0)).xyz;
  facing = normalize(mat3(world) * normal);
  paint = colour;
  around = AmbientAt(place, facing) + LampsAt(place, facing);
  skin = vec3(texturePlace, cloth.x);
  fog = FogBefore(place);
  // By night one sees from afar what has risen there.
  fog.a *= 1.0 - 0.6 * Night();
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
vec3 ChanceAt(vec2 cell) {
  vec3 mixed = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
  mixed += dot(mixed, mixed.yxz + 33.33);
  return fract((mixed.xxy + mixed.yzz) * mixed.zyx);
}

// From -1 to 1.
float Blotches(vec2 at) {
  at += 0.45 * sin(at.yx * 2.3 + 1.0) + 0.17 * sin(at.yx * 6.1);
  return sin(at.x * 2.1) * sin(at.y * 2.7 + at.x * 0.6 + 0.8);
}

void main() {
  vec3 outwards = normalize(facing), toEye = normalize(eye - place);
  float night = Night(), far = night * smoothstep(5.0, 16.0, distance(eye, place));
  float hide = 1.0 - smoothstep(0.25, 0.75, paint.a);

  // One wart in each cell; a few of them are lamps. From afar they would be specks, and so would the threads of the froth below.
  vec2 cells = skin.xy * 2.0, pixel = fwidth(skin.xy) * 3.0;
  float seen = clamp(1.5 - 2.0 * max(pixel.x, pixel.y), 0.0, 1.0);
  vec3 chance = ChanceAt(floor(cells));
  float fromWart = length(fract(cells) - 0.3 - 0.4 * chance.xy) / (0.1 + 0.18 * chance.z);
  float wart = seen * hide * (1.0 - smoothstep(0.7, 1.1, fromWart));
  float hollow = seen * hide * smoothstep(0.8, 1.1, fromWart) * (1.0 - smoothstep(1.1, 1.7, fromWart));
  float lamp = wart * step(0.72, chance.x) * (0.6 + 0.4 * sin(skin.x * 0.9 - time * 2.094));

  float blotch = Blotches(skin.xy);
  vec3 mottled = mix(_PaintColor.rgb * (1.0 - 0.18 * blotch), _BlotchColor.rgb, smoothstep(-0.1, 0.35, blotch));
  vec3 own = Linear(mix(paint.rgb, mottled, hide) * (1.0 - 0.25 * hollow) + _PaintColor.rgb * (wart * 0.22) + wart * 0.04);
  // Darker and greener towards the water.
  own *= mix(vec3(0.35, 0.6, 0.65), vec3(1.0), smoothstep(-0.05, 0.35, place.y));

  vec3 sun = sunColour * SunAt(place + outwards * 0.03);
  float edge = 1.0 - max(dot(outwards, toEye), 0.0);
  float gleam = smoothstep(0.965, 0.99, dot(outwards, normalize(toEye + toSun)) + 0.012 * blotch - 0.02 * wart);
  vec3 light = own * (around * (1.25 + 0.8 * night) + sun * max(dot(outwards, toSun) * 0.85 + 0.15, 0.0));
  light += sun * (gleam * 0.22) + skyLight * (edge * edge * edge * (0.22 + 0.5 * night) + far * (0.25 + 1.6 * edge * edge));
  light += Linear(_SpotColor.rgb) * (lamp * max(_Glow, night) * 1.6);
  // Where it breaks through the water it wears a thin sleeve of froth, and is not cut off by the sea.
  vec2 threads = skin.xy * 3.0 + vec2(0.0, time * 1.3);
  float froth = smoothstep(0.0, 0.09, 0.03 - place.y + 0.05 * seen * Blotches(threads));
  light = mix(light, (skyLight * 0.75 + sunColour * 0.45) * 0.9, (0.35 + 0.35 * seen) * froth);
  shown = vec4(Fogged(Developed(mix(light, Linear(paint.rgb) * 2.4, skin.z)), fog), 1.0);
}
#endif
