#include "engine/sea/sky_colors.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

// Colours as #RRGGBB, for short rows.
struct Look {
  unsigned zenith, horizon, glow, sun;
  float strength;
  unsigned skyLight, groundLight, cloudLight, cloudShade;
};

// A painter's day in each climate: night, then the other hours in their order. Between two of them the
// colours blend.
constexpr float HoursOfLooks[] = {4, 5.4f, 6.1f, 7, 9, 12.5f, 16, 18, 19, 19.7f, 21.2f};
constexpr int Night = 0, Looks = std::size(HoursOfLooks) - 1;

// zenith, horizon, glow, sun and its strength, light from sky and ground, clouds in light and in shade
constexpr Look Days[][Looks] = {
    // Warm
    {{0x071330, 0x1d3a5f, 0x3a6288, 0xa9c4f0, 0.55f, 0x33507f, 0x142238, 0x5f7ba8, 0x16284a},
     {0x14295a, 0x566190, 0xa67c84, 0xa9c4f0, 0.05f, 0x41598a, 0x20304a, 0x8d84a8, 0x263a60},
     {0x2b4a86, 0xc98f92, 0xffa064, 0xff9a62, 0.75f, 0x6f7fa8, 0x4a4a60, 0xffb08a, 0x5c628c},
     {0x4470b6, 0xf4c4b4, 0xffc884, 0xffc08a, 1.50f, 0x8fa0c8, 0x6e6a78, 0xffd4c0, 0x8f88ba},
     {0x2a78cc, 0xbfe0ee, 0xffeccc, 0xffe9cc, 2.00f, 0x92b6dc, 0x6c8490, 0xfffaf0, 0x9db8d4},
     {0x1766c4, 0xa6dcf2, 0xe8f8fc, 0xfff6e4, 2.30f, 0x8fb8e6, 0x64889a, 0xffffff, 0x93b6d8},
     {0x2a6cba, 0xd4dcd2, 0xffe2a4, 0xffe0a8, 2.00f, 0x93aed0, 0x7a7c78, 0xfff2d4, 0x9aa6c0},
     {0x34538e, 0xf0a878, 0xffb14c, 0xffa04e, 1.70f, 0x8a86ac, 0x6e5a5c, 0xffc07c, 0x7c6a8e},
     {0x26305f, 0xc0647a, 0xff7a3c, 0xff6e3c, 0.70f, 0x5e5f90, 0x433c54, 0xf0806c, 0x47406c},
     {0x111f48, 0x4f4c78, 0x8c5c74, 0xa9c4f0, 0.05f, 0x40517f, 0x1e2840, 0x7c709c, 0x223056}},
    // Hazy
    {{0x0a1c2c, 0x2b4a4a, 0x58735c, 0xb4d0c0, 0.50f, 0x3a5a62, 0x1c2e2c, 0x6c8c84, 0x1c343c},
     {0x1c3a4c, 0x74826c, 0xb09a68, 0xb4d0c0, 0.05f, 0x4a6a6c, 0x2a3c38, 0x9c9c84, 0x34504e},
     {0x42687a, 0xd8b47c, 0xffbe5c, 0xffb45c, 0.75f, 0x82948c, 0x5c6050, 0xffd08c, 0x7c8674},
     {0x6296a0, 0xf4d898, 0xffe090, 0xffd080, 1.40f, 0x9cac9c, 0x78785c, 0xffe8b4, 0xa8ac90},
     {0x5c9eae, 0xf0e6b8, 0xfff0b8, 0xffecb4, 1.80f, 0xa6bcae, 0x7e8a64, 0xfffae0, 0xb8c4a8},
     {0x529cb4, 0xe8ecc8, 0xfcf8d4, 0xfff6d0, 2.05f, 0xa6c2b8, 0x7c9068, 0xfffff0, 0xb0c6b0},
     {0x5e94a0, 0xf2dc9c, 0xffe68c, 0xffe08c, 1.85f, 0xa6b49c, 0x88845c, 0xfff0c0, 0xb4b494},
     {0x4c6c78, 0xf2b450, 0xffc43c, 0xffac3c, 1.65f, 0x968c80, 0x746040, 0xffd070, 0x8c7c68},
     {0x2c4458, 0xcc8848, 0xff9830, 0xff8c38, 0.70f, 0x64706c, 0x484838, 0xf0a058, 0x54584c},
     {0x162c3c, 0x5c6450, 0x988050, 0xb4d0c0, 0.05f, 0x465e64, 0x263430, 0x8c8c70, 0x2c4444}},
    // Cold
    {{0x040e24, 0x143a4c, 0x2c5c70, 0xa0d0ec, 0.60f, 0x30587c, 0x142a38, 0x5488a0, 0x122a40},
     {0x1c3460, 0x6c789c, 0xa888a4, 0xa0d0ec, 0.05f, 0x48648c, 0x2a3c50, 0x9490b4, 0x304868},
     {0x44609c, 0xcca4b8, 0xf0a49c, 0xffa890, 0.70f, 0x7c8cb4, 0x5c6078, 0xf4bcc0, 0x6c7ca4},
     {0x5c84b8, 0xe8ccd8, 0xffccb4, 0xffc8a8, 1.20f, 0x98acd0, 0x78809c, 0xfce0e0, 0x94a4c8},
     {0x5c90bc, 0xdce4ee, 0xf8ecec, 0xffe8d8, 1.50f, 0xa4bcd8, 0x8494a8, 0xffffff, 0xa8b8d0},
     {0x4c88b8, 0xd4e4ee, 0xf4f4f4, 0xfff2e4, 1.70f, 0xa4c0dc, 0x8098a8, 0xffffff, 0xa0b8d0},
     {0x5c80b0, 0xe4d8e4, 0xffdccc, 0xffdcc0, 1.45f, 0xa0b0d0, 0x8488a0, 0xfff0ec, 0xa0a8c8},
     {0x48589c, 0xdc9cb8, 0xffa49c, 0xff9c88, 1.20f, 0x8488b8, 0x686480, 0xffb8bc, 0x787ca8},
     {0x28346c, 0x9c6894, 0xe47c8c, 0xf47878, 0.60f, 0x58649c, 0x404460, 0xd08cac, 0x444c7c},
     {0x10204c, 0x44587c, 0x74688c, 0xa0d0ec, 0.05f, 0x3c5884, 0x203448, 0x7884a8, 0x203c5c}},
    // Dusty
    {{0x140c28, 0x44263c, 0x7c4844, 0xd0b8dc, 0.50f, 0x4c3c64, 0x281c2c, 0x8c6880, 0x2c1c3c},
     {0x2c2450, 0x8c4c58, 0xc06850, 0xd0b8dc, 0.05f, 0x5c4c74, 0x38283c, 0xb07880, 0x442c50},
     {0x544c84, 0xd87858, 0xff8c3c, 0xff8844, 0.80f, 0x887898, 0x684c50, 0xff9c6c, 0x7c5470},
     {0x6c74a0, 0xf0a474, 0xffb464, 0xffb070, 1.50f, 0xa494a8, 0x886458, 0xffc898, 0xa47880},
     {0x5c88a8, 0xecc094, 0xffdcac, 0xffe0b0, 2.00f, 0xaca8ac, 0x906c54, 0xffecd0, 0xb48c80},
     {0x4c88ac, 0xe8bc8c, 0xfce0b4, 0xffecc8, 2.25f, 0xacacb0, 0x947058, 0xfff4e0, 0xb49080},
     {0x5c7898, 0xecac78, 0xffc880, 0xffcc88, 2.00f, 0xb09c9c, 0x94644c, 0xffdcac, 0xac7c74},
     {0x544c78, 0xe86c3c, 0xff8828, 0xff8438, 1.70f, 0xa07890, 0x7c4844, 0xff9c58, 0x885064},
     {0x30204c, 0xac3838, 0xf85020, 0xff5830, 0.75f, 0x6c4c78, 0x4c2c3c, 0xe8604c, 0x502848},
     {0x1c1434, 0x642c44, 0x9c4840, 0xd0b8dc, 0.05f, 0x503c68, 0x2c1c30, 0x985c70, 0x341c40}},
};

// By full daylight: a closed sky, and a storm with a pale band over the horizon.
constexpr Look Closed{0x8290a0, 0xc0c8cd, 0xd6d8d4, 0xf0f2f4, 0.75f, 0xa4b2c0, 0x728088, 0xd0d6da, 0x8a97a6};
constexpr Look Stormy{0x222b38, 0x8fa0a0, 0xc2c4ac, 0xd8e0e4, 0.50f, 0x7e8e9c, 0x46545c, 0x5d6b76, 0x262f3c};

Color Seen(unsigned rgb) {
  auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
  return {part(16), part(8), part(0), 1};
}

SkyColors ColorsOf(const Look& look) {
  return {Seen(look.zenith),      Seen(look.horizon),    Seen(look.glow),
          Seen(look.sun),         look.strength,         Seen(look.skyLight),
          Seen(look.groundLight), Seen(look.cloudLight), Seen(look.cloudShade)};
}

}  // namespace

SkyColors SkyColors::Blend(const SkyColors& a, const SkyColors& b, float t) {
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

SkyColors SkyColors::Fair(Climate climate, float hour) {
  hour -= 24 * std::floor(hour / 24);
  const Look* day = Days[static_cast<int>(climate)];
  auto next = static_cast<int>(std::ranges::upper_bound(HoursOfLooks, hour) - HoursOfLooks);
  if (next == 0 || next > Looks) return ColorsOf(day[Night]);
  float before = HoursOfLooks[next - 1];
  return Blend(ColorsOf(day[next - 1]), ColorsOf(day[next % Looks]),
               (hour - before) / (HoursOfLooks[next] - before));
}

SkyColors SkyColors::Bad(float rain, const SkyColors& fair) {
  // Darker by night, and with a touch of the hour's own colour.
  SkyColors bad = Blend(ColorsOf(Closed), ColorsOf(Stormy), rain);
  auto brightness = [](const Color& c) { return 0.3f * c.r + 0.55f * c.g + 0.15f * c.b; };
  constexpr float darkest = 0.42f;  // ships are still to be told from water and air
  float day = Clamp(brightness(fair.horizon) * 1.2f, darkest, 1);
  auto tint = [&](const Color& color, const Color& hour) {
    return Lerp(color, hour * (brightness(color) / std::max(brightness(hour), 0.05f)), 0.3f) * day;
  };
  return {tint(bad.zenith, fair.zenith),
          tint(bad.horizon, fair.horizon),
          tint(bad.glow, fair.glow),
          tint(bad.sun, fair.sun),
          bad.strength * Clamp01(fair.strength * 1.5f),
          tint(bad.skyLight, fair.skyLight),
          tint(bad.groundLight, fair.groundLight),
          tint(bad.cloudLight, fair.cloudLight),
          tint(bad.cloudShade, fair.cloudShade)};
}
