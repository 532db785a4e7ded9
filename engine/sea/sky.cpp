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
static const ComponentClass<Sky> registered("Sky", 1100);

namespace {

constexpr float Sunrise = 5, Sunset = 22;

constexpr Color Seen(unsigned rgb) {
  return {static_cast<float>(rgb >> 16) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
          static_cast<float>(rgb & 255) / 255, 1};
}

struct Hour {
  float at;
  SkyColors colors;
};

// A painter's day. Between two hours the colours blend.
//            zenith    horizon   glow      sun      strength  sky light ground light  clouds lit, in shade
constexpr Hour Day[] = {
    {0.0f,
     {Seen(0x071330), Seen(0x1d3a5f), Seen(0x3a6288), Seen(0xa9c4f0), 0.55f, Seen(0x33507f), Seen(0x142238),
      Seen(0x5f7ba8), Seen(0x16284a)}},
    {4.2f,
     {Seen(0x0c1d42), Seen(0x3a4f78), Seen(0x7d6a80), Seen(0xa9c4f0), 0.25f, Seen(0x3b5585), Seen(0x1a2740),
      Seen(0x7d80a8), Seen(0x1e3054)}},
    {5.2f,
     {Seen(0x2b4a86), Seen(0xc98f92), Seen(0xffa064), Seen(0xff9a62), 0.70f, Seen(0x6f7fa8), Seen(0x4a4a60),
      Seen(0xffb08a), Seen(0x5c628c)}},
    {6.2f,
     {Seen(0x3f74b8), Seen(0xf0c8ac), Seen(0xffc27a), Seen(0xffc08a), 1.50f, Seen(0x8ba2c6), Seen(0x6b6a74),
      Seen(0xffdcb8), Seen(0x8c92b4)}},
    {8.5f,
     {Seen(0x2a78cc), Seen(0xbfe0ee), Seen(0xffeccc), Seen(0xffe9cc), 2.00f, Seen(0x92b6dc), Seen(0x6c8490),
      Seen(0xfffaf0), Seen(0x9db8d4)}},
    {13.0f,
     {Seen(0x1766c4), Seen(0xa6dcf2), Seen(0xe8f8fc), Seen(0xfff6e4), 2.30f, Seen(0x8fb8e6), Seen(0x64889a),
      Seen(0xffffff), Seen(0x93b6d8)}},
    {18.0f,
     {Seen(0x2a6cba), Seen(0xd4dcd2), Seen(0xffe2a4), Seen(0xffe0a8), 2.00f, Seen(0x93aed0), Seen(0x7a7c78),
      Seen(0xfff2d4), Seen(0x9aa6c0)}},
    {20.6f,
     {Seen(0x34538e), Seen(0xf0a878), Seen(0xffb14c), Seen(0xffa04e), 1.70f, Seen(0x8a86ac), Seen(0x6e5a5c),
      Seen(0xffc07c), Seen(0x7c6a8e)}},
    {21.8f,
     {Seen(0x26305f), Seen(0xc0647a), Seen(0xff7a3c), Seen(0xff6e3c), 0.60f, Seen(0x5e5f90), Seen(0x433c54),
      Seen(0xf0806c), Seen(0x47406c)}},
    {22.8f,
     {Seen(0x0d1c42), Seen(0x3f4672), Seen(0x7a5878), Seen(0xa9c4f0), 0.20f, Seen(0x3d4f80), Seen(0x1c2640),
      Seen(0x716f9c), Seen(0x1e2c52)}},
    {24.0f,
     {Seen(0x071330), Seen(0x1d3a5f), Seen(0x3a6288), Seen(0xa9c4f0), 0.55f, Seen(0x33507f), Seen(0x142238),
      Seen(0x5f7ba8), Seen(0x16284a)}},
};

SkyColors Blend(const SkyColors& a, const SkyColors& b, float t) {
  return {Lerp(a.zenith, b.zenith, t),
          Lerp(a.horizon, b.horizon, t),
          Lerp(a.glow, b.glow, t),
          Lerp(a.sun, b.sun, t),
          Lerp(a.strength, b.strength, t),
          Lerp(a.skyLight, b.skyLight, t),
          Lerp(a.groundLight, b.groundLight, t),
          Lerp(a.cloudLight, b.cloudLight, t),
          Lerp(a.cloudShade, b.cloudShade, t)};
}

SkyColors ClearSky(float hour) {
  hour -= 24 * std::floor(hour / 24);
  int next = 1;
  while (Day[next].at < hour) ++next;
  const Hour &from = Day[next - 1], &to = Day[next];
  return Blend(from.colors, to.colors, (hour - from.at) / (to.at - from.at));
}

// Bad weather by full daylight: a closed sky, and a storm with a pale band over the horizon.
constexpr SkyColors Closed{Seen(0x8290a0), Seen(0xc0c8cd), Seen(0xd6d8d4), Seen(0xf0f2f4), 0.75f,
                           Seen(0xa4b2c0), Seen(0x728088), Seen(0xd0d6da), Seen(0x8a97a6)};
constexpr SkyColors Stormy{Seen(0x222b38), Seen(0x8fa0a0), Seen(0xc2c4ac), Seen(0xd8e0e4), 0.50f,
                           Seen(0x7e8e9c), Seen(0x46545c), Seen(0x5d6b76), Seen(0x262f3c)};

// The same at another hour: darker by night, and with a touch of the hour's own colour.
SkyColors AtThisHour(const SkyColors& bad, const SkyColors& clear) {
  auto brightness = [](const Color& c) { return 0.3f * c.r + 0.55f * c.g + 0.15f * c.b; };
  float day = Clamp01(brightness(clear.horizon) * 1.2f);
  auto tint = [&](const Color& color, const Color& hour) {
    return Lerp(color, hour * (brightness(color) / std::max(brightness(hour), 0.05f)), 0.3f) * day;
  };
  return {tint(bad.zenith, clear.zenith),
          tint(bad.horizon, clear.horizon),
          tint(bad.glow, clear.glow),
          tint(bad.sun, clear.sun),
          bad.strength,
          tint(bad.skyLight, clear.skyLight),
          tint(bad.groundLight, clear.groundLight),
          tint(bad.cloudLight, clear.cloudLight),
          tint(bad.cloudShade, clear.cloudShade)};
}

float Smooth(float low, float high, float value) {
  float t = Clamp01((value - low) / (high - low));
  return t * t * (3 - 2 * t);
}

// How far sun and moon have gone round at an hour.
float TurnAt(float hour) { return (hour - 1.5f) / -12 * Pi; }

// Mostly where somebody sees it.
float PlaceOfBolt() {
  static Dice dice(1);
  Ref<Camera> eye = Camera::Main();
  return (eye ? eye->Owner().Euler().y : 0) + dice.Between(-30, 30);
}

}  // namespace

void Sky::Fields(FieldList& f) {
  f.Content("hour", &Sky::hour);
  f.Content("clouds", &Sky::clouds);
  f.Content("rain", &Sky::rain);
  f.Content("flash", &Sky::flash);
  f.Content("moon", &Sky::moon);
  f.Content("drift", &Sky::drift);
}

SkyColors Sky::Colors() const {
  SkyColors clear = ClearSky(hour);
  SkyColors bad = AtThisHour(Blend(Closed, Stormy, rain), clear);
  SkyColors colors = Blend(clear, bad, std::max(Smooth(0.5f, 0.95f, clouds), rain));
  Color light = Color{0.78f, 0.86f, 1, 0} * flash;
  colors.skyLight = colors.skyLight + light * 0.4f;
  colors.cloudLight = colors.cloudLight + light * 0.3f;
  return colors;
}

Vec3 Sky::ToSun() const {
  // Low even at noon, so that light falls from the side.
  float turn = TurnAt(hour), climb = 0.05f - 0.3f * std::cos(turn);
  return Vec3{-std::sin(turn) * std::cos(climb), std::sin(climb) + 0.14f, std::cos(turn) * std::cos(climb)}
      .Normalized();
}

Vec3 Sky::ToMoon() const {
  float turn = TurnAt(hour + 12);
  return Vec3{-std::sin(turn), 0.16f - 0.06f * std::cos(turn), std::cos(turn)}.Normalized();
}

Vec3 Sky::ToLight() const { return Stars() > 0.5f ? ToMoon() : ToSun(); }

float Sky::Stars() const {
  return std::max(Smooth(Sunset, Sunset + 1, hour), 1 - Smooth(Sunrise - 1, Sunrise, hour));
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
