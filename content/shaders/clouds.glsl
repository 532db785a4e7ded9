// The heaped clouds around the horizon, in the sky and in its mirror.

#ifndef VERTEX

uniform sampler2D heaps;
uniform vec3 cloudLight, cloudShade;
uniform float cover, rain, drift;

const float halfTurn = 3.14159265;

// Light on something that looks right and up by `looks`, seen in this direction.
float Lit(vec2 looks, vec3 direction) {
  vec3 away = normalize(vec3(direction.x, 0.0, direction.z));
  vec3 side = vec3(away.z, 0.0, -away.x);
  float front = sqrt(max(1.0 - dot(looks, looks), 0.0));
  return dot(side * looks.x + vec3(0.0, looks.y, 0.0) - away * front, toSun);
}

vec3 WithHeaps(vec3 seen, vec3 direction) {
  float height = direction.y / length(direction.xz);
  if (height < 0.0 || height > 0.78) return seen;
  vec4 cloud = texture(heaps, vec2((atan(direction.x, direction.z) + drift) / halfTurn, sqrt(height / 0.8)));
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
  return mix(seen, shown, solid * smoothstep(0.0, 0.015, height));
}

#endif
