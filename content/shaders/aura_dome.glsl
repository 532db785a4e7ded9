// A shield: a dome of still water that rises out of the sea. The sky lies on it as on a pond.
#include "aura.glsl"

#ifdef VERTEX
void main() { Place(position); }
#else
void main() {
  float open = Unfolded() * 1.1 - at.y;
  if (open < 0.0) discard;
  // Two layers of ripples that hardly move.
  vec2 around = vec2(at.x * 5.0, at.y * 1.6);
  vec3 slow = texture(_Noise, around + vec2(time * 0.012, time * 0.03)).rgb;
  vec3 other = texture(_Noise, around * 1.7 + vec2(-time * 0.016, time * 0.022)).rgb;
  vec3 outward = normalize(facing), toEye = normalize(eye - place);
  if (dot(outward, toEye) < 0.0) outward = -outward;
  vec3 rippled = normalize(outward + (vec3(slow.r, other.g, slow.b) - 0.5) * 0.22);

  float rim = pow(1.0 - max(dot(rippled, toEye), 0.0), 2.6);
  vec3 mirrored = reflect(-toEye, rippled);
  vec3 sky = mix(HazeAt(mirrored), InThisLight(vec3(0.62, 0.82, 0.92)), 1.0 - exp2(-3.0 * max(mirrored.y, 0.0)));
  float sun = pow(max(dot(mirrored, toSun), 0.0), 90.0);
  // Light that is gathered between the ripples.
  float web = 1.0 - smoothstep(0.0, 0.055, abs(slow.g - other.r));
  // Foam where it leaves the sea, and where it closes.
  float edge = min(open * 1.6, max(at.y - 0.13, 0.0) * 1.2) + (other.b - 0.45) * 0.05;
  float foam = exp2(-32.0 * max(edge, 0.0)) * (0.7 + 0.6 * slow.g);

  vec3 water = mix(InThisLight(vec3(0.20, 0.58, 0.62)), sky, clamp(0.25 + rim, 0.0, 1.0));
  vec3 seen = water + sunColour * sun * 0.5 + web * 0.10 * sky;
  Show(mix(seen, InThisLight(vec3(0.97, 0.99, 1.0)), foam), 0.13 + rim * 0.72 + web * 0.07 + sun * 0.5 + foam * 0.75);
}
#endif
