#include "frame.glsl"
#include "air.glsl"
#include "waves.glsl"

VARYING vec3 place;
VARYING vec2 source;  // where the water came from that waves have moved here

#ifdef VERTEX

uniform float bearing, bearingStep, eyeHeight, farthest;

void main() {
  float away = eyeHeight * sinh(position.y * asinh(farthest / eyeHeight));
  float turn = bearing + position.x * bearingStep;
  place = vec3(eye.x + away * sin(turn), 0.0, eye.z + away * cos(turn));
  vec4 keep[2];
  for (int i = 0; i < 2; ++i) keep[i] = clamp(2.0 - away * 0.07 * Shortness(i), 0.0, 1.0);
  source = place.xz - Displacement(place.xz, keep);
  place.y = RoundHeight(source, keep);
  gl_Position = viewProjection * vec4(place, 1.0);
}

#else

uniform vec4 tint;
uniform float storm;
uniform sampler2D water;

const float turn = 6.2831853;

void main() {
  vec3 toEye = eye - place;
  float away = length(toEye);
  toEye /= away;

  // Slopes of the waves, and how much they press the water together.
  vec2 slope = vec2(0.0);
  float pressed = 0.0;
  for (int i = 0; i < 2; ++i) {
    vec4 keep = clamp(2.0 - away * 0.02 * Shortness(i), 0.0, 1.0);
    vec4 turns = TurnsAt(source, i);
    vec4 steep = Cosine(turns + 0.25) * keep * waves[6 + i] * turn, lean = Cosine(turns) * keep * turn;
    slope += vec2(dot(steep, waves[i]), dot(steep, waves[2 + i]));
    pressed += dot(lean, waves[i] * waves[8 + i] + waves[2 + i] * waves[10 + i]);
  }
  slope *= 1.0 + pressed;

  vec4 near = texture(water, source * 0.31 + time * vec2(0.010, 0.023));
  vec4 wide = texture(water, source.yx * 0.083 - time * vec2(0.006, 0.004));
  vec2 ripples = near.rg - 0.5 + wide.rg - 0.5;
  float calm = 1.0 / (1.0 + away * 0.06);
  slope += ripples * (0.10 + 0.25 * storm) * calm;
  vec3 normal = normalize(vec3(-slope.x, 1.0, -slope.y));

  float facing = max(dot(normal, toEye), 0.0);
  float mirrors = 0.02 + 0.75 * pow(1.0 - facing, 5.0);
  vec3 back = reflect(-toEye, normal);
  back.y = abs(back.y);
  vec3 mirrored = Linear(SkyAt(back));

  // Light that comes through the crests, from the sun behind them.
  float through = clamp(pressed * 1.6 + place.y * 1.5 + 0.15, 0.0, 1.0);
  float against = max(dot(-toEye, normalize(vec3(toSun.x, 0.0, toSun.z))), 0.0);
  vec3 deep = vec3(0.004, 0.050, 0.095) * (skyLight * 1.6 + sunColour * 0.35);
  vec3 green = vec3(0.02, 0.33, 0.30) * (skyLight * 0.35 + sunColour * (0.10 + 0.45 * against * against));
  vec3 body = mix(deep, green, through * through * 0.8 + 0.06) * tint.rgb;

  vec3 light = mix(body, mirrored, mirrors);

  // Glitter.
  vec3 halfway = normalize(toEye + toSun);
  float shine = max(dot(normal, halfway), 0.0);
  light += sunColour * (pow(shine, 900.0) * 14.0 + pow(shine, 90.0) * 0.25);

  float foam = smoothstep(0.30, 0.75, pressed + storm * 0.1);
  float lace = smoothstep(1.0 - foam, 1.15 - foam * 0.9, near.b);
  light = mix(light, skyLight * 0.7 + sunColour * 0.45, lace * foam);

  shown = vec4(Fogged(Developed(light), place), 1.0);
}

#endif
