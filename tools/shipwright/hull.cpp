#include "tools/shipwright/hull.h"

#include <algorithm>
#include <random>

namespace {

float Smooth(float from, float to, float x) {
  float t = Clamp01((x - from) / (to - from));
  return t * t * (3 - 2 * t);
}

// Where the raised decks begin.
constexpr float ForecastleEnd = 0.2f, QuarterdeckStart = 0.62f, PoopStart = 0.82f, StepLength = 0.012f;

const Color glass{1.0f, 0.82f, 0.42f}, iron{0.15f, 0.15f, 0.17f}, charred{0.05f, 0.04f, 0.04f},
    splinter{0.80f, 0.62f, 0.38f};

Color Darker(const Color& color, float by) { return {color.r * by, color.g * by, color.b * by, color.a}; }

}  // namespace

float Hull::Sheer(float u) const {
  float end = (u - 0.45f) * 2;
  return m.freeboard * (1 + m.sheer * end * end);
}

float Hull::Rail(float u) const {
  return Sheer(u) + m.forecastle * (1 - Smooth(ForecastleEnd, ForecastleEnd + StepLength, u)) +
         m.quarterdeck * Smooth(QuarterdeckStart, QuarterdeckStart + StepLength, u) +
         m.poop * Smooth(PoopStart, PoopStart + StepLength, u);
}

float Hull::Keel(float u) const {
  float stem = std::pow(1 - Clamp01(u / 0.16f), 2.4f), stern = std::pow(Clamp01((u - 0.86f) / 0.14f), 2.0f);
  return -m.draught + stem * (m.draught + m.freeboard * 0.75f) + stern * m.draught * 0.9f;
}

float Hull::Breadth(float u) const {
  float entry = 0.42f - 0.2f * m.bluff;
  float bow = std::pow(std::sin(Clamp01(u / entry) * Pi / 2), 0.9f - 0.35f * m.bluff);
  float run = Clamp01((u - 0.55f) / 0.45f);
  return m.beam / 2 * std::min(bow, 1 - (1 - m.transom) * run * run);
}

float Hull::HalfBreadth(float u, float height) const {
  float keel = Keel(u), full = m.freeboard * 0.35f;
  if (height <= keel) return 0;
  float rise = Clamp01((height - keel) / std::max(full - keel, 0.001f));
  // Sharp at the ends, round in the middle; the sides lean in above the widest place.
  float ends = Smooth(0.3f, 0.0f, u) * 0.9f + Smooth(0.75f, 1.0f, u) * 0.45f;
  float side = std::pow(rise, 0.42f + ends);
  float lean = 1 - 0.14f * Clamp01((height - full) / (m.freeboard * 2.2f)) * Smooth(0.05f, 0.35f, u);
  return Breadth(u) * side * lean;
}

std::vector<float> Hull::Stations(bool near) const {
  std::vector<float> stations = near ? std::vector<float>{0,     0.015f, 0.04f, 0.08f, 0.13f, 0.2f,  0.28f,
                                                          0.38f, 0.5f,   0.62f, 0.72f, 0.82f, 0.92f, 1}
                                     : std::vector<float>{0, 0.04f, 0.12f, 0.24f, 0.5f, 0.8f, 1};
  auto step = [&](float height, float at) {
    if (height > 0) stations.push_back(at), stations.push_back(at + StepLength);
  };
  step(m.forecastle, ForecastleEnd);
  step(m.quarterdeck, QuarterdeckStart);
  step(m.poop, PoopStart);
  std::sort(stations.begin(), stations.end());
  stations.erase(std::unique(stations.begin(), stations.end()), stations.end());
  return stations;
}

std::vector<Hull::Strip> Hull::Strips(bool near) const {
  Color planks = m.hull, band = m.band.WithAlpha(0), trim = m.trim;
  if (!near)
    return {{-1, -0.35f, m.bottom},
            {-0.35f, 0.06f, m.bottom},
            {0.06f, 0.42f, planks},
            {0.42f, 0.74f, band},
            {0.74f, 1, trim}};
  return {{-1, -0.55f, Darker(m.bottom, 0.85f)},
          {-0.55f, -0.12f, m.bottom},
          {-0.12f, 0.08f, m.bottom},
          {0.08f, 0.12f, Color{0.9f, 0.86f, 0.74f}},
          {0.12f, 0.40f, planks},
          {0.40f, 0.46f, trim},
          {0.46f, 0.74f, band},
          {0.74f, 0.80f, trim},
          {0.80f, 1, Darker(planks, 0.8f)}};
}

float Hull::Height(float u, float share) const {
  // The lowest strips follow the water, the middle ones the sheer, the topmost reaches up to the rail.
  if (share < 0.1f) return std::max(share * (share < 0 ? m.draught : m.freeboard), Keel(u));
  constexpr float middle = 0.8f;
  float low = 0.1f * m.freeboard, high = Sheer(u) * 0.87f;
  float height = share <= middle ? Lerp(low, high, (share - 0.1f) / (middle - 0.1f))
                                 : Lerp(high, Rail(u), (share - middle) / (1 - middle));
  return std::max(height, Keel(u));
}

void Hull::Planks(Part& part, const std::vector<float>& stations, const std::vector<Strip>& strips) const {
  for (float side : {1.0f, -1.0f})
    for (size_t s = 0; s + 1 < stations.size(); ++s)
      for (const Strip& strip : strips) {
        auto corner = [&](float u, float share) {
          float y = share <= -1 ? Keel(u) : Height(u, share);
          return Vec3{side * HalfBreadth(u, y), y, Z(u)};
        };
        float a = stations[s], b = stations[s + 1];
        Vec3 quad[] = {corner(a, strip.from), corner(b, strip.from), corner(b, strip.to),
                       corner(a, strip.to)};
        // Twisted planks show as two flat ones.
        Vec3 out{side, -0.3f, a < 0.1f ? -0.6f : 0};
        part.Face({quad[0], quad[1], quad[2]}, out, strip.color);
        part.Face({quad[0], quad[2], quad[3]}, out, strip.color);
      }
}

void Hull::DeckAndBulwarks(Part& part, const std::vector<float>& stations) const {
  float thick = m.beam * 0.025f;
  for (size_t s = 0; s + 1 < stations.size(); ++s) {
    float a = stations[s], b = stations[s + 1];
    auto edge = [&](float u, float side, float height, float in) {
      return Vec3{side * std::max(HalfBreadth(u, height) - in, 0.0f), height, Z(u)};
    };
    bool isStep = std::fabs(Deck(b) - Deck(a)) > m.freeboard * 0.2f;
    part.Face({edge(a, -1, Deck(a), thick), edge(b, -1, Deck(b), thick), edge(b, 1, Deck(b), thick),
               edge(a, 1, Deck(a), thick)},
              {0, 1, isStep ? (Deck(b) > Deck(a) ? -0.2f : 0.2f) : 0},
              isStep ? Darker(m.hull, 1.25f) : m.deck);
    for (float side : {1.0f, -1.0f}) {
      part.Face({edge(a, side, Deck(a), thick), edge(b, side, Deck(b), thick), edge(b, side, Rail(b), thick),
                 edge(a, side, Rail(a), thick)},
                {-side, 0, 0}, Darker(m.band, 0.75f));
      part.Face({edge(a, side, Rail(a), thick), edge(b, side, Rail(b), thick),
                 edge(b, side, Rail(b), -thick * 0.4f), edge(a, side, Rail(a), -thick * 0.4f)},
                {0, 1, 0}, m.trim);
    }
  }
}

void Hull::Stern(Part& part, const std::vector<Strip>& strips, bool near) const {
  for (const Strip& strip : strips) {
    auto corner = [&](float side, float share) {
      float y = share <= -1 ? Keel(1) : Height(1, share);
      return Vec3{side * HalfBreadth(1, y), y, Z(1)};
    };
    part.Face({corner(-1, strip.from), corner(1, strip.from), corner(1, strip.to), corner(-1, strip.to)},
              {0, 0, 1}, strip.color);
  }
  float rail = Rail(1), half = HalfBreadth(1, rail);
  part.Box({0, -m.draught * 0.2f, Z(1) + m.length * 0.012f},
           {m.beam * 0.04f, m.draught * 1.5f, m.length * 0.035f}, m.trim);
  if (!near) return;

  // Windows of the cabins, a row for each raised deck, with golden frames.
  int rows = 1 + (m.quarterdeck > 0) + (m.poop > 0);
  for (int row = 0; row < rows; ++row) {
    float share = 0.52f + 0.4f * (static_cast<float>(row) + 0.5f) / static_cast<float>(rows);
    float y = Height(1, share), width = HalfBreadth(1, y) * 1.6f,
          height = rail * 0.26f / static_cast<float>(rows) * 1.3f;
    int count = std::max(3, static_cast<int>(width / (height * 1.05f)));
    part.Box({0, y - height * 0.72f, Z(1)}, {width * 1.14f, height * 0.22f, m.length * 0.03f}, m.gold);
    part.Box({0, y + height * 0.72f, Z(1)}, {width * 1.14f, height * 0.16f, m.length * 0.022f}, m.gold);
    for (int i = 0; i < count; ++i) {
      float x = ((static_cast<float>(i) + 0.5f) / static_cast<float>(count) - 0.5f) * width;
      part.Box({x, y, Z(1)}, {width / static_cast<float>(count) * 0.62f, height, m.length * 0.014f}, glass);
    }
  }
  // A carved board over the stern, and its lanterns.
  part.Face({{-half, rail, Z(1)},
             {half, rail, Z(1)},
             {half * 0.62f, rail + m.freeboard * 0.22f, Z(1)},
             {-half * 0.62f, rail + m.freeboard * 0.22f, Z(1)}},
            {0, 0, 1}, m.gold);
  part.Face({{-half, rail, Z(1)},
             {half, rail, Z(1)},
             {half * 0.62f, rail + m.freeboard * 0.22f, Z(1)},
             {-half * 0.62f, rail + m.freeboard * 0.22f, Z(1)}},
            {0, 0, -1}, m.trim);
  for (int i = 0; i < m.lanterns; ++i) {
    float x = m.lanterns == 1
                  ? 0
                  : half * 0.7f * (static_cast<float>(i) / static_cast<float>(m.lanterns - 1) * 2 - 1);
    Vec3 foot{x, rail + m.freeboard * 0.15f, Z(1)},
        head = foot + Vec3{0, m.freeboard * 0.3f, m.length * 0.012f};
    part.Pole(foot, head, m.beam * 0.008f, m.beam * 0.008f, 4, m.trim);
    part.Pole(head, head + Vec3{0, m.beam * 0.07f, 0}, m.beam * 0.02f, m.beam * 0.032f, 6, glass);
    part.Pole(head + Vec3{0, m.beam * 0.07f, 0}, head + Vec3{0, m.beam * 0.1f, 0}, m.beam * 0.036f, 0.001f, 6,
              m.gold);
  }
}

Vec3 Hull::BowspritFoot() const { return {0, Rail(0.05f) - Bulwark() * 0.4f, Z(0.06f)}; }
Vec3 Hull::BowspritTip() const {
  return BowspritFoot() + Vec3{0, 0.36f, -1}.Normalized() * (m.bowsprit + m.length * 0.05f);
}

void Hull::Bow(Part& part) const {
  if (m.bowsprit <= 0) return;
  // The head: knees that carry a figure below the bowsprit.
  float y = Rail(0) - Bulwark(), reach = m.length * 0.075f, thick = m.beam * 0.035f;
  Vec3 tip{0, y + m.freeboard * 0.08f, Z(0) - reach};
  for (float side : {1.0f, -1.0f}) {
    part.Face({{side * thick, y - m.freeboard * 0.5f, Z(0.03f)},
               {side * thick, y + m.freeboard * 0.1f, Z(0.02f)},
               tip},
              {side, 0, -0.2f}, m.trim);
    part.Face({{side * m.beam * 0.12f, y + m.freeboard * 0.12f, Z(0.045f)},
               {side * thick, y + m.freeboard * 0.02f, Z(0.02f)},
               tip},
              {side * 0.4f, 1, -0.2f}, m.gold);
  }
  float size = m.beam * 0.07f;
  part.Pole(tip + Vec3{0, -size, size * 0.2f}, tip + Vec3{0, size * 0.9f, -size * 0.5f}, size * 0.34f,
            size * 0.5f, 6, m.gold);
  part.Pole(tip + Vec3{0, size * 0.9f, -size * 0.5f}, tip + Vec3{0, size * 1.7f, -size * 0.8f}, size * 0.36f,
            size * 0.2f, 6, m.gold);
  if (m.ram)
    part.Pole({0, 0, Z(0.04f)}, {0, -m.draught * 0.1f, Z(0) - m.length * 0.1f}, m.beam * 0.09f, 0.002f, 6,
              iron);
  if (!m.horns) return;
  for (float side : {1.0f, -1.0f}) {
    Vec3 root{side * m.beam * 0.2f, Rail(0.04f), Z(0.05f)},
        bend = root + Vec3{side * m.beam * 0.3f, m.freeboard * 0.8f, -m.length * 0.05f};
    part.Pole(root, bend, m.beam * 0.06f, m.beam * 0.04f, 6, Color{0.85f, 0.8f, 0.68f});
    part.Pole(bend, bend + Vec3{-side * m.beam * 0.05f, m.freeboard * 1.0f, -m.length * 0.07f},
              m.beam * 0.04f, 0.002f, 6, Color{0.85f, 0.8f, 0.68f});
  }
}

void Hull::Fittings(Part& part) const {
  auto on = [&](float u, float x, float up) { return Vec3{x, Deck(u) + up, Z(u)}; };
  float unit = m.beam * 0.1f;
  // Hatches with gratings along the waist.
  for (float u : {0.36f, 0.47f, 0.56f}) {
    part.Box(on(u, 0, unit * 0.1f), {unit * 2.2f, unit * 0.25f, unit * 1.7f}, Darker(m.hull, 1.2f));
    part.Box(on(u, 0, unit * 0.2f), {unit * 1.8f, unit * 0.15f, unit * 1.3f}, charred);
  }
  // The capstan, the wheel, and a boat on its chocks where there is room.
  part.Pole(on(0.29f, 0, 0), on(0.29f, 0, unit * 0.9f), unit * 0.35f, unit * 0.5f, 8, m.hull);
  float wheel = m.quarterdeck > 0 ? 0.68f : 0.85f;
  part.Box(on(wheel, 0, unit * 0.45f), {unit * 0.3f, unit * 0.9f, unit * 0.3f}, m.hull);
  for (int spoke = 0; spoke < 4; ++spoke) {
    float angle = static_cast<float>(spoke) * Pi / 4;
    Vec3 reach = Vec3{std::cos(angle), std::sin(angle), 0} * (unit * 0.75f),
         hub = on(wheel, 0, unit * 0.95f) + Vec3{0, 0, -unit * 0.25f};
    part.Pole(hub - reach, hub + reach, unit * 0.07f, unit * 0.07f, 4, m.gold);
  }
  if (m.length > 1.3f) {
    std::vector<std::vector<Vec3>> rings;
    for (float t : {0.0f, 0.25f, 0.75f, 1.0f}) {
      float wide = unit * (t == 0 ? 0.05f : t == 1 ? 0.5f : 0.8f);
      Vec3 middle = on(0.415f + (t - 0.5f) * 0.12f, unit * 1.9f, unit * 0.25f);
      rings.push_back({middle + Vec3{-wide, unit * 0.7f, 0}, middle + Vec3{-wide * 0.5f, 0, 0},
                       middle + Vec3{wide * 0.5f, 0, 0}, middle + Vec3{wide, unit * 0.7f, 0}});
    }
    part.Loft(rings, Color{0.9f, 0.88f, 0.8f});
  }
  // Doors of the cabin below the quarterdeck, and stairs to it.
  if (m.quarterdeck <= 0) return;
  float z = Z(QuarterdeckStart) - m.length * 0.002f, deck = Deck(QuarterdeckStart - 0.005f);
  for (float side : {1.0f, -1.0f}) {
    part.Box({side * unit * 0.9f, deck + m.quarterdeck * 0.42f, z},
             {unit * 1.1f, m.quarterdeck * 0.8f, m.length * 0.004f}, m.trim);
    for (int step = 0; step < 4; ++step) {
      float rise = m.quarterdeck * (static_cast<float>(step) + 1) / 5;
      part.Box({side * unit * 3.1f, deck + rise / 2, z - unit * 0.32f * static_cast<float>(4 - step)},
               {unit * 1.2f, rise, unit * 0.32f}, m.deck);
    }
  }
}

void Hull::BuildFar(Part& part) const {
  std::vector<float> stations = Stations(false);
  std::vector<Strip> strips = Strips(false);
  Planks(part, stations, strips);
  DeckAndBulwarks(part, stations);
  Stern(part, strips, false);
}

void Hull::BuildNear(Part& part) const {
  std::vector<float> stations = Stations(true);
  std::vector<Strip> strips = Strips(true);
  Planks(part, stations, strips);
  DeckAndBulwarks(part, stations);
  Stern(part, strips, true);
  Bow(part);
  Fittings(part);
}

float Hull::GunHeight(float u, int deck) const {
  // The lowest deck of a ship with several shoots from below the band.
  float share =
      m.decks == 1 ? 0.6f : 0.3f + 0.32f * static_cast<float>(deck) / static_cast<float>(m.decks - 1);
  return Height(u, share);
}

void Hull::AddGuns(Model& model, Part& guns) const {
  float size = std::min(m.freeboard * 0.2f, m.length * 0.5f / static_cast<float>(std::max(m.guns, 1)) * 0.5f);
  const struct {
    float side;
    const char* name;
  } sides[] = {{1, "GunLeft_"}, {-1, "GunRight_"}};
  for (auto& [side, name] : sides)
    for (int deck = 0, index = 0; deck < m.decks; ++deck)
      for (int i = 0; i < m.guns; ++i, ++index) {
        float u = 0.24f + 0.56f * (static_cast<float>(i) + 0.5f + 0.3f * static_cast<float>(deck % 2)) /
                              static_cast<float>(m.guns);
        float y = GunHeight(u, deck), x = HalfBreadth(u, y);
        Vec3 place{side * x, y, Z(u)};
        guns.Box(place, {size * 0.35f, size, size * 1.1f}, charred);
        guns.Box(place + Vec3{side * size * 0.45f, size * 0.62f, 0}, {size * 1.0f, size * 0.1f, size * 1.15f},
                 Color{0.62f, 0.16f, 0.12f});
        guns.Pole(place - Vec3{side * size * 0.3f, 0, 0}, place + Vec3{side * size * 1.2f, 0, 0},
                  size * 0.27f, size * 0.2f, 6, iron);
        guns.Pole(place + Vec3{side * size * 1.15f, 0, 0}, place + Vec3{side * size * 1.32f, 0, 0},
                  size * 0.28f, size * 0.28f, 6, iron);
        model.AddPoint(name + std::to_string(index), place + Vec3{side * size * 1.4f, 0, 0}, side * 90);
      }
}

std::vector<Vec3> Hull::Muzzles(float side) const {
  std::vector<Vec3> muzzles;
  for (int deck = 0; deck < m.decks; ++deck)
    for (int i = 0; i < m.guns; ++i) {
      float u = 0.24f + 0.56f * (static_cast<float>(i) + 0.5f + 0.3f * static_cast<float>(deck % 2)) /
                            static_cast<float>(m.guns);
      float y = GunHeight(u, deck);
      muzzles.push_back({side * (HalfBreadth(u, y) + 0.025f), y, Z(u)});
    }
  return muzzles;
}

void Hull::BuildDamage(Part& part, int stage) const {
  std::mt19937 chance(static_cast<unsigned>(stage) * 977 + static_cast<unsigned>(m.length * 1000));
  auto draw = [&](float low, float high) {
    return low + (high - low) * static_cast<float>(chance()) / 4294967296.0f;
  };
  for (int hole = 0; hole < 5 + stage * 2; ++hole) {
    float side = hole % 2 ? 1.0f : -1.0f, u = draw(0.18f, 0.9f), y = Height(u, draw(0.15f, 0.9f)),
          size = m.freeboard * draw(0.16f, 0.3f);
    std::vector<Vec3> rim;
    for (int i = 0; i < 7; ++i) {
      float angle = static_cast<float>(i) * 2 * Pi / 7, reach = size * draw(0.6f, 1.2f);
      float v = u + std::cos(angle) * reach / m.length, h = y + std::sin(angle) * reach * 0.8f;
      rim.push_back({side * (HalfBreadth(v, h) + m.beam * 0.006f), h, Z(v)});
    }
    part.Face(rim, {side, 0, 0}, charred);
    // Splinters stick out around it.
    for (size_t i = 0; i < rim.size(); i += 2) {
      Vec3 end =
          rim[i] + Vec3{side * size * draw(0.2f, 0.5f), size * draw(-0.3f, 0.4f), size * draw(-0.5f, 0.5f)};
      part.Pole(rim[i], end, size * 0.09f, 0.0005f, 3, splinter);
    }
  }
}
