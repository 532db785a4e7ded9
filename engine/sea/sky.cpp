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

constexpr float Sunrise = 5, Sunset = 22;

// Colours as #RRGGBB, for short rows.
struct Look {
  float hour;
  unsigned zenith, horizon, glow, sun;
  float strength;
  unsigned skyLight, groundLight, cloudLight, cloudShade;
};

// A painter's day. Between two hours the colours blend.
constexpr Look Day[] = {
    // zenith, horizon, glow, sun and its strength, light from sky and ground, clouds in light and in shade
    {0.0f, 0x071330, 0x1d3a5f, 0x3a6288, 0xa9c4f0, 0.55f, 0x33507f, 0x142238, 0x5f7ba8, 0x16284a},
    {4.5f, 0x0c1d42, 0x3a4f78, 0x7d6a80, 0xa9c4f0, 0.05f, 0x3b5585, 0x1a2740, 0x7d80a8, 0x1e3054},
    {5.2f, 0x2b4a86, 0xc98f92, 0xffa064, 0xff9a62, 0.70f, 0x6f7fa8, 0x4a4a60, 0xffb08a, 0x5c628c},
    {6.2f, 0x4470b6, 0xf4c4b4, 0xffc884, 0xffc08a, 1.50f, 0x8fa0c8, 0x6e6a78, 0xffd4c0, 0x8f88ba},
    {8.5f, 0x2a78cc, 0xbfe0ee, 0xffeccc, 0xffe9cc, 2.00f, 0x92b6dc, 0x6c8490, 0xfffaf0, 0x9db8d4},
    {13.0f, 0x1766c4, 0xa6dcf2, 0xe8f8fc, 0xfff6e4, 2.30f, 0x8fb8e6, 0x64889a, 0xffffff, 0x93b6d8},
    {18.0f, 0x2a6cba, 0xd4dcd2, 0xffe2a4, 0xffe0a8, 2.00f, 0x93aed0, 0x7a7c78, 0xfff2d4, 0x9aa6c0},
    {20.6f, 0x34538e, 0xf0a878, 0xffb14c, 0xffa04e, 1.70f, 0x8a86ac, 0x6e5a5c, 0xffc07c, 0x7c6a8e},
    {21.8f, 0x26305f, 0xc0647a, 0xff7a3c, 0xff6e3c, 0.60f, 0x5e5f90, 0x433c54, 0xf0806c, 0x47406c},
    {22.5f, 0x0d1c42, 0x3f4672, 0x7a5878, 0xa9c4f0, 0.05f, 0x3d4f80, 0x1c2640, 0x716f9c, 0x1e2c52},
    {24.0f, 0x071330, 0x1d3a5f, 0x3a6288, 0xa9c4f0, 0.55f, 0x33507f, 0x142238, 0x5f7ba8, 0x16284a},
};

// Bad weather by full daylight: a closed sky, and a storm with a pale band over the horizon.
constexpr Look Closed{0,     0x8290a0, 0xc0c8cd, 0xd6d8d4, 0xf0f2f4,
                      0.75f, 0xa4b2c0, 0x728088, 0xd0d6da, 0x8a97a6};
constexpr Look Stormy{0,     0x222b38, 0x8fa0a0, 0xc2c4ac, 0xd8e0e4,
                      0.50f, 0x7e8e9c, 0x46545c, 0x5d6b76, 0x262f3c};

Color Seen(unsigned rgb) {
  auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
  return {part(16), part(8), part(0), 1};
}

SkyColors ColorsOf(const Look& look) {
  return {Seen(look.zenith),      Seen(look.horizon),    Seen(look.glow),
          Seen(look.sun),         look.strength,         Seen(look.skyLight),
          Seen(look.groundLight), Seen(look.cloudLight), Seen(look.cloudShade)};
}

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
  while (Day[next].hour < hour) ++next;
  const Look &from = Day[next - 1], &to = Day[next];
  return Blend(ColorsOf(from), ColorsOf(to), (hour - from.hour) / (to.hour - from.hour));
}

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
          bad.strength * Clamp01(clear.strength * 1.5f),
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
  SkyColors bad = AtThisHour(Blend(ColorsOf(Closed), ColorsOf(Stormy), rain), clear);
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

Vec3 Sky::ToLight() const {
  if (Stars() > 0.5f) return ToMoon();
  // Before it rises and after it has set, the sun still lights the sky from the edge of the sea.
  Vec3 sun = ToSun();
  return Vec3{sun.x, std::max(sun.y, 0.02f), sun.z}.Normalized();
}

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
