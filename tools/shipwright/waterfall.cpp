// A brook that falls into the sea.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

constexpr float High = 0.85f, Half = 1.55f;  // of the hill from which it falls: its cliff, and half its width

const Color wet{0.30f, 0.32f, 0.31f}, moss{0.40f, 0.56f, 0.26f};

float Smooth(float share) {
  share = Clamp01(share);
  return share * share * (3 - 2 * share);
}

// The hill from its foot in the sea, up over two ledges, and down again inland: in the notch through which
// the brook runs, and beside that.
struct Step {
  float z, height, beside;
};
constexpr Step profile[] = {{0.2f, -0.4f, -0.4f},    {0.14f, 0.0f, 0.0f},    {0.105f, 0.34f, 0.26f},
                            {0.065f, 0.36f, 0.34f},  {0.045f, 0.68f, 0.56f}, {0.005f, 0.71f, 0.7f},
                            {-0.015f, 0.97f, 0.86f}, {-0.06f, 1.0f, 1.0f},   {-0.2f, 1.03f, 1.18f},
                            {-0.4f, 1.04f, 1.3f},    {-0.65f, 0.9f, 1.15f},  {-0.95f, 0.55f, 0.7f},
                            {-1.3f, -0.2f, -0.2f}};

float NotchAt(float x) { return 1 - Smooth((std::fabs(x) - 0.14f) / 0.3f); }

// Its two tops are not alike.
float HeightOf(const Step& step, float x) {
  float out = Clamp01((std::fabs(x) / Half - 0.2f) / 0.8f);
  float share = 1 - (out + Smooth(out)) / 2, top = x < 0 ? 1.08f : 0.92f;
  float height = High * Lerp(step.beside * (step.beside > 1 ? top : 1), step.height, NotchAt(x));
  return (height + 0.3f) * share - 0.3f;
}

// Where its cliff stands: nothing juts out farther than where the brook falls, or from the side that would
// end in the air.
float CliffAt(float x) { return 0.26f - 0.2f * x * x; }

float HeightAt(float x, float z) {
  z -= CliffAt(x);
  for (size_t i = 1; i < std::size(profile); ++i)
    if (const Step& before = profile[i - 1], &next = profile[i]; z > next.z)
      return Lerp(HeightOf(next, x), HeightOf(before, x), (z - next.z) / (before.z - next.z));
  return 0;
}

// From its spring on the hill to the lip, and from there into the sea, by a share of its way. It leaps off
// each ledge, and never far from the rock.
Vec3 Way(float down) {
  constexpr float lip = 0.4f, ledges = 2.5f;
  constexpr float start = -0.18f;
  float edge = CliffAt(0) - 0.02f;
  if (down < lip) {
    float x = 0.05f * std::sin(down * 9), z = Lerp(start, edge, down / lip);
    // It comes out of the ground.
    return {x, HeightAt(x, z) + Lerp(-0.02f, 0.02f, std::min(down / lip * 5, 1.0f)), z};
  }
  float fall = (down - lip) / (1 - lip);
  return {0.05f * std::sin(lip * 9) * (1 - fall), High * (0.99f - 1.1f * fall) + 0.008f,
          edge + 0.075f * std::min(fall * 5, 1.0f) + 0.16f * fall +
              0.02f * std::fabs(std::sin(fall * ledges * Pi))};
}

// It is painted as all land is.
void Hill(Draft& model) {
  Part &ground = model.Add("Crag", "land"), &part = model.Add("Greens", "hull");
  Chance chance(17);
  constexpr int columns = 27;
  constexpr auto rows = static_cast<int>(std::size(profile));
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> triangles;
  for (int column = 0; column < columns; ++column) {
    float x = Half * (2 * Share(column, columns - 1) - 1);
    float jut = chance(-0.035f, 0.035f), lift = chance(0.94f, 1.06f);
    for (int row = 0; row < rows; ++row) {
      Step step = profile[row];
      float height = HeightOf(step, x) * (row > 1 && row < 6 ? lift : 1);
      // A bed for the brook.
      if (row > 5) height -= 0.03f * Smooth(1.4f - std::fabs(x) / 0.2f);
      // Part of it is bare rock; none of it is fields.
      Color nature{0.6f, 1, 0, 1};
      knots.push_back(
          {{{x * (1 + 0.12f * Share(row, rows)), height, CliffAt(x) + step.z + (row < 6 ? jut : 0)}, {0, 1}},
           nature});
    }
  }
  for (uint32_t column = 0; column + 1 < columns; ++column)
    for (uint32_t row = 0; row + 1 < rows; ++row) {
      uint32_t near = column * rows + row, next = near + rows;
      triangles.insert(triangles.end(), {near, next, near + 1, next, next + 1, near + 1});
    }
  ground.Skin(knots, triangles);
  for (int i = 0; i < 10; ++i) {
    float x = chance(0.3f, 0.8f) * (i % 2 ? 1.0f : -1.0f), z = CliffAt(x) - chance(0.1f, 0.45f);
    Vec3 foot{x, HeightAt(x, z) - 0.02f, z};
    Shrub(part, foot, chance(0.1f, 0.2f), chance(0.1f, 0.2f), Darker(moss, chance(0.95f, 1.3f)),
          i % 3 ? 0 : 0.08f);
  }
  for (int i = 0; i < 8; ++i) {
    Vec3 place{chance(-0.5f, 0.5f), -0.03f, chance(0.42f, 0.6f)};
    if (std::fabs(place.x) < 0.17f) continue;
    float size = chance(0.06f, 0.15f);
    part.Loft({Ring(place - Up * 0.2f, size, 6), Ring(place + Up * (size * 0.4f), size * 0.8f, 6, 0.4f),
               Ring(place + Up * (size * 0.7f), size * 0.3f, 6)},
              Darker(wet, chance(1, 1.5f)));
  }
}

void Waterfall(Draft& model) {
  Hill(model);
  Part& fall = model.Add("Fall", "waterfall");
  fall.Cloth(8, 26,
             [](float across, float down) {
               // Its edges bend back to the rock, wherever one looks from.
               float aside = across * 2 - 1, wide = 0.16f + 0.11f * down,
                     back = 0.11f * std::pow(aside, 6.0f) * Smooth(2 * down - 0.8f);
               return Corner{Way(down) + Vec3{aside * wide, 0, -back}, {across, down}, {std::fabs(aside), 0}};
             },
             {});
}

// Seven colours, and none of them there.
void Rainbow(Draft& model) {
  const Color colors[] = {{0.5f, 0.2f, 0.9f}, {0.25f, 0.35f, 1}, {0.2f, 0.85f, 0.9f}, {0.3f, 0.9f, 0.3f},
                          {1, 0.95f, 0.25f},  {1, 0.6f, 0.15f},  {1, 0.2f, 0.2f}};
  constexpr int steps = 20;
  Part& part = model.Add("Rainbow", "rainbow");
  part.Tube(7, steps, [&](int band, int step) {
    float angle = Pi * Share(step, steps - 1), out = 0.5f + 0.014f * static_cast<float>(band);
    return Part::Knot{
        {{std::cos(angle) * out, std::sin(angle) * out, 0}, {Share(band, 6), Share(step, steps - 1)}},
        colors[band]};
  });
}

// His pole turns for ever, and its stripes never arrive.
void Barber(Draft& model) {
  const Color timber{0.42f, 0.28f, 0.17f}, cream{0.95f, 0.90f, 0.78f}, blue{0.16f, 0.36f, 0.56f},
      gold{1, 0.78f, 0.28f};
  Part &part = model.Add("Shop", "walls"), &stripes = model.Add("Stripes", "barber");
  House shop{0.2f, 0.14f, 0.15f, cream, blue, Roof::Gable, 0.9f, false};
  part.Join(shop.Build(), {{0, 0, -0.05f}, {}});
  for (int i = 0; i < 8; ++i) {
    float from = Lerp(-0.12f, 0.12f, Share(i, 8)), to = Lerp(-0.12f, 0.12f, Share(i + 1, 8));
    const Vec3 cloth[] = {{from, 0.125f, 0.02f}, {to, 0.125f, 0.02f}, {to, 0.1f, 0.1f}, {from, 0.1f, 0.1f}};
    part.Face(cloth, Up, i % 2 ? cream : blue);
    part.Face(cloth, -Up, Darker(i % 2 ? cream : blue, 0.6f));
  }
  for (float x : {-0.115f, 0.115f}) part.Rope({x, -0.05f, 0.098f}, {x, 0.102f, 0.098f}, 0.004f, timber);
  part.Box({0.02f, (0.004f - Footing) / 2, 0.06f}, {0.3f, 0.004f + Footing, 0.13f}, Darker(timber, 1.3f));
  // The chair in which teeth are left behind.
  part.Box({-0.055f, 0.022f, 0.075f}, {0.03f, 0.006f, 0.03f}, timber);
  part.Box({-0.055f, 0.042f, 0.062f}, {0.03f, 0.04f, 0.005f}, timber);
  part.Rope({-0.055f, -0.02f, 0.075f}, {-0.055f, 0.02f, 0.075f}, 0.005f, timber);
  const Vec3 pole{0.15f, 0, 0.07f};
  part.Pole(pole - Up * 0.05f, pole + Up * 0.04f, 0.008f, 0.008f, 7, gold);
  part.Pole(pole + Up * 0.13f, pole + Up * 0.145f, 0.016f, 0.004f, 8, gold);
  stripes.Tube(2, 9, [&](int ring, int side) {
    float angle = -2 * Pi * Share(side, 9);
    return Part::Knot{{pole + Vec3{std::sin(angle) * 0.013f, ring ? 0.13f : 0.04f, std::cos(angle) * 0.013f},
                       {Share(side, 9), ring ? 1.0f : 0.0f}},
                      cream};
  });
}

// As high as two men. What stands on it is a model of somebody, in the bronze of its material.
void Pedestal(Draft& model) {
  const Color stone{0.72f, 0.68f, 0.62f};
  Part& part = model.Add("Pedestal", "masonry");
  for (auto [size, low, high] : {std::tuple{0.26f, -Footing, 0.014f},
                                 {0.2f, 0.0f, 0.032f},
                                 {0.13f, 0.03f, 0.13f},
                                 {0.155f, 0.13f, 0.145f}})
    part.Box({0, (low + high) / 2, 0}, {size, high - low, size}, Darker(stone, 0.82f + high));
  part.Box({0, 0.085f, 0.066f}, {0.08f, 0.036f, 0.004f}, {0.45f, 0.36f, 0.20f});
  for (float x : {-0.1f, 0.1f}) Shrub(part, {x, 0.012f, 0.1f}, 0.05f, 0.04f, {0.36f, 0.56f, 0.26f});
}

const PropList props{
    {"waterfall", Waterfall}, {"rainbow", Rainbow}, {"barber", Barber}, {"pedestal", Pedestal}};

}  // namespace
