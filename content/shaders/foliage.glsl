// What is drawn on plants, as a share of their light: veins on leaves and, on TREES, bark and the leaves within a crown. What the colour of a corner says is told in tools/shipwright/greenery.h.
#include "light.glsl"

VARYING vec3 leaf;  // how near to its tip, and to its middle rib, which a crown has not; and how plain all that is
#ifdef TREES
VARYING vec4 drawn;  // how bark faces, and whether it is any; or how much of the front of leaves one sees
VARYING vec2 spray;  // where on a sheet of leaves, from -1 to 1
VARYING float luck;  // which leaves are drawn there
uniform sampler2D _Ground;  // blue: leaves
#endif

#ifdef VERTEX
layout(location = 4) in vec2 cloth;   // how much the wind moves it, and whether it shines at night
layout(location = 5) in vec3 toFoot;  // the way to where the plant stands

// A leaf looks at whoever sees it, but a crown is light on top and dark below.
vec3 Facing(vec3 up, vec3 toEye) {
#ifdef TREES
  if (colour.b < 0.4) return up;
#endif
  return colour.a < 0.5 && dot(up, toEye) < 0.0 ? -up : up;
}

void DrawOn(float plain, vec3 up, vec3 toEye) {
  bool isBark = colour.a > 0.5;
#ifndef TREES
  // A low trunk has the scars of former leaves, one above the other.
  leaf = vec3(isBark ? vec2(toFoot.y * 14.0, 0.5) : colour.rb, plain);
#else
  // Bark runs down a trunk and out along its roots, where only their place tells which side of it they are.
  float away = length(toFoot.xz), isTrunk = smoothstep(0.03, 0.08, -toFoot.y);
  leaf = vec3(isBark ? vec2((toFoot.y + away) * 0.84, 0.0) : colour.rb, plain);
  luck = colour.g;
  spray = colour.a > 0.02 ? (colour.ba - 0.2) / 0.16 : vec2(0.0);
  drawn = isBark ? vec4(mix(-toFoot / max(away, 0.001), normal, isTrunk), 1.0) : vec4(abs(dot(up, normalize(toEye))), vec3(0.0));
#endif
}

#else

float Drawn() {
  float at = leaf.x * 7.0 + leaf.y * 2.4, vein = abs(fract(at) - 0.5) * 2.0, near = clamp(1.4 - 2.5 * fwidth(at), 0.0, 1.0);
  float light = 0.3 * smoothstep(0.90, 0.96, leaf.y) + step(0.4, leaf.y) * near * (0.16 * smoothstep(0.78, 0.98, vein) - 0.07 * vein);
#ifdef TREES
  // It is drawn out along a trunk, whose quarters are the same.
  bool isBark = drawn.w > 0.5;
  vec3 size = abs(drawn.xyz);
  vec2 place = isBark ? vec2(0.35 * size.x / (size.x + size.z), leaf.x) : spray * 0.24 + 7.0 * luck;
  float picture = texture(_Ground, place).b - 0.5;
#ifndef SOLID
  // A sheet that is seen from its edge would be a streak, and leaves of a far crown would be crumbs.
  float ragged = clamp(1.2 - 20.0 * fwidth(spray.x + spray.y), 0.4, 1.0);
  if (!isBark && length(spray) > (0.85 + 0.9 * ragged * picture) * smoothstep(0.08, 0.4, drawn.x)) discard;
#endif
  if (leaf.y < 0.4) light += isBark ? picture : 1.4 * picture;
#endif
  return 1.0 + leaf.z * light;
}

#endif
