#include "frame.glsl"
#include "air.glsl"
#include "behind.glsl"

#ifndef VERTEX

uniform sampler2D heaps, ceiling;
uniform vec3 cloudLight, cloudShade, ceilingShade;
uniform float cover, rain, drift, towers, breadth, front, rainbow, mist, shreds;
uniform vec3 sunPlace, moonPlace, bowPlace;  // the last one is the middle of the rainbow
uniform float moonShare, stars;

const float halfTurn = 3.14159265;

// What much of the sky needs in each direction, worked out once.
float around;  // its bearing
float clear = 1.0;  // how much of a star is seen: the thinnest cloud hides it
vec3 haze;

// A sine of so many turns, as rough as a sky may have it.
vec4 Swing(vec4 turns) {
  vec4 part = turns - round(turns);
  return part * (8.0 - 16.0 * abs(part));
}
float Swing(float turns) { return Swing(vec4(turns)).x; }

// What a rainbow adds: its colours run into each other, and its feet fade before they reach the sea.
vec3 Rainbow(vec3 direction) {
  vec3 off = (dot(direction, bowPlace) - 0.743) / 0.0075 - vec3(-1.0, 0.0, 1.0);
  return 0.16 * rainbow * smoothstep(0.0, 0.08, direction.y) * exp2(-off * off);
}

vec3 WithStars(vec3 seen, vec3 direction) {
  // One star at most in each cell of the sky, away from the cell's edge.
  vec2 cells = vec2(around * 82.0 / halfTurn, direction.y * 30.0), cell = floor(cells);
  vec3 chance = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
  chance += dot(chance, chance.yzx + 33.33);
  chance = fract((chance.xxy + chance.yzz) * chance.zyx);
  float away = length((cells - cell - 0.2 - 0.6 * chance.xy) * vec2(sqrt(1.0 - direction.y * direction.y), 1.0));
  float size = 0.02 + 0.05 * chance.z * chance.z * chance.z;
  float twinkle = 0.8 + 0.2 * Swing(time * (0.3 + chance.x * 0.5) + chance.y * 6.0);
  return seen + clear * stars * twinkle * (1.0 - smoothstep(size * 0.4, size, away)) * smoothstep(0.0, 0.15, direction.y) * vec3(0.85, 0.92, 1.0);
}

vec3 WithSun(vec3 seen, vec3 direction) {
  float near = dot(direction, sunPlace);
  float hidden = smoothstep(0.55, 0.9, cover) * (1.0 - stars);
  vec3 light = fogGlow * 0.25 + 0.75;
  seen += light * (0.30 * exp2((near - 1.0) * 500.0) + 0.12 * exp2((near - 1.0) * 40.0)) * (1.0 - hidden) * (1.0 - stars);
  // Low over the sea it has the colour of its glow, and sinks into the haze.
  vec3 disc = mix(vec3(1.0, 0.98, 0.90) * 1.02, fogGlow * 0.30 + vec3(0.75, 0.70, 0.55), 1.0 - smoothstep(0.02, 0.20, sunPlace.y));
  return mix(seen, disc, smoothstep(0.99955, 0.99968, near) * smoothstep(-0.005, 0.025, direction.y) * (1.0 - hidden));
}

vec3 WithMoon(vec3 seen, vec3 direction) {
  float near = dot(direction, moonPlace);
  if (near < 0.9) return seen;
  vec3 across = normalize(cross(vec3(0.0, 1.0, 0.0), moonPlace)), off = direction - moonPlace;
  vec2 place = vec2(dot(off, across), off.y) / 0.034;
  float disc = 1.0 - smoothstep(0.94, 1.0, length(place));
  clear *= 1.0 - disc;
  // The shadow's edge is half an ellipse.
  float edge = sqrt(max(1.0 - place.y * place.y, 0.0)) * (1.0 - 2.0 * abs(moonShare));
  float lit = disc * smoothstep(-0.06, 0.06, place.x * sign(moonShare) - edge);
  float spots = 0.90 + 0.10 * sin(place.x * 5.0 + 1.0) * sin(place.y * 4.0 + place.x * 2.0);
  seen += vec3(0.30, 0.38, 0.55) * exp2((near - 1.0) * 900.0) * abs(moonShare) * stars * 0.6;
  return mix(seen, vec3(0.97, 0.96, 0.88) * spots, lit * stars);
}

#ifdef NORTHERN
// A curtain of light that hangs from the sky in folds, so far above its hem.
vec3 Curtain(float up, float folds) {
  float rays = 0.55 + 0.35 * Swing(folds);
  // Each fold has a hem of its own, or all would end in one line.
  float bright = smoothstep(-0.01 - 0.06 * rays, 0.07 - 0.03 * rays, up) * exp2(-up * (9.0 - 5.0 * rays)) * rays;
  return mix(vec3(0.16, 0.85, 0.50), vec3(0.42, 0.28, 0.75), clamp(up * 3.5, 0.0, 1.0)) * bright;
}

vec3 WithNorthernLights(vec3 seen, vec3 direction) {
  float turns = around / (2.0 * halfTurn), slow = time * 0.008;
  vec4 sway = Swing(turns * vec4(3.0, 7.0, 5.0, 2.0) + slow * vec4(1.0, -1.7, 2.0, -0.6));
  vec2 drawn = smoothstep(-1.0, -0.1, vec2(sway.w, -sway.x));
  float folds = turns * 26.0 + 0.5 * sway.z + slow * 5.0;
  vec3 light = Curtain(direction.y - 0.07 - 0.05 * sway.x - 0.03 * sway.y, folds) * drawn.x +
               Curtain(direction.y - 0.17 - 0.05 * sway.z + 0.03 * sway.y, folds * 2.0) * (0.6 * drawn.y);
  // None comes down to the sea.
  return seen + stars * 0.6 * smoothstep(0.01, 0.13, direction.y) * light;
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
  vec4 cloud = texture(heaps, vec2((around + drift) / (halfTurn * breadth), sqrt(row / 0.8)));
  float needed = mix(0.95, 0.12, cover);
  // Bases dissolve, tops are clear.
  float solid = smoothstep(needed, needed + mix(0.75, 0.12, smoothstep(0.30, 0.55, cloud.g)), cloud.a);
  float lit = Lit(cloud.rg * 2.0 - 1.0, direction);
  float near = max(dot(direction, toSun), 0.0);
  vec3 shown = mix(cloudShade, cloudLight, smoothstep(-0.25, 0.65, lit + 0.6 * near));
  // Against the sun, thin edges shine; those of far clouds drown in the haze.
  shown += fogGlow * (1.0 - smoothstep(needed, needed + 0.4, cloud.a)) * near * near * near * near * 0.5 *
           smoothstep(0.4, 0.7, cloud.g) * cloud.b * (1.0 - rain);
  float hazy = exp2(-height * 14.0) * 0.75 + (1.0 - cloud.b) * 0.15;
  shown = mix(shown, haze, hazy * (1.0 - 0.6 * rain));
  // Under a closed sky they are part of it.
  solid *= 1.0 - 0.35 * smoothstep(0.55, 0.95, cover);
  solid *= smoothstep(0.0, 0.015, height) * (1.0 - smoothstep(0.55, 0.78, row));
  clear *= 1.0 - smoothstep(0.0, 0.3, solid);
  return mix(seen, shown, solid);
}

#ifdef CLOSED
// A ceiling of clouds breaks where it hangs least, and a storm's begins to tear above the horizon.
float ClosedAt(float up, float hangs) {
  hangs = clamp(hangs * 2.5 - 1.5, 0.0, 1.0);
  float closing = smoothstep(0.55, 0.95, cover), open = 1.0 - 1.5 * closing;
  float closed = smoothstep(open, open + 0.4, hangs);
  if (front <= 0.0) return closed;
  if (front < 1.0) return max(closed, smoothstep(0.85, 1.0, front));
  float share = front - 1.0, edge = mix(-0.25, 1.25, share * sqrt(share));
  return max(closed, smoothstep(-0.05, 0.06, up + 0.35 * (hangs - 0.5) - edge));
}

vec3 WithCeiling(vec3 seen, vec3 direction) {
  if (direction.y <= 0.0) return seen;
  vec2 place = direction.xz / (direction.y + 0.06) * 0.16 + vec2(8.0 * drift / halfTurn, 0.0);
  vec4 cloud = texture(ceiling, place);
  float closed = ClosedAt(direction.y, cloud.b);
  float hangs = smoothstep(0.2, 1.0, cloud.b), side = dot(cloud.rg * 2.0 - 1.0, toSun.xz);
  clear *= 1.0 - smoothstep(0.0, 0.3, closed);
  vec3 shown = ceilingShade * (1.25 - 0.5 * clamp(hangs * 1.2 - side * 0.5, 0.0, 1.0));
  // Light from behind shines through its torn edges.
  shown += fogGlow * (1.0 - closed) * 0.4;
  shown = mix(haze, shown, 1.0 - exp2(-12.0 * direction.y));
  return mix(seen, shown, closed);
}

#endif

#ifdef CHANGING
// A storm that is still far off: a dark shelf of clouds all along the horizon, and its rain below.
vec3 WithWall(vec3 seen, float up, vec4 cloud) {
  float edge = max(0.16 * front + 0.04 * (cloud.b - 0.5), 0.0001), depth = 1.0 - up / edge;
  vec3 shelf = ceilingShade * (0.8 + 0.5 * cloud.g) + cloudLight * (0.35 * (1.0 - smoothstep(0.0, 0.22, depth)) * cloud.g);
  float turns = around / (2.0 * halfTurn);
  float shafts = Swing(turns * 12.0 + up * 2.0) * Swing(turns * 33.0 + up * 5.0 + 0.2);
  shelf = mix(shelf, haze * (0.96 + 0.10 * shafts), smoothstep(0.40, 1.0, depth));
  return mix(seen, shelf, smoothstep(0.0, 0.05, depth) * (1.0 - smoothstep(0.85, 1.0, front)));
}

// Shreds of a torn ceiling before the white clouds, dark with bright edges.
vec3 WithShreds(vec3 seen, float up, vec4 cloud) {
  vec3 shown = mix(cloudLight, ceilingShade * (0.75 + 0.4 * cloud.g), smoothstep(0.80, 0.95, cloud.b));
  float solid = shreds * smoothstep(0.02, 0.05, up) * smoothstep(0.78, 0.86, cloud.b);
  return mix(seen, mix(haze, shown, 1.0 - exp2(-20.0 * up)), solid);
}

// Before a storm, or after it.
vec3 WithItsEdge(vec3 seen, float up) {
  bool isComing = front > 0.0 && front < 1.0;
  // Five pictures side by side close the ring of the horizon, and so do eight when the drift begins anew.
  float along = (around + 1.6 * drift) * 5.0 / (2.0 * halfTurn);
  vec4 cloud = texture(ceiling, vec2(along, up * (isComing ? 2.6 : 4.5)));
  return isComing ? WithWall(seen, up, cloud) : WithShreds(seen, up, cloud);
}
#endif

void main() {
  vec3 direction = normalize(towards);
  around = atan(direction.x, direction.z);
  haze = HazeAt(direction);
  vec3 air = SkyAt(direction), seen = air;
#ifdef NIGHT
  seen = WithMoon(seen, direction);
#endif
#ifdef NORTHERN
  seen = WithNorthernLights(seen, direction);
#endif
  seen = WithSun(seen, direction);
#ifdef CLOSED
  seen = WithCeiling(seen, direction);
#endif
  seen = WithHeaps(seen, direction);
#ifdef NIGHT
  seen = WithStars(seen, direction);
#endif
  float up = max(direction.y, 0.0);
#ifdef CHANGING
  seen = WithItsEdge(seen, up) + Rainbow(direction);
#endif
  shown = vec4(mix(seen, air, mist * exp2(-1.5 * up)), 1.0);
}

#endif
