// Below a plant, where little light comes, the ground is dark: so nothing seems to stand on it like a toy.
#include "frame.glsl"
#include "making_room.glsl"

uniform mat4 world;
uniform vec2 _Near = vec2(-2.0, -1.0);  // as the plant has them
uniform vec2 _Far = vec2(1.0, 1.3);

VARYING float shade;

#ifdef VERTEX
layout(location = 4) in vec2 plant;   // how far it reaches, and how high, if it is a tree
layout(location = 5) in vec3 toFoot;  // the way to where it stands

void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz, foot = (world * vec4(position + toFoot, 1.0)).xyz;
  float away = distance(foot.xz, eye.xz);
  shade = colour.r * smoothstep(_Near.x, _Near.y, away) * (1.0 - smoothstep(_Far.x, _Far.y, away)) * (1.0 - FogAt(place)) *
          (1.0 - InTheWay(foot, plant.y, plant.x, plant.y > 0.0, false));
#ifdef CLEARS
  shade *= smoothstep(clearing, clearing + 0.04, (viewProjection * vec4(foot, 1.0)).w);
  if (plant.y > 0.0 && StandsInLane(foot)) shade = 0.0;
#endif
  // The ground has its own triangles, and would break through it at each of their edges.
  gl_Position = viewProjection * vec4(place + (eye - place) * min(0.04, 0.014 / distance(place, eye)), 1.0);
}
#else
void main() { shown = vec4(0.03, 0.04, 0.02, shade); }
#endif
