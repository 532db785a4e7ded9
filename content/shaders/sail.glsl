// Canvas: stirred by the wind, furled to its spar, and bright where the sun stands behind it.
#include "frame.glsl"
#include "light.glsl"

uniform mat4 world;
uniform vec4 _TintColor = vec4(1.0, 1.0, 1.0, 1.0);
// Of the cloth, and not of ropes and spars; its alpha says how strong it is.
uniform vec4 _Dye = vec4(0.0, 0.0, 0.0, 0.0);
// A coat of arms on the sails that have a place for it.
uniform sampler2D _DetailAlbedoMap;
// y from 0, all sail set, down to -0.85, all furled.
uniform vec4 _offset = vec4(0.0, 0.0, 0.0, 0.0);
uniform float _AllowWind = 1.0;
uniform float _Wind = 1.0;
uniform float _WindForce = 1.4;
// From 1, the wind from the left, to -1: then what stands along the ship lies on its other side.
uniform float _Tack = 1.0;
// From 1 to -1, how yards are braced: the right way for the wind from the left, or the other way.
uniform float _Yards = 1.0;

VARYING vec3 paint;
VARYING vec4 around;  // and last how squarely the sun strikes the front
VARYING vec4 fog;
VARYING vec2 at;
VARYING vec2 weave;  // x counts strips of cloth, y runs away from the spar; nought on ropes and spars
VARYING float rolled;

#ifdef VERTEX
layout(location = 4) in vec2 cloth;  // as `weave`, but x is below nought on what goes over
layout(location = 5) in vec3 furl;

// Sails are not taken in together: the alpha of each says how much of it stands at half sail.
float Spread() {
  float set = clamp((_offset.y + 0.765) / 0.765, 0.0, 1.0) * 0.9 + 0.1;
  return set < 0.5 ? colour.a * smoothstep(0.1, 0.47, set) : mix(colour.a, 1.0, smoothstep(0.5, 1.0, set));
}

void main() {
  float spread = Spread(), side = cloth.x < 0.0 ? _Tack : 1.0;
  float braced = cloth.x < 0.0 ? 0.0 : 0.488 * (1.0 - _Yards);
  weave = vec2(abs(cloth.x), cloth.y);
  vec3 hung = position + furl * (1.0 - spread);
  // It breathes slowly, and ripples run across it. A sail that is being handled shakes the most.
  float loose = sin(cloth.y * 2.9) * spread * (1.0 + 4.0 * spread * (1.0 - spread)) * _AllowWind;
  float run = weave.x * 0.55 + cloth.y * 3.0 - time * 3.4;
  float stir = sin(time * 1.1 + position.y * 4.0 + position.z * 3.0) * _Wind + 0.55 * sin(run) * _WindForce + 6.0 * max(_WindForce - 2.2, 0.0);
  hung += normal * (loose * stir * (0.0015 + 0.012 * length(furl)));
  hung.x *= side;
  hung.z += braced * hung.x;

  vec3 place = (world * vec4(hung, 1.0)).xyz;
  vec3 rippled = normal + vec3(0.07, 0.05, 0.07) * (loose * cos(run) * _WindForce);
  rolled = weave.x < 0.5 ? 0.0 : smoothstep(0.75, 1.0, 1.0 - spread);
  // Furled it is a roll, whose top is where it begins at the spar.
  vec3 round = normal * sin(cloth.y * 6.2832) + vec3(0.0, cos(cloth.y * 6.2832), 0.0);
  // A mirrored face is turned round as well: so its front still is where it faces.
  vec3 turned = mix(rippled, round, rolled) * vec3(1.0, side, side);
  turned.x -= braced * turned.z;
  vec3 front = normalize(mat3(world) * turned);
  vec3 facing = rolled < 0.5 && dot(front, eye - place) < 0.0 ? -front : front;
  vec3 dyed = mix(vec3(1.0), _Dye.rgb, weave.x < 0.5 ? 0.0 : _Dye.a);
  paint = Linear(colour.rgb * _TintColor.rgb * dyed) * mix(0.92, 1.0, spread);
  at = texturePlace;
  around = vec4(AmbientAt(place, facing) + LampsAt(place, facing), dot(front, toSun));
  fog = FogBeforeShip(place);
  gl_Position = viewProjection * vec4(place, 1.0);
}
#else

#ifndef TORN
float Whole() { return 1.0; }
#else
float Whole();
#endif

// Seams between the strips, and a band of double cloth where it is reefed.
float Sewn() {
  float pixel = fwidth(weave.x), strip = floor(weave.x);
  float seam = clamp((abs(weave.x - strip - 0.5) - 0.46) / max(pixel, 0.01) + 0.5, 0.0, 1.0);
  float band = step(abs(weave.y - 0.2), 0.012) + step(0.975, weave.y);
  return 1.0 - (0.07 * fract(strip * 0.618) + 0.16 * seam + 0.13 * band) * clamp(1.3 - 2.0 * pixel, 0.0, 1.0);
}

// The lashings around a roll, one for every third strip.
float Lashed() {
  float pixel = fwidth(weave.x), away = abs(mod(weave.x, 3.0) - 1.5);
  return rolled * clamp((0.13 - away) / max(pixel, 0.01) + 0.5, 0.0, 1.0) * clamp(1.8 - 2.0 * pixel, 0.0, 1.0);
}

void main() {
  // Painted on both sides, so that it can be read from ahead and from astern.
  vec2 side = gl_FrontFacing ? at : vec2(1.0 - at.x, at.y);
  vec4 arms = texture(_DetailAlbedoMap, side);
  bool isBare = weave.x < 0.5 || max(abs(at.x - 0.5), abs(at.y - 0.5)) > 0.5;
  vec3 canvas = isBare ? paint : mix(paint, Linear(arms.rgb / max(arms.a, 0.01)), arms.a * 0.94);
  canvas *= Sewn() * Whole() * (1.0 - 0.72 * Lashed());
  // No sail stands in the light of another: the sun shines through canvas, and warms on its way.
  float sun = gl_FrontFacing ? around.w : -around.w;
  vec3 through = vec3(0.55, 0.46, 0.33) * max(-sun, 0.0) + vec3(0.24, 0.21, 0.17);
  vec3 direct = sunColour * (max(sun, 0.0) * 0.72 + through * (1.0 - 0.85 * rolled));
  shown = vec4(Fogged(Developed(canvas * (around.rgb + direct)), fog), 1.0);
}
#endif
