// A painted patch of water, to be repeated: slopes of ripples in red and green, a lace of bubbles in blue, soft patches
// in alpha.

uniform vec4 tint;    // of this sea's water
uniform vec2 origin;  // where the world's origin lies on the sea

#ifndef VERTEX

uniform sampler2D water;

// The white of so much foam, with how much of the place it covers: from a few threads to a sheet with holes. `lace`
// is from the patch of water. It stays white in a red evening; by night it is as blue as the sky, and water shows through.
vec4 FoamOf(float lace, float foam) {
  float covers = smoothstep(0.96 - foam, 1.28 - foam * 0.86, lace + 0.12) * smoothstep(0.0, 0.15, foam) * (1.0 - 0.4 * Night());
  vec3 light = skyLight * 0.75 + sunColour * 0.45;
  return vec4(mix(light, vec3(dot(light, vec3(0.3, 0.4, 0.3))), 0.6 - 0.6 * Night()) * (0.55 + 0.65 * lace), covers);
}

// Water full of air. It mirrors the sky as all water does, or it would be dark below clouds.
vec3 MilkyLight() { return 0.09 * skyLight + vec3(0.015, 0.42, 0.44) * (skyLight * 0.7 + sunColour * 0.3) * mix(min(tint.rgb, 1.0), tint.rgb, 0.4); }

#endif
