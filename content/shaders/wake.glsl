// Foam and dark water around a hull, and the trail behind it, which thins out to lace.
#include "ribbon.glsl"

#ifndef VERTEX

float Bell(float away) {
  float near = max(1.0 - away * away * 0.29, 0.0);
  return near * near * near;
}

void main() {
  const float noArm = 99.0;
  float off = abs(line.x), beside = max(off - line.z, 0.0);
  vec2 at = source + origin;
  vec4 broad = texture(water, at * 0.8);
  float patches = broad.a;
  // The bow's waves break near her, and run on as threads, which the swell bends.
  float bent = 0.03 * line.y * (sin(dot(at, vec2(5.1, 3.7))) + sin(dot(at, vec2(-4.3, 8.9)))) * smoothstep(0.1, 0.3, line.y);
  float waves = Bell((off - line.y - bent) / (0.02 + 0.035 * line.y)) * line.w * parted * (0.32 + 0.35 * patches) * exp2(-3.6 * line.y);
  // Churned water is whitest at the planks and in the middle of the trail.
  float near = max(1.0 - beside * 7.0, 0.0), trail = smoothstep(0.0, 0.5, beyond);
  float churned = near * near * line.w * mix(0.78, 0.46 - 0.22 * off / max(line.z, 0.01) + 0.18 * patches, trail);
  // Where she lies still, the sea laps against her; against rocks more than against planks.
  float still = line.y > noArm ? 1.0 : 0.75;
  float wash = (0.019 + 0.011 * sin(time * 1.1 + broad.a * 14.0)) * (still + 1.5 * line.w);
  // Far off that is less than a pixel, and a paler line.
  float away = length(vec2(beside, max(beyond, 0.0))), pixel = fwidth(away);
  vec4 fine = texture(water, at.yx * 3.1);
  float lace = broad.b * 0.5 + fine.b * 0.5;
  float laps = still * (0.25 + 0.5 * patches) * (1.0 - smoothstep(0.2 * wash, wash + pixel, away * (1.6 - 1.2 * lace))) * min(2.0 * wash / max(pixel, 1e-5), 1.0);
  // A stern is narrower at the water than this outline, and shows what lies within.
  if (line.y < noArm) laps *= 1.0 - smoothstep(0.0, 0.03, line.z - off);
  // What she heaps up breaks, and hangs on her planks in shreds.
  float heaped = smoothstep(0.004, 0.04, raised);
  float foam = max(max(waves, churned), max(laps, 0.6 * heaped));

  vec4 white = FoamOf(lace, min(foam, 0.9));
  // It is heaped up, and has a side that lies in the shade.
  float lies = clamp(0.8 + dot(broad.rg + fine.gr - 1.0, toSun.xz) * 0.7 + (lace - 0.5) * 0.7, 0.2, 1.1);
  white.rgb *= mix(vec3(0.45, 0.68, 0.78), vec3(1.0), lies);
  float milky = smoothstep(0.0, 0.45, foam) * 0.65;

  float shreds = smoothstep(0.0, 0.2, lace - 0.6 * exp2(-50.0 * beside));
  float covers = mix(white.a, shreds, heaped);
  white.a = min(white.a, covers);
  vec3 seen = Fogged(Developed(mix(MilkyLight(), white.rgb, white.a / max(covers, 0.001))), fog);
  // Around its foam the water shines, and still mirrors the sky: under clouds it would be a dark rim.
  vec3 shines = Developed(MilkyLight()) * (0.45 * milky * (1.0 - covers) * (1.0 - fog.a));
  // Her shade falls away from the sun; that of what stands in the water would break at each triangle, and lies around it.
  vec2 right = dFdx(place.xz), up = dFdy(place.xz);
  vec2 aside = vec2(dFdx(line.x) * up.y - dFdy(line.x) * right.y, dFdy(line.x) * right.x - dFdx(line.x) * up.x);
  float toward = dot(aside, toSun.xz) / (length(aside) + 1e-9) * sign(right.x * up.y - right.y * up.x) * step(line.y, noArm);
  // Ripples break it. By night it is all that holds a ship that lies still in the water.
  float broken = length(vec2(max(abs(line.x + 0.1 * toward) - line.z, 0.0), beyond)) * clamp(1.0 + 1.5 * (broad.r - 0.5), 0.6, 1.5);
  float shade = max(1.0 - broken / 0.24, 0.0);
  shown = vec4(seen * covers + shines, covers + (1.0 - covers) * shade * shade * shade * (0.55 + 0.2 * Night()) * (1.0 - fog.a));
  shown *= left;
  // One may look through what stands in the water: there is none below it.
  if (line.y > noArm) shown *= 1.0 - smoothstep(0.03, 0.09, line.z - off);
}

#endif
