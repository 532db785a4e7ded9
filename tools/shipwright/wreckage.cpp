#include "tools/shipwright/wreckage.h"

#include <functional>

#include "tools/shipwright/chance.h"

namespace {

const Color charred{0.05f, 0.04f, 0.04f}, splinter{0.84f, 0.66f, 0.42f};

// `surface` gives the place that lies so far from the hole's middle.
void Hole(Part& part, Chance& chance, float size, Vec3 out, const std::function<Vec3(Vec2)>& surface) {
  constexpr int corners = 10;
  // The pale edge of broken planks sets it off from the darkest paint.
  std::vector<Vec3> rim = {surface({}) + out * 0.004f}, edge = {surface({}) + out * 0.003f};
  for (int i = 0; i < corners; ++i) {
    float angle = static_cast<float>(i) * 2 * Pi / corners, reach = size * chance(0.6f, 1.15f);
    Vec2 off = Vec2{std::cos(angle), std::sin(angle) * 0.6f} * reach;
    rim.push_back(surface(off) + out * 0.004f);
    edge.push_back(surface(off * chance(1.1f, 1.55f)) + out * 0.003f);
    if (i % 2 == 0) continue;
    Vec3 way = out * chance(0.3f, 0.7f) + Vec3{0, chance(-0.3f, 0.3f), chance(-0.7f, 0.7f)};
    part.Pole(rim.back(), rim.back() + way * size, size * 0.13f, 0.0005f, 3, splinter);
  }
  rim.push_back(rim[1]);
  edge.push_back(edge[1]);
  part.Face(rim, out, charred);
  part.Face(edge, out, splinter);
}

void Side(const Hull& hull, Part& part, Chance& chance, int stage) {
  for (int hole = 0; hole < 4; ++hole) {
    float side = BothSides[hole % 2], u = chance(0.14f, 0.88f), y = hull.Height(u, chance(0.4f, 0.66f));
    Hole(part, chance, hull.m.length * (chance(0.018f, 0.026f) + 0.002f * static_cast<float>(stage)),
         Right * side, [&](Vec2 off) { return hull.OnSide(u + off.x / hull.m.length, y + off.y, side); });
  }
}

// It hangs over the rail into the sea, with a rag of its sail. Men fight behind it.
void FallenSpar(const Hull& hull, Part& part, Chance& chance, float u, float side) {
  const Color canvas{0.85f, 0.8f, 0.68f};
  float size = hull.m.length;
  Vec3 rail = hull.OnSide(u, hull.Rail(u) + 0.006f, side);
  Vec3 way{side * 0.11f * size, -rail.y * 0.7f, chance(0.1f, 0.16f) * size};
  part.Pole(rail - way * 0.04f, rail + way * 1.5f, 0.004f * size, 0.007f * size, 4, splinter);
  constexpr int strips = 4;
  auto along = [&](float strip) { return rail + way * (1.2f * strip / strips - 0.1f); };
  for (int i = 0; i < strips; ++i) {
    auto strip = static_cast<float>(i);
    Vec3 hanging = Vec3{side * 0.02f, -0.07f, 0.07f} * (size * chance(0.6f, 1.4f));
    const Corner rag[] = {{along(strip), {}, {}, {}},
                          {along(strip + 1.3f), {}, {}, {}},
                          {along(strip + 0.5f) + hanging, {}, {}, {}}};
    part.Sheet(rag, Darker(canvas, chance(0.75f, 1)));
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
    Part& side = model.Add(Numbered("Side", stage));
    Side(hull, side, chance, stage);
    if (stage >= 2) FallenSpar(hull, side, chance, places[stage], BothSides[stage % 2]);
    Deck(hull, model.Add(Numbered("Deck", stage)), chance, places[stage]);
  }
}
