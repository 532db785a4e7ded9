// Sun, sky and lamps on whatever is solid.

#ifdef VERTEX

// Light that comes from all around: the sky from above, the sea from below, and a shine along edges against the sky.
vec3 AmbientAt(vec3 place, vec3 facing) {
  vec3 light = mix(groundLight, skyLight, facing.y * 0.5 + 0.5);
  float edge = 1.0 - abs(dot(normalize(eye - place), facing));
  return light + skyLight * (edge * edge * edge * (0.35 + 0.25 * facing.y));
}

// How much of the sky's light comes between the grass to the foot of whatever stands so high above the ground.
float Sheltered(float high) { return 0.45 + 0.55 * smoothstep(-0.01, 0.05, high); }

vec3 LampsAt(vec3 place, vec3 facing) {
  vec3 light = vec3(0.0);
  for (int i = 0; i < int(lightCount); ++i) {
    vec3 way = lights[i].place.xyz - place;
    float square = dot(way, way), strength = max(1.0 - square * lights[i].place.w, 0.0);
    light += lights[i].colour.rgb * (strength * strength * (0.3 + 0.7 * max(dot(way, facing) * inversesqrt(square + 1e-9), 0.0)));
  }
  // However near a blast is, what it lights keeps its colours.
  return light / (1.0 + 0.6 * max(max(light.r, max(light.g, light.b)) - 1.0, 0.0));
}

// Between corners it changes evenly, so a pixel need not ask where it lies there.
#ifdef SHADOWED
vec3 OnShadowMap(vec3 place) { return (toShadow * vec4(place, 1.0)).xyz; }
#else
vec3 OnShadowMap(vec3 place) { return vec3(0.0); }
#endif

#endif

#ifndef VERTEX
// A place on whatever faces there, as a painter before it sees it: so no pattern is drawn out into stripes. Much is built
// askew by half a right angle, where it must not be left to chance which side counts.
vec2 SeenFromItsFront(vec3 place, vec3 facing) {
  vec3 size = abs(facing);
  return size.y > 0.7 ? place.xz : vec2(size.x > size.z * 1.03 ? place.z : place.x, place.y);
}
#endif

#if defined(FRAGMENT) && defined(SHADOWED)

uniform lowp sampler2DShadow shadowMap;

// How much of the sun reaches a place, by where that lies on the map of shadows.
float SunOnMap(vec3 at) {
  vec2 aside = abs(at.xy * 2.0 - 1.0);
  float known = shadowStrength * (1.0 - smoothstep(0.85, 1.0, max(aside.x, aside.y)));
#ifdef SOFTLY
  vec2 step = vec2(0.7, 0.28) / float(textureSize(shadowMap, 0).x);
  float open = (texture(shadowMap, at - vec3(step, 0.0)) + texture(shadowMap, at + vec3(step.y, -step.x, 0.0)) +
                texture(shadowMap, at + vec3(step, 0.0)) + texture(shadowMap, at - vec3(step.y, -step.x, 0.0))) * 0.25;
#else
  float open = texture(shadowMap, at);
#endif
  return 1.0 - known * (1.0 - open);
}
float SunAt(vec3 place) { return SunOnMap((toShadow * vec4(place, 1.0)).xyz); }

#else

float SunOnMap(vec3 at) { return 1.0; }
float SunAt(vec3 place) { return 1.0; }

#endif
