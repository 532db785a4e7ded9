// A sea as a cartographer has drawn it, on old paper within a frame of degrees. It lies in the light of a lamp, at any hour.
#include "frame.glsl"

uniform mat4 world;
uniform vec4 _Paper = vec4(0.93, 0.84, 0.65, 1.0);
uniform vec4 _Ink = vec4(0.36, 0.24, 0.14, 1.0);

VARYING vec2 at;  // on the map

#ifdef VERTEX
void main() {
  vec3 place = (world * vec4(position, 1.0)).xyz;
  at = place.xz;
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else
const vec2 Sheet = vec2(2.45, 1.31), Border = vec2(2.235, 1.095);

float Line(float away, float width) { return 1.0 - smoothstep(width, width + fwidth(at.y) * 1.5, abs(away)); }

void main() {
  vec2 beyond = abs(at) - Border;
  float out1 = max(beyond.x, beyond.y);
  float along = beyond.x > beyond.y ? at.y : at.x;
  float ink = max(Line(out1, 0.002), max(Line(out1 - 0.03, 0.001), Line(out1 - 0.06, 0.003)));
  ink = max(ink, Line(out1 - 0.015, 0.013) * step(0.5, fract(along * 5.0)));
  vec2 net = (fract(at * 2.0) - 0.5) * 0.5;
  ink = max(ink, step(out1, 0.0) * 0.2 * max(Line(net.x, 0.0005), Line(net.y, 0.0005)));
  vec2 margins = Sheet - abs(at);
  vec3 paper = _Paper.rgb * mix(0.75, 1.0, smoothstep(0.0, 0.4, min(margins.x, margins.y)));
  shown = vec4(mix(paper, _Ink.rgb, ink), 1.0);
}
#endif
