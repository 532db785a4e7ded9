/*
 * Shapes a ship from a few smooth curves and then builds her from flat pieces. A point on her side
 * is given by `u` along her length and a share up her planks; Sheer, Rail, Keel and Breadth feed
 * Height and HalfBreadth, which turn such a pair into a place. Stations and Strips cut that
 * surface into a grid, Planks and DeckBetween fill it, and OnPlanks finds places on the same flat
 * pieces. Nothing is cached, and the measures are held by reference, so they have to outlive the
 * hull.
 */
#include "tools/shipwright/hull.h"

#include <algorithm>

namespace {

// The material draws a seam around each square of the picture.
constexpr float PlankLength = 0.17f, SidePlank = 0.012f, DeckPlank = 0.009f;
// The planks above this one reach up to the rail.
constexpr float TopStrake = 0.8f;
// Between these two the sea has wetted her planks.
constexpr float Waterline = 0.02f, Wet = 0.24f;

}  // namespace

// Lowest at 0.45 of the length. The bow gains 0.81 of `m.sheer` and the stern 1.21.
float Hull::Sheer(float u) const {
  float end = (u - 0.45f) * 2;
  return m.freeboard * (1 + m.sheer * end * end);
}

// The raised decks add up: the poop begins behind the quarterdeck's start and so stands on top of
// it.
float Hull::Rail(float u) const {
  return Sheer(u) + m.forecastle * (1 - SmoothStep(ForecastleEnd, ForecastleEnd + StepLength, u)) +
         m.quarterdeck * SmoothStep(QuarterdeckStart, QuarterdeckStart + StepLength, u) +
         m.poop * SmoothStep(PoopStart, PoopStart + StepLength, u);
}

float Hull::Keel(float u) const {
  // Between 0.16 and 0.86 both terms are 0 and the keel is level. At the bow it climbs to 0.75 of
  // the freeboard, above the water; at the stern it comes up by half the draught.
  float stem = std::pow(1 - Clamp01(u / 0.16f), 2.4f), stern = std::pow(Clamp01((u - 0.86f) / 0.14f), 2.0f);
  return -m.draught + stem * (m.draught + m.freeboard * 0.75f) + stern * m.draught * 0.5f;
}

float Hull::Breadth(float u) const {
  // A bluff bow is full sooner: at 0.42 of the length for a bluffness of 0, at 0.22 for 1.
  float entry = 0.42f - 0.2f * m.bluff;
  float bow = std::pow(std::sin(Clamp01(u / entry) * Pi / 2), 0.9f - 0.35f * m.bluff);
  float run = Clamp01((u - 0.55f) / 0.45f);
  // The narrower of bow and stern wins. At the very stern the share left is `m.transom`.
  return m.beam / 2 * std::min(bow, 1 - (1 - m.transom) * run * run);
}

float Hull::HalfBreadth(float u, float height) const {
  float keel = Keel(u), full = m.freeboard * 0.35f;
  if (height <= keel) return 0;
  // Near the stem the keel is higher than `full`, so the divisor is held at 0.001 to stay
  // positive.
  float rise = Clamp01((height - keel) / std::max(full - keel, 0.001f));
  // Sharp at the ends, round in the middle; the sides lean in above the widest place.
  float ends = SmoothStep(0.3f, 0.0f, u) * 0.9f + SmoothStep(0.75f, 1.0f, u) * 0.45f;
  // Halfway up to the widest place, the side has 0.75 of its breadth amidships, but 0.4 at the
  // bow.
  float side = std::pow(rise, 0.42f + ends);
  float lean = 1 - 0.14f * Clamp01((height - full) / (m.freeboard * 2.2f)) * SmoothStep(0.05f, 0.35f, u);
  return Breadth(u) * side * lean;
}

float Hull::Height(float u, float share) const {
  if (share <= -1) return Keel(u);
  // The lowest strips follow the water, the middle ones the sheer.
  if (share < 0.1f) return std::max(share * (share < 0 ? m.draught : m.freeboard), Keel(u));
  // Chosen so that the pieces meet: at 0.1 both give a tenth of the freeboard, at TopStrake both
  // give 0.84 of the sheer.
  float low = 0.1f * m.freeboard, high = Sheer(u) * 0.84f;
  float height = share <= TopStrake ? Lerp(low, high, (share - 0.1f) / (TopStrake - 0.1f))
                                    : Lerp(high, Rail(u), (share - TopStrake) / (1 - TopStrake));
  // Near the stem the keel rises through the lower lines; they end up on it instead of passing
  // below.
  return std::max(height, Keel(u));
}

Vec3 Hull::BowspritTip() const {
  return BowspritFoot() + Vec3{0, 0.36f, -1}.Normalized() * (m.bowsprit + m.length * 0.05f);
}

float Hull::GunShare(int deck) const {
  // Three decks give 0.28, 0.475 and 0.67. A single deck is handled apart, as it would divide by
  // zero.
  return m.decks == 1 ? 0.6f : Lerp(0.28f, 0.67f, static_cast<float>(deck) / static_cast<float>(m.decks - 1));
}

Pose Hull::Chaser(bool atBow, float side) const {
  float barrel = PortSize() * 2;
  if (!atBow) return {OnSide(1, m.freeboard * 0.6f, side * 0.5f) + Forward * barrel, {}};
  // A bow chaser has to look over the rail, which rises toward the stem.
  return {OnSide(0.06f, Rail(0.02f) + barrel * 0.15f, side * 0.7f) - Forward * barrel, Quat::Yaw(180)};
}

float Hull::PortSize() const { return m.decks == 1 ? 0.019f : 0.021f; }

std::vector<Vec3> Hull::GunPorts(float side) const {
  std::vector<Vec3> ports;
  for (int deck = 0; deck < m.decks; ++deck)
    for (int i = 0; i < m.guns; ++i) {
      // Decks are staggered by half the distance between guns. With ten guns, the first ports are
      // at 0.239 and 0.270.
      float along = static_cast<float>(i) + (deck % 2 ? 0.8f : 0.3f);
      float u = 0.22f + 0.62f * along / static_cast<float>(m.guns);
      ports.push_back(OnSide(u, Height(u, GunShare(deck)), side));
    }
  return ports;
}

// ---- planks

float Hull::StemAt(float share) const {
  // Halves the stretch from 0 to 0.16 sixteen times, toward the place where the line leaves the
  // keel. `aft` is returned, on the side where the line is already above it.
  float ahead = 0, aft = 0.16f;
  for (int i = 0; i < 16; ++i) {
    float middle = (ahead + aft) / 2;
    (Height(middle, share) > Keel(middle) ? aft : ahead) = middle;
  }
  return aft;
}

std::vector<float> Hull::Stations(Grain grain) const {
  std::vector<float> stations = {0, StemAt(Waterline), 0.04f, 0.12f, 0.28f, 0.45f, 0.72f, 1};
  if (grain == Grain::Near)
    stations.insert(stations.end(), {0.015f, StemAt(Wet), 0.08f, ForecastleEnd, 0.36f, 0.54f,
                                     QuarterdeckStart, PoopStart, 0.92f});
  auto step = [&](float height, float at) {
    // A pair of stations holds the rail's jump within StepLength; without them it would be a long
    // ramp.
    if (height > 0) stations.insert(stations.end(), {at, at + StepLength});
  };
  step(m.forecastle, ForecastleEnd);
  step(m.quarterdeck, QuarterdeckStart);
  step(m.poop, PoopStart);
  std::ranges::sort(stations);
  // ForecastleEnd and its like can come in twice. A double station would make a stretch of no
  // length, and OnPlanks divides by that length.
  stations.erase(std::unique(stations.begin(), stations.end()), stations.end());
  return stations;
}

// A coloured band for each gun deck.
std::vector<Hull::Strip> Hull::Strips(Grain grain) const {
  std::vector<Strip> strips = {{-1, -0.45f, Darker(m.bottom, 0.85f)}, {-0.45f, Waterline, m.bottom}};
  // Each strip starts where the last one ended, so no gap can open between them.
  auto upTo = [&](float share, const Color& color) { strips.push_back({strips.back().to, share, color}); };
  bool isNear = grain == Grain::Near;
  if (isNear) upTo(Wet, m.cursed ? m.gold : Darker(m.hull, 0.5f));
  float half = m.decks == 1 ? 0.15f : m.decks == 2 ? 0.1f : 0.07f;
  for (int deck = 0; deck < m.decks; ++deck) {
    // With one deck, seen from near, the hull's colour ends at 0.39, a line of trim at 0.45 and
    // the gun band at 0.75.
    if (isNear && m.decks == 1) upTo(GunShare(deck) - half - 0.06f, m.hull);
    upTo(GunShare(deck) - half, isNear && m.decks == 1 ? m.trim : m.hull);
    upTo(GunShare(deck) + half, m.band);
  }
  upTo(TopStrake, m.trim);
  upTo(1, m.top);
  return strips;
}

Corner Hull::Planked(float u, float share, float side) const {
  float y = Height(u, share);
  // Dividing by the sheer bends the rows of planks along with it, so one row keeps its number from
  // bow to stern.
  return {OnSide(u, y, side), {Z(u) / PlankLength, y / Sheer(u) * m.freeboard / SidePlank}};
}

// Searches the grid of the near hull, so a place found here needn't lie on a far one. Above the
// rail it gives the rail.
Vec3 Hull::OnPlanks(float u, float height, float side) const {
  std::vector<float> stations = Stations(Grain::Near);
  size_t aft = 1;
  while (aft + 1 < stations.size() && stations[aft] < u) ++aft;
  const float fore = stations[aft - 1], along = (u - fore) / (stations[aft] - fore);
  auto on = [&](float share) {
    return Lerp(Planked(fore, share, side).position, Planked(stations[aft], share, side).position, along);
  };
  for (const Strip& strip : Strips(Grain::Near)) {
    Vec3 low = on(strip.from), high = on(strip.to);
    // A strip squeezed flat against the stem has no height; the small floor avoids dividing by
    // zero.
    if (height <= high.y) return Lerp(low, high, (height - low.y) / std::max(high.y - low.y, 1e-5f));
  }
  return on(1);
}

void Hull::Planks(Part& part, const std::vector<float>& stations, const std::vector<Strip>& strips) const {
  for (const Strip& strip : strips) {
    for (float side : BothSides)
      for (size_t s = 0; s + 1 < stations.size(); ++s) {
        float fore = stations[s], aft = stations[s + 1];
        Corner quad[] = {Planked(fore, strip.from, side), Planked(aft, strip.from, side),
                         Planked(aft, strip.to, side), Planked(fore, strip.to, side)};
        // The direction leans ahead near the bow, where the planks turn in to the stem.
        part.Face(quad, {side, -0.3f, fore < 0.1f ? -0.6f : 0}, strip.color);
      }
    Corner transom[] = {Planked(1, strip.from, -1), Planked(1, strip.from, 1), Planked(1, strip.to, 1),
                        Planked(1, strip.to, -1)};
    part.Face(transom, Forward, strip.color);
  }
}

void Hull::DeckBetween(Part& part, float fore, float aft, Grain grain) const {
  constexpr float thick = 0.006f;
  // The far hull throws the near one's shadow, so it has to stay inside of it.
  float sunk = grain == Grain::Far ? 0.006f : 0;
  auto edge = [&](float u, float side, float height, float in) {
    // Stops at the middle line, or the two sides would cross where the bow is narrower than the
    // planks are thick. A negative `in` reaches outside the hull.
    return Vec3{side * std::max(HalfBreadth(u, height) - in, 0.0f), height, Z(u)};
  };
  // Steeper than 45 degrees, it is the front of a raised deck: its picture then runs by height,
  // since z hardly changes.
  bool isStep = std::fabs(Deck(aft) - Deck(fore)) > Z(aft) - Z(fore);
  auto floor = [&](float u, float side) {
    Vec3 place = edge(u, side, Deck(u) - sunk, thick);
    return Corner{place, {(isStep ? place.y : place.z) / PlankLength, place.x / DeckPlank}};
  };
  Corner deck[] = {floor(fore, -1), floor(aft, -1), floor(aft, 1), floor(fore, 1)};
  // Where the deck rises toward the stern, this direction turns to the bow, as the front of the
  // quarterdeck does.
  part.Face(deck, {0, 1, (Deck(fore) - Deck(aft)) * 10}, isStep ? m.top : m.deck);

  for (float side : BothSides) {
    auto inner = [&](float u, float height) {
      return Corner{edge(u, side, height, thick),
                    {Z(u) / PlankLength, (height - Deck(u)) / DeckPlank + 0.5f}};
    };
    Corner wall[] = {inner(fore, Deck(fore) - sunk), inner(aft, Deck(aft) - sunk), inner(aft, Rail(aft)),
                     inner(fore, Rail(fore))};
    part.Face(wall, {-side, 0, 0}, m.top);
    if (grain == Grain::Far) continue;
    auto rail = [&](float u) {
      Vec3 out = edge(u, side, Rail(u), -0.003f), in = edge(u, side, Rail(u), thick + 0.002f),
           up = Up * 0.002f;
      return std::vector<Vec3>{out - up, out + up, in + up, in - up};
    };
    part.Loft({rail(fore), rail(aft)}, m.Timber(), false);
  }
}

void Hull::Build(Part& part, Grain grain) const {
  std::vector<float> stations = Stations(grain);
  Planks(part, stations, Strips(grain));
  for (size_t s = 0; s + 1 < stations.size(); ++s) DeckBetween(part, stations[s], stations[s + 1], grain);
  // Planks gives the stern its outer face; this is the inner one, from deck to rail.
  part.Face({OnDeck(1, -1), OnDeck(1, 1), OnSide(1, Rail(1), 1), OnSide(1, Rail(1), -1)}, -Forward, m.top);
}
