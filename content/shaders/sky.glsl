#include "frame.glsl"
#include "air.glsl"
#include "behind.glsl"

#ifndef VERTEX

uniform sampler2D heaps, ceiling;
uniform vec3 cloudLight, cloudShade;
uniform float cover, rain, drift, towers, front, rainbow;
uniform vec3 sunPlace, moonPlace;
uniform float moonShare, stars;

const float halfTurn = 3.14159265;

vec3 WithStars(vec3 seen, vec3 direction) {
  // One star at most in each cell of the sky, away from the cell's edge.
  vec2 cells = vec2(atan(direction.x, direction.z) * 26.0, direction.y * 30.0);
  vec2 cell = floor(cells);
  vec3 chance = fract(sin(vec3(dot(cell, vec2(12.99, 78.23)), dot(cell, vec2(39.35, 11.14)), dot(cell, vec2(73.16, 52.24)))) * 43758.5);
  float away = length((cells - cell - 0.2 - 0.6 * chance.xy) * vec2(sqrt(1.0 - direction.y * direction.y), 1.0));
  float size = 0.02 + 0.05 * chance.z * chance.z * chance.z;
  float twinkle = 0.8 + 0.2 * sin(time * (2.0 + chance.x * 3.0) + chance.y * 40.0);
  return seen + stars * twinkle * (1.0 - smoothstep(size * 0.4, size, away)) * smoothstep(0.0, 0.15, direction.y) * vec3(0.85, 0.92, 1.0);
}

vec3 WithSun(vec3 seen, vec3 direction) {
  float near = dot(direction, sunPlace);
  float hidden = smoothstep(0.55, 0.9, cover) * (1.0 - stars);
  vec3 light = fogGlow * 0.25 + 0.75;
  seen += light * (0.30 * exp2((near - 1.0) * 500.0) + 0.12 * exp2((near - 1.0) * 40.0)) * (1.0 - hidden) * (1.0 - stars);
  return mix(seen, vec3(1.0, 0.98, 0.90) * 1.02, smoothstep(0.99955, 0.99968, near) * (1.0 - hidden));
}

vec3 WithMoon(vec3 seen, vec3 direction) {
  float near = dot(direction, moonPlace);
  if (near < 0.9) return seen;
  vec3 across = normalize(cross(vec3(0.0, 1.0, 0.0), moonPlace)), off = direction - moonPlace;
  vec2 place = vec2(dot(off, across), off.y) / 0.034;
  float disc = 1.0 - smoothstep(0.94, 1.0, length(place));
  // The shadow's edge is half an ellipse.
  float edge = sqrt(max(1.0 - place.y * place.y, 0.0)) * (1.0 - 2.0 * moonShare);
  float lit = disc * smoothstep(-0.06, 0.06, place.x - edge);
  float spots = 0.90 + 0.10 * sin(place.x * 5.0 + 1.0) * sin(place.y * 4.0 + place.x * 2.0);
  seen += vec3(0.30, 0.38, 0.55) * exp2((near - 1.0) * 900.0) * moonShare * stars * 0.6;
  return mix(seen, vec3(0.97, 0.96, 0.88) * spots, lit * stars);
}

#ifdef NORTHERN
// A curtain of light that hangs from the sky in folds, so far above its hem.
vec3 Curtain(float up, float folds) {
  float rays = 0.55 + 0.35 * sin(folds);
  float bright = smoothstep(-0.015, 0.03, up) * exp2(-up * (9.0 - 5.0 * rays)) * rays;
  return mix(vec3(0.16, 0.85, 0.50), vec3(0.42, 0.28, 0.75), clamp(up * 3.5, 0.0, 1.0)) * bright;
}

vec3 WithNorthernLights(vec3 seen, vec3 direction) {
  float around = atan(direction.x, direction.z), slow = time * 0.05;
  vec4 sway = sin(around * vec4(3.0, 7.0, 5.0, 2.0) + slow * vec4(1.0, -1.7, 2.0, -0.6));
  vec2 drawn = smoothstep(-1.0, 0.3, vec2(sway.w, -sway.x));
  float folds = around * 26.0 + 3.0 * sway.z + slow * 5.0;
  vec3 light = Curtain(direction.y - 0.07 - 0.05 * sway.x - 0.03 * sway.y, folds) * drawn.x +
               Curtain(direction.y - 0.17 - 0.05 * sway.z + 0.03 * sway.y, folds * 1.7) * (0.6 * drawn.y);
  return seen + stars * 0.6 * light;
}
#endif

// Light on something that looks right and up by `looks`, seen in this direction.
float Lit(vec2 looks, vec3 direction) {
  vec3 away = normalize(vec3(direction.x, 0.0, direction.z));
  vec3 side = vec3(away.z, 0.0, -away.x);
  float front = sqrt(max(1.0 - dot(looks, looks), 0.0));
  return dot(side * looks.x + vec3(0.0, looks.y, 0.0) - away * front, toSun);
}

vec3 WithHeaps(vec3 seen, vec3 direction) {
  float height = direction.y / length(direction.xz);
  float row = height / towers;
  if (row < 0.0 || row > 0.78) return seen;
  vec4 cloud = texture(heaps, vec2((atan(direction.x, direction.z) + drift) / halfTurn, sqrt(row / 0.8)));
  float needed = mix(0.95, 0.12, cover);
  float solid = smoothstep(needed, needed + 0.12, cloud.a);
  float lit = Lit(cloud.rg * 2.0 - 1.0, direction);
  float near = max(dot(direction, toSun), 0.0);
  vec3 shown = mix(cloudShade, cloudLight, smoothstep(-0.25, 0.65, lit + 0.25 * near));
  // Against the sun, thin edges shine.
  shown += fogGlow * (1.0 - smoothstep(needed, needed + 0.4, cloud.a)) * near * near * near * near * 0.5 *
           smoothstep(0.4, 0.7, cloud.g) * (1.0 - rain);
  float hazy = exp2(-height * 14.0) * 0.75 + (1.0 - cloud.b) * 0.15;
  shown = mix(shown, HazeAt(direction), hazy * (1.0 - 0.6 * rain));
  // Under a closed sky they are part of it.
  solid *= 1.0 - 0.35 * smoothstep(0.55, 0.95, cover);
  return mix(seen, shown, solid * smoothstep(0.0, 0.015, height) * (1.0 - smoothstep(0.55, 0.78, row)));
}

// How much of a storm's clouds stands in this direction: below their upper edge as they come, and above their lower one
// as they go.
float FrontAt(float up, float ragged) {
  float share = fract(front), edge = mix(-0.30, 1.25, share * sqrt(share));
  return smoothstep(-0.10, 0.10, (up + 0.3 * ragged - edge) * (front < 1.0 ? -1.0 : 1.0));
}

vec3 WithCeiling(vec3 seen, vec3 direction) {
  if (direction.y <= 0.0) return seen;
  vec2 place = direction.xz / (direction.y + 0.06) * 0.16 + vec2(8.0 * drift / halfTurn, 0.0);
  vec4 cloud = texture(ceiling, place);
  float closed = max(smoothstep(0.55, 0.95, cover), FrontAt(direction.y, cloud.b - 0.5));
  float hangs = smoothstep(0.2, 1.0, cloud.b), side = dot(cloud.rg * 2.0 - 1.0, toSun.xz);
  vec3 shown = cloudShade * (1.25 - 0.5 * clamp(hangs * 1.2 - side * 0.5, 0.0, 1.0));
  shown = mix(HazeAt(direction), shown, 1.0 - exp2(-12.0 * direction.y));
  return mix(seen, shown, closed);
}

vec3 WithRainbow(vec3 seen, vec3 direction) {
  float ring = (0.760 + dot(direction, toSun)) / 0.026;
  vec3 colours = clamp(1.5 - abs(4.0 * ring - vec3(3.0, 2.0, 1.0)), 0.0, 1.0);
  return seen + colours * (0.22 * rainbow * smoothstep(0.0, 0.05, direction.y));
}

void main() {
  vec3 direction = normalize(towards);
  vec3 seen = SkyAt(direction);
#ifdef NIGHT
  seen = WithMoon(WithStars(seen, direction), direction);
#endif
#ifdef NORTHERN
  seen = WithNorthernLights(seen, direction);
#endif
  seen = WithSun(seen, direction);
#ifdef CLOSED
  seen = WithCeiling(seen, direction);
#endif
  seen = WithHeaps(seen, direction);
#ifdef CLOSED
  seen = WithRainbow(seen, direction);
#endif
  shown = vec4(seen, 1.0);
}

#endif
