#include "engine/sea/sky.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/fields.h"
#include "engine/sea/painting.h"
#include "engine/sea/sky_picture.h"

// After everything that changes hour and weather.
static const ComponentClass<Sky> registered("Sky", 900);

namespace {

constexpr float Sunrise = 6, Sunset = 19;

float Smooth(float low, float high, float value) {
  float t = Clamp01((value - low) / (high - low));
  return t * t * (3 - 2 * t);
}

// How far sun or moon have gone round; it is 0 when they are in the north.
float TurnAt(float hour) { return (hour - 1.5f) / -12 * Pi; }

// By day the sun goes more than two thirds of its way round, so that it lights all sides of a ship.
float TurnOfSun(float hour) {
  constexpr float east = 5, west = 22, dayPace = (west - east) / (Sunset - Sunrise),
                  nightPace = (24 - west + east) / (24 - Sunset + Sunrise);
  if (hour < Sunrise) return TurnAt(east + (hour - Sunrise) * nightPace);
  if (hour > Sunset) return TurnAt(west + (hour - Sunset) * nightPace);
  return TurnAt(east + (hour - Sunrise) * dayPace);
}

float BearingOfView() {
  Ref<Camera> eye = Camera::Main();
  return eye ? eye->Owner().Euler().y : 0;
}

// Mostly where somebody sees it.
float PlaceOfBolt() {
  static Dice dice(1);
  return BearingOfView() + dice.Between(-30, 30);
}

// As near to where somebody looks as one believes of a rainbow.
float PlaceOfBow(const Vec3& toSun) {
  constexpr float farthest = 80;
  float opposite = std::atan2(-toSun.x, -toSun.z) / DegToRad;
  return opposite + Clamp(SignedDegrees(BearingOfView() - opposite), -farthest, farthest);
}

}  // namespace

template <>
struct EnumNames<Climate> {
  static constexpr std::pair<const char*, Climate> values[] = {
      {"warm", Climate::Warm}, {"hazy", Climate::Hazy}, {"cold", Climate::Cold}, {"dusty", Climate::Dusty}};
};

void Sky::Fields(FieldList& f) {
  f.Content("climate", &Sky::climate);
  f.Content("hour", &Sky::hour);
  f.Content("clouds", &Sky::clouds);
  f.Content("towers", &Sky::towers);
  f.Content("rain", &Sky::rain);
  f.Content("front", &Sky::front);
  f.Content("flash", &Sky::flash);
  f.Content("moon", &Sky::moon);
  f.Content("drift", &Sky::drift);
}

SkyColors Sky::Colors() const {
  SkyColors fair = SkyColors::Fair(climate, hour);
  float wall = Smooth(0, 0.4f, front) - Smooth(0.8f, 1, front);
  float overhead = Smooth(0.8f, 1, front) - Smooth(1.4f, 2, front);
  float gap = Smooth(1, 1.3f, front) - Smooth(1.6f, 2, front);
  SkyColors bad = SkyColors::Bad(std::max({rain, overhead, wall}), fair);
  SkyColors colors = SkyColors::Blend(fair, bad, std::max({Smooth(0.65f, 0.95f, clouds), rain, overhead}));
  colors.ceiling = bad.ceiling;

  // The front's rain hangs before the horizon, and takes half of the daylight.
  colors.horizon = Lerp(colors.horizon, bad.cloudLight, 0.85f * wall);
  colors.glow = Lerp(colors.glow, bad.cloudLight, 0.65f * wall);
  colors.zenith = Lerp(colors.zenith, bad.zenith, 0.35f * wall);
  colors.cloudLight = Lerp(colors.cloudLight, bad.horizon, 0.45f * wall);
  colors.cloudShade = Lerp(colors.cloudShade, bad.cloudLight, 0.7f * wall);
  colors.skyLight = Lerp(colors.skyLight, bad.skyLight, 0.7f * wall);
  colors.strength *= 1 - 0.35f * wall;

  // Behind it the sun breaks through, as low and warm as in the evening.
  Color gold = Lerp(Color{1, 0.80f, 0.46f, 1}, fair.sun, 0.3f);
  float day = Clamp01(fair.strength);
  colors.horizon = Lerp(colors.horizon, Lerp(fair.horizon, gold, 0.65f * day), gap);
  colors.glow = Lerp(colors.glow, Lerp(fair.glow, gold, 0.5f * day), gap);
  colors.sun = Lerp(colors.sun, gold, 0.7f * gap * day);
  colors.strength = Lerp(colors.strength, fair.strength, Smooth(1.1f, 1.6f, front));
  colors = SkyColors::Blend(colors, SkyColors::Misty(colors), Mist());

  Color light = Color{0.78f, 0.86f, 1, 0} * flash;
  colors.skyLight = colors.skyLight + light * 0.4f;
  colors.cloudLight = colors.cloudLight + light * 0.3f;
  colors.ceiling = colors.ceiling + light * 0.2f;
  return colors;
}

Vec3 Sky::ToSun() const {
  // Low even at noon, so that light falls from the side.
  float turn = TurnOfSun(hour), climb = 0.05f - 0.3f * std::cos(turn);
  float height = (std::sin(climb) + 0.14f) * (climate == Climate::Cold ? 0.5f : 1);
  return Vec3{-std::sin(turn) * std::cos(climb), height, std::cos(turn) * std::cos(climb)}.Normalized();
}

Vec3 Sky::ToMoon() const {
  float turn = TurnAt(hour + 12);
  return Vec3{-std::sin(turn), 0.16f - 0.06f * std::cos(turn), std::cos(turn)}.Normalized();
}

Vec3 Sky::ToLight() const {
  if (Stars() > 0.5f) return ToMoon();
  // Before it rises and after it has set, the sun still lights the sky from the edge of the sea.
  Vec3 sun = ToSun();
  return Vec3{sun.x, std::max(sun.y, 0.02f), sun.z}.Normalized();
}

float Sky::Stars() const {
  return std::max(Smooth(Sunset + 0.1f, Sunset + 1.3f, hour), 1 - Smooth(Sunrise - 1.2f, Sunrise, hour));
}

float Sky::Mist() const { return Smooth(0.018f, 0.036f, Scenery::fogDensity); }

float Sky::Gusts() const { return Smooth(0.2f, 0.5f, front) - Smooth(0.8f, 1, front); }

float Sky::Shadows() const {
  float broken = Smooth(0.55f, 0.7f, clouds) - Smooth(0.8f, 0.95f, clouds);
  return broken * (1 - rain) * Clamp01(1 - Stars() - Mist());
}

float Sky::Rainbow() const {
  return (Smooth(1.05f, 1.3f, front) - Smooth(1.7f, 2, front)) * Smooth(0, 0.1f, ToSun().y);
}

Vec3 Sky::ToRainbow() const {
  constexpr float depth = 0.68f;  // the rainbow stands low, so that all of it is seen
  return Vec3{std::sin(bow * DegToRad), -depth, std::cos(bow * DegToRad)}.Normalized();
}

void Sky::OnCreated() {
  Picture::SetPainter(Picture::Stage::Sky, DrawSky);
  LightScene();
}

void Sky::OnLate() {
  constexpr float DegreesPerSecond = 0.08f;
  drift = WrapDegrees(drift + Time::Frame() * DegreesPerSecond);
  if (flash > 0 && !hasFlashed) bolt = PlaceOfBolt();
  hasFlashed = flash > 0;
  if (Rainbow() <= 0) bow = PlaceOfBow(ToSun());
  LightScene();
}

void Sky::LightScene() const {
  SkyColors colors = Colors();
  Scenery::toSun = ToLight();
  Scenery::sunColor = colors.sun;
  Scenery::sunStrength = colors.strength;
  // Below a closed sky nothing throws any, and by the moon they are faint. Those of a low sun are long, and
  // lie softly.
  constexpr float usual = 0.8f, lostByNight = 0.65f, lostWhenLow = 0.45f;
  Scenery::shadowStrength =
      usual * (1 - std::max(lostByNight * Stars(), lostWhenLow * Smooth(0.45f, 0.1f, ToLight().y))) *
      (1 - Smooth(0.3f, 0.7f, rain));
  Scenery::skyLight = colors.skyLight;
  Scenery::groundLight = colors.groundLight;
  Scenery::fogColor = colors.horizon;
  Scenery::fogGlow = colors.glow;
  Scenery::snow = climate == Climate::Cold ? 1 : 0;
}
