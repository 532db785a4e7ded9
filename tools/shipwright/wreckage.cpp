#include "tools/shipwright/wreckage.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <vector>

#include "tools/shipwright/chance.h"

namespace {

const Color charred{0.05f, 0.04f, 0.04f}, inside{0.15f, 0.10f, 0.07f}, splinter{0.76f, 0.67f, 0.53f};

// Of so many planks, and as dark within at its one edge and at the other.
struct Gap {
  int planks;
  Color first, last;
};

// `surface` gives the place that lies so far from the hole's middle, along the planks and across.
void Hole(Part& part, Chance& chance, float size, const Gap& hole, Vec3 out,
          const std::function<Vec3(Vec2)>& surface) {
  // It is about round, but each plank has broken off somewhere else, into long and short splinters.
  constexpr int splinters = 2;
  const float wide = size * 1.3f / static_cast<float>(hole.planks);
  for (int plank = 0; plank < hole.planks; ++plank) {
    const float low = wide * (static_cast<float>(plank) - static_cast<float>(hole.planks) / 2),
                high = low + wide, middle = low + wide / 2,
                reach = size * std::sqrt(1 - std::pow(middle / size * 1.85f, 2.0f));
    const Vec2 ends{-reach * chance(0.5f, 1.3f), reach * chance(0.5f, 1.3f)};
    auto at = [&](float along, float across, float above) { return surface({along, across}) + out * above; };
    part.Face({at(ends.x, low, 0.003f), at(ends.x, high, 0.003f), at(ends.y, high, 0.003f),
               at(ends.y, low, 0.003f)},
              out, Lerp(hole.first, hole.last, Share(plank, hole.planks - 1)));
    for (float end : {ends.x, ends.y}) {
      const float inward = end < 0 ? size : -size;
      for (int i = 0; i < splinters; ++i) {
        if (chance(0, 1) < 0.35f) continue;
        const float from = Lerp(low, high, Share(i, splinters)),
                    to = Lerp(low, high, Share(i + 1, splinters)), tip = chance(0.2f, 0.7f),
                    chip = chance(0, 0.08f);
        part.Face({at(end - inward * chip, from, 0.0035f), at(end + inward * tip, (from + to) / 2, 0.0035f),
                   at(end - inward * 0.02f, to, 0.0035f)},
                  out, Darker(splinter, chance(0.7f, 1)));
      }
      if (chance(0, 1) < 0.5f) continue;
      Vec3 root = at(end, middle, 0.003f);
      part.Pole(root,
                root + (surface({end * 0.4f, middle}) - root) * chance(0.4f, 1) +
                    out * (size * chance(0.15f, 0.5f)),
                wide * 0.2f, 0.0005f, 3, splinter);
    }
  }
}

void Side(const Hull& hull, Part& part, Chance& chance, int stage) {
  // Each has a stretch of her side for itself.
  constexpr int both = 2, perSide = both * WreckageStages;
  for (int hole = 0; hole < 2 * both; ++hole) {
    const int stretch = ((stage * both + hole / 2) * 5 + hole % 2 * 3) % perSide;
    const float side = BothSides[hole % 2], size = hull.m.length * chance(0.015f, 0.021f),
                u = Lerp(0.14f, 0.88f, (static_cast<float>(stretch) + chance(0.4f, 0.6f)) / perSide),
                y = hull.Height(u, chance(0.4f, 0.66f));
    // Light falls on what lies low within, and a rib of hers has held.
    auto onSide = [&](Vec2 off) { return hull.OnPlanks(u + off.x / hull.m.length, y + off.y, side); };
    Hole(part, chance, size, {4, inside, Lerp(charred, inside, 0.4f)}, Right * side, onSide);
    auto onRib = [&](float along, float across) {
      return onSide({(along * 0.13f + 0.2f) * size, across * 0.6f * size}) + Right * (side * 0.0032f);
    };
    part.Face({onRib(-1, -1), onRib(-1, 1), onRib(1, 1), onRib(1, -1)}, Right * side, Darker(splinter, 0.3f));
  }
}

// A yard has come down and lies along the rail. Men fight behind it.
void FallenYard(const Hull& hull, Part& part, Chance& chance, float u, float side) {
  constexpr float half = 0.065f;  // of her length
  const float size = hull.m.length, thick = 0.005f * size;
  auto onSide = [&](float along, float height, float out) {
    return hull.OnSide(u + half * along, height, side) + Right * (side * out * size);
  };
  Vec3 high = onSide(-1.2f, hull.Rail(u) + 0.02f * size, 0),
       low = onSide(1.2f, hull.Rail(u) - 0.012f * size, 0.014f), way = low - high;
  part.Pole(high, low, thick, thick * 0.6f, 5, hull.m.Timber());
  for (float aside : {-0.5f, 0.5f})
    part.Pole(high + Up * (thick * aside), high - way * chance(0.05f, 0.12f), thick * 0.5f, 0.0005f, 3,
              splinter);
}

void Deck(const Hull& hull, Part& part, Chance& chance, float u) {
  const float across = chance(-0.5f, 0.5f), size = hull.m.length * 0.021f;
  auto onDeck = [&](Vec2 off) { return hull.OnDeck(u + off.x / hull.m.length, across) + Right * off.y; };
  Hole(part, chance, size, {5, Lerp(charred, inside, 0.3f), Lerp(charred, inside, 0.6f)}, Up, onDeck);
  // A beam of the deck has held.
  const float half = size * 0.5f;
  auto onBeam = [&](float along, float aside) {
    return onDeck({along * 0.2f * size, aside * half}) + Up * 0.0032f;
  };
  part.Face({onBeam(-1, -1), onBeam(-1, 1), onBeam(1, 1), onBeam(1, -1)}, Up, Darker(hull.m.Timber(), 0.6f));
  // So flat on the deck that nobody has one in his shin.
  for (int i = 0; i < 4; ++i)
    part.Box(hull.OnDeck(u + chance(-0.03f, 0.03f), chance(-0.65f, 0.65f)) + Up * chance(0.001f, 0.002f),
             {0.007f, 0.002f, chance(0.03f, 0.07f)}, i % 2 ? splinter : hull.m.Timber(), chance(0, 180));
}

}  // namespace

void BuildWreckage(const Hull& hull, Draft& model) {
  // Clear of the steps between the decks.
  static constexpr float places[WreckageStages] = {0.9f, 0.12f, 0.75f, 0.3f, 0.55f, 0.46f};
  Chance chance(static_cast<unsigned>(hull.m.number));
  for (int stage = 0; stage < WreckageStages; ++stage) {
    Part& side = model.Add(Numbered("Side", stage));
    Side(hull, side, chance, stage);
    if (stage >= 2) FallenYard(hull, side, chance, places[stage], BothSides[stage % 2]);
    Deck(hull, model.Add(Numbered("Deck", stage)), chance, places[stage]);
  }
}
