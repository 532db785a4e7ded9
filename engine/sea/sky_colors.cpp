/*
 * Works out the sky's colours from tables of painted looks. Fair finds the two looks around an
 * hour in the climate's table and blends them. Bad and Misty start from colours already worked
 * out, so that storm and fog keep something of the hour. Sky::Colors calls them in that order:
 * Fair, then Bad with the fair colours, and Misty last, on the mixture of both. Nothing is stored
 * between calls.
 */
#include "engine/sea/sky_colors.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

// Colours as #RRGGBB, for short rows.
struct Look {
  // Strength is a plain factor beside the packed colours and may exceed 1; by midday it is above 2
  // in some climates.
  unsigned zenith, horizon, glow, sun;
  float strength;
  unsigned skyLight, groundLight, cloudLight, cloudShade;
};

// A painter's day in each climate: night, then the other hours in their order. Between two of them the
// colours blend.
constexpr float HoursOfLooks[] = {4, 5.4f, 6.1f, 7, 9, 12.5f, 16, 18, 19, 19.7f, 21.2f};
// There is one hour more than there are looks: at the last, 21.2, the night look is reached again.
// The looks at 5.4 and 19.7 stand where Sky::ToLight changes between moon and sun. Their strength
// is lower than that of their neighbours, which hides the jump in direction, so hours and
// strengths should move together with Sky::Stars.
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
     {0x44708c, 0xf4bc68, 0xffd058, 0xffb448, 1.65f, 0x96989c, 0x746850, 0xffd888, 0x8c8890},
     {0x28506c, 0xdc9c70, 0xffa848, 0xff9848, 0.80f, 0x708494, 0x4c5458, 0xf8b484, 0x54687c},
     {0x163c58, 0x64848c, 0xd09c70, 0xb4d0c0, 0.05f, 0x587c8c, 0x304850, 0xa0a8a4, 0x305468}},
    // Cold
    {{0x040e24, 0x143a4c, 0x2c5c70, 0xa0d0ec, 0.60f, 0x30587c, 0x142a38, 0x5488a0, 0x122a40},
     {0x142c44, 0x4c6c78, 0x88a494, 0xa0d0ec, 0.05f, 0x48688c, 0x2a4450, 0x7c98a4, 0x284458},
     {0x2c4c64, 0x8ca4a8, 0xd4d8b0, 0xe4dcb4, 0.70f, 0x708c9c, 0x506870, 0xbcc8c0, 0x506c80},
     {0x3c6078, 0xa4b8b8, 0xe8e8c8, 0xece8cc, 1.05f, 0x849cac, 0x647c84, 0xd4dcd4, 0x68849a},
     {0x3c6078, 0xa8bcc0, 0xdce4d8, 0xe8ece0, 1.20f, 0x88a4b4, 0x687f88, 0xd8e0e0, 0x6c889c},
     {0x34586f, 0xa0b6bc, 0xd8e4dc, 0xe8f0e8, 1.30f, 0x88a4b4, 0x647c88, 0xdce6e6, 0x66849a},
     {0x34546e, 0x9cb0b4, 0xdce0c8, 0xe8e8d0, 1.15f, 0x8098ac, 0x607880, 0xd0d8d4, 0x607c94},
     {0x2c3858, 0xb4b098, 0xe8dca4, 0xecdca8, 1.10f, 0x70849c, 0x586470, 0xccc4a8, 0x54607c},
     {0x1c2c50, 0x707c80, 0xc8bc8c, 0xdcd0a0, 0.70f, 0x5c7894, 0x3c5460, 0x98a09c, 0x344868},
     {0x0c2040, 0x305c6c, 0x5c9484, 0xa0d0ec, 0.05f, 0x44688c, 0x24404c, 0x588490, 0x1c3c58}},
    // Dusty
    {{0x0a1030, 0x2a3358, 0x5a5470, 0xb0c0f0, 0.55f, 0x384c7c, 0x1a2238, 0x6a749e, 0x1a2348},
     {0x1e2a58, 0x7c5868, 0xc06c58, 0xb0c0f0, 0.05f, 0x48588a, 0x283048, 0xa47c90, 0x34325a},
     {0x544c84, 0xd87858, 0xff8c3c, 0xff8844, 0.80f, 0x887898, 0x684c50, 0xff9c6c, 0x7c5470},
     {0x5878a8, 0xf0b894, 0xffc488, 0xffbc84, 1.50f, 0x9c9cb4, 0x88706c, 0xffd8b8, 0xa48890},
     {0x3478b8, 0xecccac, 0xfce4c4, 0xffe8cc, 2.05f, 0xa4b0c8, 0x907c70, 0xfff0e4, 0xbc9c98},
     {0x2474bc, 0xecd0b4, 0xfce8d0, 0xfff0dc, 2.35f, 0xa4b4d0, 0x948074, 0xfff8f0, 0xc0a09c},
     {0x4878a8, 0xecc8a0, 0xffdca4, 0xffdca8, 2.05f, 0xacacb8, 0x94786c, 0xffe8cc, 0xb09490},
     {0x504c7c, 0xe87848, 0xff9030, 0xff8c40, 1.70f, 0xa08098, 0x7c5050, 0xffa468, 0x885468},
     {0x342c60, 0xb4544c, 0xf86834, 0xff7040, 0.95f, 0x8c7098, 0x60485c, 0xe87868, 0x54345c},
     {0x16224e, 0x56466a, 0x9c5c5a, 0xb0c0f0, 0.20f, 0x546898, 0x2a344e, 0x8c7090, 0x2a2c56}},
};

// By full daylight: a closed sky, and a storm with a pale band over the horizon.
constexpr Look Closed{0x8290a0, 0xc0c8cd, 0xd6d8d4, 0xf0f2f4, 0.75f, 0xa4b2c0, 0x728088, 0xd0d6da, 0x8a97a6};
constexpr Look Stormy{0x222b38, 0x7d8d92, 0xa8b0a8, 0xd8e0e4, 0.50f, 0x7e8e9c, 0x46545c, 0x5d6b76, 0x262f3c};

// The weights add up to 1, so a grey keeps its own value and white gives 1.
float Brightness(const Color& c) { return 0.3f * c.r + 0.55f * c.g + 0.15f * c.b; }

// 0xf4c4b4 becomes 244, 196 and 180 over 255, or about 0.96, 0.77 and 0.71. The shift binds
// tighter than the mask.
Color Seen(unsigned rgb) {
  auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
  return {part(16), part(8), part(0), 1};
}

// Values go by position, in the order of SkyColors' members; two colours exchanged here would
// still compile. The looks have no ceiling of their own, so it starts as the clouds' shade.
SkyColors ColorsOf(const Look& look) {
  return {Seen(look.zenith),     Seen(look.horizon),   Seen(look.glow),        Seen(look.sun),
          look.strength,         Seen(look.skyLight),  Seen(look.groundLight), Seen(look.cloudLight),
          Seen(look.cloudShade), Seen(look.cloudShade)};
}

}  // namespace

// With t at 0 this is `a`, at 1 `b`. A member added to SkyColors needs its row here too, or
// blending loses it.
SkyColors SkyColors::Blend(const SkyColors& a, const SkyColors& b, float t) {
  return {Lerp(a.zenith, b.zenith, t),
          Lerp(a.horizon, b.horizon, t),
          Lerp(a.glow, b.glow, t),
          Lerp(a.sun, b.sun, t),
          Lerp(a.strength, b.strength, t),
          Lerp(a.skyLight, b.skyLight, t),
          Lerp(a.groundLight, b.groundLight, t),
          Lerp(a.cloudLight, b.cloudLight, t),
          Lerp(a.cloudShade, b.cloudShade, t),
          Lerp(a.ceiling, b.ceiling, t)};
}

SkyColors SkyColors::Fair(Climate climate, float hour) {
  // Brings any hour into one day: 25.5 becomes 1.5, and -1 becomes 23.
  hour -= 24 * std::floor(hour / 24);
  // The climate's number picks the table, so the tables must keep the order of the enum.
  const Look* day = Days[static_cast<int>(climate)];
  // The first look later than the hour. At 8 it is index 4, the look of 9 o'clock; an hour equal
  // to an entry counts as past it.
  auto next = static_cast<int>(std::ranges::upper_bound(HoursOfLooks, hour) - HoursOfLooks);
  // Before 4 and from 21.2 on, the night stays as it is, and there is no pair to blend.
  if (next == 0 || next > Looks) return ColorsOf(day[Night]);
  float before = HoursOfLooks[next - 1];
  // At 8 the looks of 7 and 9 are mixed half and half. After 19.7 `next` is 10, which wraps to the
  // night look at 0.
  return Blend(ColorsOf(day[next - 1]), ColorsOf(day[next % Looks]),
               (hour - before) / (HoursOfLooks[next] - before));
}

// Rain from 0 to 1 leads from Closed to Stormy. Both are painted for daylight, so the fair colours
// must be those of the same hour.
SkyColors SkyColors::Bad(float rain, const SkyColors& fair) {
  // Darker by night, and with a touch of the hour's own colour.
  SkyColors bad = Blend(ColorsOf(Closed), ColorsOf(Stormy), rain);
  constexpr float darkest = 0.75f;  // ships are still to be told from water and air
  // The warm noon's horizon has a brightness of about 0.81 and gives 0.97; the warm night's, about
  // 0.21, is held at 0.75.
  float day = Clamp(Brightness(fair.horizon) * 1.2f, darkest, 1);
  // The hour's colour is first scaled to the brightness of the bad one, so that the fifth of it
  // mixed in shifts the hue and `day` alone darkens. The floor of 0.05 keeps a nearly black hour
  // from blowing up the quotient.
  auto tint = [&](const Color& color, const Color& hour) {
    return Lerp(color, hour * (Brightness(color) / std::max(Brightness(hour), 0.05f)), 0.2f) * day;
  };
  // Light keeps its full bad-weather strength while the fair one is at least 2/3. At 0.05, near
  // dawn, only 0.075 of it is left.
  return {tint(bad.zenith, fair.zenith),
          tint(bad.horizon, fair.horizon),
          tint(bad.glow, fair.glow),
          tint(bad.sun, fair.sun),
          bad.strength * Clamp01(fair.strength * 1.5f),
          tint(bad.skyLight, fair.skyLight),
          tint(bad.groundLight, fair.groundLight),
          tint(bad.cloudLight, fair.cloudLight),
          tint(bad.cloudShade, fair.cloudShade),
          tint(bad.ceiling, fair.cloudShade)};
}

SkyColors SkyColors::Misty(const SkyColors& clear) {
  // Fog is white by day, and takes a little of the hour's colour.
  float bright = Brightness(clear.horizon);
  // The white follows the horizon's brightness: at 0.5 it is scaled by 0.48. The 0.08 leaves fog a
  // faint light of its own when the horizon is black.
  auto pale = [&](const Color& color) {
    constexpr Color white{0.97f, 1, 1.02f, 1};
    return Lerp(color, white * (0.08f + 0.8f * bright), 0.8f);
  };
  // Colours not set below, those of the clouds and the ceiling, stay as they were.
  SkyColors misty = clear;
  // Comes first, because zenith, sky light and ground light are mixed from it below.
  // Sky::LightScene also hands the horizon to Scenery as the fog's colour.
  misty.horizon = pale(clear.horizon);
  misty.glow = pale(clear.glow) * 1.05f;
  // Only 15 percent of the clear zenith is left, so the sky is nearly even from the horizon up.
  misty.zenith = Lerp(misty.horizon, clear.zenith, 0.15f);
  // A noon strength of 2.3 falls to about 1.04.
  misty.strength *= 0.45f;
  misty.sun = pale(clear.sun);
  // Drawn towards the fog's colour and then dimmed by a quarter, whereas the ground's light is
  // only drawn towards it.
  misty.skyLight = Lerp(clear.skyLight, misty.horizon, 0.4f) * 0.75f;
  misty.groundLight = Lerp(clear.groundLight, misty.horizon, 0.3f);
  return misty;
}
