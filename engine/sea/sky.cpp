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

// Mostly where somebody sees it.
float PlaceOfBolt() {
  static Dice dice(1);
  Ref<Camera> eye = Camera::Main();
  return (eye ? eye->Owner().Euler().y : 0) + dice.Between(-30, 30);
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
  float overhead = Smooth(0.6f, 1, front) - Smooth(1.4f, 2, front);
  float wall = Smooth(0, 0.5f, front) - Smooth(0.8f, 1, front), gap = Smooth(1, 1.3f, front);
  SkyColors bad = SkyColors::Bad(std::max({rain, overhead, wall}), fair);
  SkyColors colors = SkyColors::Blend(fair, bad, std::max({Smooth(0.5f, 0.95f, clouds), rain, overhead}));

  colors.cloudShade = Lerp(colors.cloudShade, bad.cloudShade, wall);
  colors.horizon = Lerp(Lerp(colors.horizon, bad.cloudShade, 0.7f * wall), fair.horizon, gap);
  colors.glow = Lerp(Lerp(colors.glow, bad.cloudShade, 0.4f * wall), fair.glow, gap);
  colors.strength = Lerp(colors.strength, fair.strength, Smooth(1.1f, 1.6f, front));

  Color light = Color{0.78f, 0.86f, 1, 0} * flash;
  colors.skyLight = colors.skyLight + light * 0.4f;
  colors.cloudLight = colors.cloudLight + light * 0.3f;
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

float Sky::Rainbow() const {
  return (Smooth(1.05f, 1.3f, front) - Smooth(1.7f, 2, front)) * Smooth(0, 0.1f, ToSun().y);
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
  LightScene();
}

void Sky::LightScene() const {
  SkyColors colors = Colors();
  Scenery::toSun = ToLight();
  Scenery::sunColor = colors.sun;
  Scenery::sunStrength = colors.strength;
  Scenery::skyLight = colors.skyLight;
  Scenery::groundLight = colors.groundLight;
  Scenery::fogColor = colors.horizon;
  Scenery::fogGlow = colors.glow;
}
