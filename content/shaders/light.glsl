// Sun, sky and lamps on whatever is solid.

#ifdef VERTEX

// Light that comes from all around: the sky from above, the sea from below, and a shine along edges against the sky.
vec3 AmbientAt(vec3 place, vec3 facing) {
  vec3 light = mix(groundLight, skyLight, facing.y * 0.5 + 0.5);
  float edge = 1.0 - abs(dot(normalize(eye - place), facing));
  return light + skyLight * (edge * edge * edge * (0.35 + 0.25 * facing.y));
}

vec3 LampsAt(vec3 place, vec3 facing) {
  vec3 light = vec3(0.0);
  for (int i = 0; i < int(lightCount); ++i) {
    vec3 way = lights[i].place.xyz - place;
    float away = length(way) / lights[i].place.w;
    float strength = max(1.0 - away * away, 0.0);
    light += lights[i].colour.rgb * (strength * strength * (0.3 + 0.7 * max(dot(normalize(way), facing), 0.0)));
  }
  return light;
}

#endif
