#include "tools/shipwright/wreckage.h"

#include <functional>

#include "tools/shipwright/chance.h"

namespace {

const Color charred{0.05f, 0.04f, 0.04f}, splinter{0.84f, 0.66f, 0.42f};

// `surface` gives the place that lies so far from the hole's middle.
void Hole(Part& part, Chance& chance, float size, Vec3 out, const std::function<Vec3(Vec2)>& surface) {
  constexpr int corners = 10;
  std::vector<Vec3> rim = {surface({}) + out * 0.002f};
  for (int i = 0; i < corners; ++i) {
    float angle = static_cast<float>(i) * 2 * Pi / corners,
          reach = size * (i % 2 ? 0.6f : chance(0.8f, 1.3f));
    rim.push_back(surface(Vec2{std::cos(angle), std::sin(angle) * 0.7f} * reach) + out * 0.002f);
    if (i % 2 == 0) continue;
    Vec3 way = out * chance(0.3f, 0.7f) + Vec3{0, chance(-0.3f, 0.3f), chance(-0.7f, 0.7f)};
    part.Pole(rim.back(), rim.back() + way * size, size * 0.13f, 0.0005f, 3, splinter);
  }
  rim.push_back(rim[1]);
  part.Face(rim, out, charred);
}

void Side(const Hull& hull, Part& part, Chance& chance) {
  for (int hole = 0; hole < 4; ++hole) {
    float side = BothSides[hole % 2], u = chance(0.14f, 0.88f), y = hull.Height(u, chance(0.3f, 0.72f));
    Hole(part, chance, hull.m.length * chance(0.016f, 0.028f), Right * side,
         [&](Vec2 off) { return hull.OnSide(u + off.x / hull.m.length, y + off.y, side); });
  }
}

void Deck(const Hull& hull, Part& part, Chance& chance, float u) {
  float across = chance(-0.5f, 0.5f);
  Hole(part, chance, hull.m.length * 0.022f, Up,
       [&](Vec2 off) { return hull.OnDeck(u + off.x / hull.m.length, across) + Right * off.y; });
  for (int i = 0; i < 4; ++i)
    part.Box(hull.OnDeck(u + chance(-0.03f, 0.03f), chance(-0.65f, 0.65f)) + Up * chance(0.002f, 0.006f),
             {0.007f, 0.003f, chance(0.03f, 0.07f)}, i % 2 ? splinter : hull.m.Timber(), chance(0, 180));
}

}  // namespace

void BuildWreckage(const Hull& hull, Draft& model) {
  // Clear of the steps between the decks.
  static constexpr float places[WreckageStages] = {0.9f, 0.12f, 0.75f, 0.3f, 0.55f, 0.44f};
  Chance chance(static_cast<unsigned>(hull.m.number));
  for (int stage = 0; stage < WreckageStages; ++stage) {
    Side(hull, model.Add(Numbered("Side", stage)), chance);
    Deck(hull, model.Add(Numbered("Deck", stage)), chance, places[stage]);
  }
}
