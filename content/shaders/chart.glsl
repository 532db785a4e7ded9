// A sea chart on old paper: a frame, a net of degrees, and the lines of the winds around a rose. It can be read at night.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
// The coasts, on white.
uniform sampler2D _BaseMap;
uniform vec4 _Ink = vec4(0.36, 0.24, 0.14, 1.0);
uniform vec2 _Rose = vec2(0.25, 0.35);

VARYING vec3 light;
VARYING vec2 at;

#ifdef VERTEX
void main() {
  light = max(skyLight + sunColour * 0.4, vec3(0.6, 0.45, 0.28));
  at = texturePlace;
  gl_Position = viewProjection * world * vec4(position, 1.0);
}
#else
const vec2 Sheet = vec2(1.85, 1.0);

float Line(float away, float width) { return 1.0 - smoothstep(width, width + fwidth(at.y) * 1.5, abs(away)); }

float Rose(vec2 from) {
  float reach = length(from), wind = atan(from.y, from.x) * 2.5465;  // sixteen around
  float lines = 0.28 * Line((fract(wind + 0.5) - 0.5) * reach * 0.39, 0.0005);
  float point = fract(wind / 4.0 + 0.5) - 0.5, between = fract(wind / 4.0) - 0.5;
  float star = max(step(reach, 0.19 / (1.0 + 8.0 * abs(point))) * (point > 0.0 ? 1.0 : 0.55),
                   step(reach, 0.12 / (1.0 + 8.0 * abs(between))) * 0.4);
  return max(max(lines, star), 0.8 * max(Line(reach - 0.13, 0.001), Line(reach - 0.142, 0.0005)));
}

void main() {
  vec2 margins = (0.5 - abs(at - 0.5)) * Sheet, net = (fract((at - 0.5) * Sheet * 5.0 + 0.5) - 0.5) / 5.0;
  float margin = min(margins.x, margins.y);
  float chequer = step(0.5, fract((margins.x < margins.y ? margins.y : margins.x) * 5.0));
  float ink = step(0.06, margin) * max(Rose((at - _Rose) * Sheet), 0.2 * max(Line(net.x, 0.0005), Line(net.y, 0.0005)));
  ink = max(ink, max(Line(margin - 0.04, 0.001), max(Line(margin - 0.06, 0.001), chequer * Line(margin - 0.05, 0.008))));
  float stains = sin(at.x * 11.0 + 2.0 * sin(at.y * 7.0)) * sin(at.y * 6.0 + at.x * 4.0) * 0.08;
  vec3 paper = mix(vec3(0.76, 0.6, 0.38), vec3(0.94, 0.86, 0.67), smoothstep(-0.1, 0.25, margin) + stains);
  shown = vec4(Developed(Linear(mix(paper * texture(_BaseMap, at).rgb, _Ink.rgb, ink)) * light), 1.0);
}
#endif
