// What grows on an island, seen by somebody who walks through it. A plant grows out of the ground where its layer begins, and a tree
// within another form of it. What makes room goes in the same way.
#include "frame.glsl"
#include "light.glsl"
#include "canopy.glsl"
#include "foliage.glsl"
#include "making_room.glsl"

VARYING vec3 sunlit;
#ifdef TREES
// No shadow is thrown up there, but for those of other crowns.
const bool isTree = true;
#else
const bool isTree = false;
// Leaves are small: how one looks is worked out at its corners, and its pixels only ask for the shadow.
VARYING vec3 shaded;
VARYING vec3 underSun;
#endif

uniform mat4 world;
uniform vec4 _Foot = vec4(0.07, 0.23, 0.13, 1.0);  // of a leaf
uniform vec4 _Tip = vec4(0.42, 0.70, 0.20, 1.0);
uniform vec4 _Other = vec4(0.70, 0.80, 0.28, 1.0);  // the tips of some
uniform vec2 _Near = vec2(-2.0, -1.0);  // so far from the eye it begins, and is full-grown
uniform vec2 _Far = vec2(1.0, 1.3);     // and so far it goes on, and is gone
uniform float _Reach = 0.1;             // of the widest plant, from its middle

#ifdef VERTEX
void main() {
  vec3 foot = (world * vec4(position + toFoot, 1.0)).xyz;
  float away = distance(foot.xz, eye.xz);
  bool isLeaf = colour.a < 0.5;
  // The grass at the foot of a tree goes with its trunk.
  bool isCrown = isLeaf && toFoot.y < -0.1;
  float grown = smoothstep(_Near.x, _Near.y, away) * (1.0 - smoothstep(_Far.x, _Far.y, away)) *
                (1.0 - InTheWay(foot, texturePlace.y, _Reach, isTree, isCrown));
  // No crown climbs up its trunk: a tree only gets thinner, until it is gone. What is wider than one is a grove, and rises.
  vec3 size = vec3(grown, isTree && _Reach < 0.6 ? step(0.06, grown) : grown, grown);
  vec3 place = (world * vec4(position + toFoot * (1.0 - size), 1.0)).xyz;
  if (grown > 0.0) {
    float gust = sin(time * 1.3 + foot.x * 4.0 + foot.z * 2.7), flutter = sin(time * 4.1 + position.x * 60.0 + position.z * 47.0);
    place.xz += vec2(0.8, 0.6) * (cloth.x * (0.004 * gust + 0.0012 * flutter));
  }
  float woods = texturePlace.x, high = -toFoot.y;

  vec3 up = Facing(normalize(mat3(world) * normal), eye - place);
  // In the open the ground is light, and so is whatever comes out of it.
  float luck = colour.g, fresh = mix(colour.r, 0.85, (1.0 - smoothstep(0.0, 0.4, woods)) * (1.0 - smoothstep(0.0, 0.012, high)));
  vec3 leaf = mix(_Foot.rgb, mix(_Tip.rgb, _Other.rgb, luck * luck), fresh) * (0.86 + 0.28 * luck);
  // Where the crowns of its neighbours would cut a far trunk to pieces, it is as green as they are.
  float overgrown = isTree ? 0.8 * smoothstep(0.14, 0.3, high) * smoothstep(0.6, 1.1, away) : 0.0;
  vec3 paint = Linear(isLeaf ? leaf : mix(colour.rgb, mix(_Foot.rgb, _Tip.rgb, 0.5), overgrown));

  // Crowns stand in the sun, and all below them in their shade.
  float shade = woods * (1.0 - smoothstep(0.42, 0.62, high));
  float sun = dot(up, toSun), through = isLeaf ? 0.5 * max(-sun, 0.0) + 0.15 : 0.0;
  vec3 around = AmbientAt(place, up) * SkyThroughCrowns(shade) * Sheltered(high) + LampsAt(place, up) +
                cloth.y * (1.0 - smoothstep(0.14, 0.3, skyLight.g));
  vec3 direct = sunColour * ((max(sun, 0.0) + through) * SunThroughCrowns(place, shade));
  vec4 fog = AirBefore(place, woods);
  sunlit = Fogged(Developed(paint * (around + direct)), fog);
  DrawOn(1.0 - fog.a, up, eye - place);
#ifndef TREES
  shaded = Fogged(Developed(paint * around), fog);
  underSun = OnShadowMap(place);
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
#ifdef TREES
void main() { shown = vec4(sunlit * Drawn(), 1.0); }
#else
void main() { shown = vec4(mix(shaded, sunlit, SunOnMap(underSun)) * Drawn(), 1.0); }
#endif
#endif
