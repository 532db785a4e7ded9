/*
 * Places lanterns, garlands and sailors on one hull, and writes where particles are to appear.
 * Lanterns is the common source: BuildLanterns models posts and glasses from it, and Write puts
 * the halos at the same glasses, so mesh and light agree as long as both call it. Sailors asks the
 * deck plan for free spots and spreads the crew over them.
 */
#include "tools/shipwright/finery.h"

namespace {

const Color brass{0.85f, 0.62f, 0.22f}, amber{1.0f, 0.72f, 0.26f};
const Color bunting[] = {{0.82f, 0.16f, 0.13f}, {0.97f, 0.92f, 0.78f}, {0.14f, 0.36f, 0.74f}};

// A cord that sags between two posts, with small pennants on it.
void Garland(Part& part, Vec3 from, Vec3 to) {
  constexpr int pennants = 5;
  // The sag is nothing at both posts and greatest halfway, so that garlands meet exactly at the
  // lanterns. At i = 2, t is 0.4 and the cord hangs 0.017 low.
  auto cord = [&](int i) {
    float t = static_cast<float>(i) / pennants;
    return Lerp(from, to, t) - Up * (0.018f * std::sin(t * Pi));
  };
  for (int i = 0; i < pennants; ++i) {
    part.Pole(cord(i), cord(i + 1), 0.001f, 0.001f, 3, brass);
    Vec3 tip = (cord(i) + cord(i + 1)) * 0.5f - Up * 0.02f;
    // The pennant is laid twice, facing either way, so that it can be seen from both sides.
    for (float side : {1.0f, -1.0f}) part.Face({cord(i), cord(i + 1), tip}, {side, 0, 0}, bunting[i % 3]);
  }
}

}  // namespace

std::vector<Finery::Lantern> Finery::Lanterns(float side) const {
  // A lantern for about every 0.19 of length, and one to close the row: a length of 1.2 gives 6 +
  // 1. The length must round to at least one such step, since count - 1 divides below.
  int count = RoundEven(m.length / 0.19f) + 1;
  std::vector<Lantern> lanterns;
  for (int i = 0; i < count; ++i) {
    float u = Lerp(0.1f, 0.97f, static_cast<float>(i) / static_cast<float>(count - 1)), rail = hull.Rail(u);
    Vec3 foot{side * hull.HalfBreadth(u, rail), rail, hull.Z(u)};
    lanterns.push_back({foot, foot + Vec3{side * 0.022f, 0.026f, 0}});
  }
  return lanterns;
}

void Finery::BuildLanterns(Draft& model) const {
  // The glasses come first: they are what another material colours.
  Part& glasses = model.Add("Glasses", "lantern");
  Part& frames = model.Add("Frames");
  for (float side : {1.0f, -1.0f}) {
    std::vector<Lantern> lanterns = Lanterns(side);
    for (size_t i = 0; i < lanterns.size(); ++i) {
      auto [foot, glass] = lanterns[i];
      Vec3 low = glass - Up * 0.011f, high = glass + Up * 0.011f;
      frames.Pole(foot - Up * 0.012f, low, 0.002f, 0.004f, 4, brass);
      glasses.Pole(low, high, 0.007f, 0.011f, 6, amber);
      frames.Pole(high, high + Up * 0.012f, 0.013f, 0.001f, 6, brass);
      // The first lantern of a side has none before it, so a row of n lanterns gets n - 1 garlands
      // and none crosses the deck.
      if (i > 0) Garland(frames, lanterns[i - 1].glass - Up * 0.011f, low);
    }
  }
}

// The middles of their pictures. However few of the first ones are left, they are spread over the deck.
std::vector<Vec3> Finery::Sailors() const {
  constexpr float golden = 0.618034f, middle = 0.032f, apart = 0.09f;
  size_t count = static_cast<size_t>(RoundEven(m.length * m.beam * 14)) + 4;
  // The one at the helm is placed without a test, so the list is never empty.
  std::vector<Vec3> places{hull.OnDeck(m.helm + 0.035f, 0) + Up * middle};
  // Places that fail are skipped, and after 8 tries a head the search ends, so a crowded deck may
  // get fewer than count.
  for (size_t i = 1; places.size() < count && i < 8 * count; ++i) {
    // Steps of the golden ratio, wrapped at 1, keep falling into the widest gaps. For i = 1 the
    // fraction is 0.318 and u is 0.384; for i = 2 they are 0.936 and 0.897.
    float u = Lerp(0.12f, 0.95f, std::fmod(static_cast<float>(i) * golden + 0.7f, 1.0f));
    float across = (i % 2 ? 1.0f : -1.0f) * (i % 3 ? 0.58f : 0.36f);
    Vec3 foot = hull.OnDeck(u, across), place = foot + Up * middle;
    auto isApart = [&](const Vec3& other) { return (other - place).Length() > apart; };
    if (deck.HasRoom(foot) && isApart(hull.CaptainsPlace()) && std::ranges::all_of(places, isApart))
      places.push_back(place);
  }
  return places;
}

void Finery::Write(Tag visual) const {
  std::vector<Vec3> sailors = Sailors(), tips = rigging.tips, glasses;
  for (float side : {1.0f, -1.0f})
    for (const Lantern& lantern : Lanterns(side)) glasses.push_back(lantern.glass);
  // So many particles a second at each place.
  auto emit = [](Tag system, const std::vector<Vec3>& places, float each) {
    system.Set("rate", each * static_cast<float>(places.size())).Set("places", places);
  };

  visual["Officers1"].Set("burst", std::to_string(sailors.size())).Set("places", sailors);
  for (int color = 0; color < 3; ++color) {
    Tag lanterns = visual[Numbered("Decor_BORT", color)], aura = visual[Numbered("Decor_AURA", color)];
    emit(lanterns.Set("mesh", m.name + "-lanterns")["Halos"], glasses, 1);
    emit(aura, tips, 14);
    emit(aura["Stars"], tips, 1.5f);
  }
}
