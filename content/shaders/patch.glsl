// A strip or a fan on the waves, as engine/sea/sea_patch.cpp lays it out.
#include "frame.glsl"
#include "waves.glsl"

uniform float reach;
uniform float halfWidth;  // units of a strip, radians of a fan

VARYING vec2 spot;   // in units from its start: to the right, and ahead
VARYING vec2 onSea;  // where that is

#ifdef VERTEX

uniform vec2 start, ahead;
uniform float netReach;
uniform bool isFan;

// Puts this corner of the net on the water, and says where that is.
vec3 Lay() {
  // A strip begins at a ship's side, and meets that of her other side below her.
  const float below = 0.088;
  float across = position.x * halfWidth, along = isFan ? position.y * netReach : mix(-below, netReach, position.y);
  spot = isFan ? along * vec2(sin(across), cos(across)) : vec2(across, along);
  vec2 source;
  vec3 place = SurfaceAt(start + spot.x * vec2(ahead.y, -ahead.x) + spot.y * ahead, source);
  gl_Position = viewProjection * vec4(place, 1.0);

  // The water has other triangles. So the patch counts as if it floated a little, and is still drawn where it lies.
  float lift = 0.012 + 0.001 * distance(eye, place);
  onSea = place.xz;
  vec4 nearer = viewProjection * vec4(mix(place, eye, min(lift / max(eye.y - place.y, 0.01), 0.1)), 1.0);
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
  return place;
}

#else

// It floats, so it would reach further up a beach than the water does.
float Afloat() { return smoothstep(0.01, 0.07, DepthAt(onSea)); }

// 1 on a line and 0 beside it, by the distance from its middle. It neither breaks up far away nor swells before the eye.
float Stroke(float off, float thickness) {
  float pixel = max(fwidth(off), 1e-5), wide = clamp(thickness * 0.5 / pixel, 0.6, pixels.y / 330.0);
  return clamp(wide - abs(off) / pixel + 0.5, 0.0, 1.0);
}

// 1 within a shape and 0 outside, by the distance from its edge.
float Within(float inside) { return clamp(inside / max(fwidth(inside), 1e-5), 0.0, 1.0); }

#endif
