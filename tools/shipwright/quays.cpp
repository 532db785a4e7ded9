// Quays, and what lies about on them. Ships lie along their front; the middle of a quay is the shore.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

constexpr float Top = 0.09f, Front = 0.42f, Back = -0.7f, Half = 1.5f;

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, iron{0.17f, 0.16f, 0.18f},
    hemp{0.76f, 0.66f, 0.46f}, net{0.34f, 0.44f, 0.42f}, crate{0.72f, 0.54f, 0.33f},
    cork{0.86f, 0.46f, 0.22f}, silver{0.72f, 0.80f, 0.84f}, white{0.96f, 0.94f, 0.88f},
    lamp{1.0f, 0.72f, 0.34f}, gold{1.0f, 0.78f, 0.28f}, scarlet{0.72f, 0.13f, 0.13f};

struct Stone {
  Color wall, paving;
};
const Stone plain{{0.62f, 0.58f, 0.52f}, {0.70f, 0.66f, 0.59f}},
    marble{{0.86f, 0.82f, 0.74f}, {0.94f, 0.91f, 0.84f}},
    sandstone{{0.78f, 0.58f, 0.42f}, {0.84f, 0.68f, 0.50f}};

// ---- what each of them has

// In courses, each half a block beside the one below.
void Wall(Part& part, Chance& chance, const Stone& stone, float from, float to) {
  part.Face({{from, Top - 0.14f, Front}, {to, Top - 0.14f, Front}, {to, -0.6f, Front}, {from, -0.6f, Front}},
            Forward, Darker(stone.wall, 0.62f));
  for (int row = 0; row < 3; ++row) {
    float high = Top - 0.02f - 0.04f * static_cast<float>(row), low = high - 0.037f;
    for (float x = from - (row % 2 ? 0.08f : 0); x < to - 0.01f; x += 0.16f) {
      float left = std::max(x, from), right = std::min(x + 0.156f, to), out = Front + chance(0.001f, 0.006f);
      part.Face({{left, low, out}, {right, low, out}, {right, high, out}, {left, high, out}}, Forward,
                Darker(stone.wall, chance(0.78f, 1.04f) * (row == 2 ? 0.8f : 1)));
    }
  }
}

// The same on the side that looks to +x or -x.
void EndWall(Part& part, Chance& chance, const Stone& stone, float x) {
  Vec3 out{x > 0 ? 1.0f : -1.0f, 0, 0};
  for (int row = 0; row < 3; ++row) {
    float high = Top - 0.006f - 0.045f * static_cast<float>(row), low = high - 0.041f;
    for (float z = Back; z < Front - 0.01f; z += 0.16f) {
      float near = std::max(z - (row % 2 ? 0.08f : 0), Back),
            far = std::min(z + (row % 2 ? 0.076f : 0.156f), Front);
      float there = x + out.x * chance(0.002f, 0.006f);
      part.Face({{there, low, near}, {there, low, far}, {there, high, far}, {there, high, near}}, out,
                Darker(stone.wall, chance(0.76f, 1.02f) * (row == 2 ? 0.8f : 1)));
    }
  }
}

void Pave(Part& part, Chance& chance, const Stone& stone, float from, float to) {
  constexpr int rows = 7;
  constexpr float joint = 0.005f;
  for (int row = 0; row < rows; ++row) {
    float near = Lerp(Back, Front - 0.05f, Share(row, rows)),
          far = Lerp(Back, Front - 0.05f, Share(row + 1, rows)) - joint;
    for (float x = from - (row % 2 ? 0.11f : 0); x < to - 0.02f; x += 0.22f) {
      float left = std::max(x, from), right = std::min(x + 0.22f, to) - joint;
      part.Face({{left, Top + 0.002f, near},
                 {right, Top + 0.002f, near},
                 {right, Top + 0.002f, far},
                 {left, Top + 0.002f, far}},
                Up, Darker(stone.paving, chance(0.82f, 1.03f)));
    }
  }
  for (float x = from; x < to - 0.01f; x += 0.3f)
    part.Box({x + 0.15f, Top - 0.002f, Front - 0.02f}, {0.294f, 0.03f, 0.06f},
             Darker(stone.paving, chance(0.95f, 1.08f)));
}

// All but its paving: a block of stone that ends in the land.
void Body(Part& part, const Stone& stone, float from, float to) {
  part.Box({(from + to) / 2, (Top - 0.6f) / 2, (Front + Back) / 2 - 0.004f},
           {to - from, Top + 0.6f, Front - Back}, Darker(stone.paving, 0.6f));
}

void Piles(Part& part, std::initializer_list<float> places) {
  for (float x : places)
    part.Pole({x, -0.5f, Front + 0.026f}, {x, Top + 0.03f, Front + 0.026f}, 0.018f, 0.016f, 6, darkTimber);
}

void Coil(Part& part, Vec3 place, float radius) {
  for (int turn = 0; turn < 2; ++turn)
    part.Tube(3, 8, [&](int ring, int side) {
      float angle = -2 * Pi * Share(side, 8), out = radius * (ring == 1 ? 1 : 0.72f) * (turn ? 0.86f : 1);
      return Part::Knot{{place + Vec3{std::sin(angle) * out,
                                      0.008f * static_cast<float>(turn) + 0.005f * static_cast<float>(ring),
                                      std::cos(angle) * out}},
                        Darker(hemp, ring == 1 ? 1 : 0.7f)};
    });
}

// A ship's rope lies around it.
void Bollard(Part& part, float x) {
  Vec3 foot{x, Top, Front - 0.07f};
  part.Pole(foot, foot + Up * 0.034f, 0.012f, 0.017f, 6, iron);
  part.Rope(foot + Vec3{0.014f, 0.018f, 0}, foot + Vec3{0.05f, 0.004f, 0.08f}, 0.004f, hemp);
  part.Rope(foot + Vec3{0.05f, 0.004f, 0.08f}, foot + Vec3{0.06f, -0.07f, 0.1f}, 0.004f, hemp);
}

void Lantern(Part& lights, Part& part, Vec3 foot, Color post) {
  part.Pole(foot, foot + Up * 0.15f, 0.005f, 0.004f, 5, post);
  lights.Pole(foot + Up * 0.15f, foot + Up * 0.185f, 0.011f, 0.016f, 6, lamp);
  part.Pole(foot + Up * 0.185f, foot + Up * 0.205f, 0.02f, 0.003f, 6, post);
}

// Down to the boats, along the wall.
void Stairs(Part& part, const Stone& stone, float x) {
  for (int i = 0; i < 5; ++i) {
    float step = static_cast<float>(i), high = Top - 0.004f - 0.03f * step;
    part.Box({x + 0.045f * step, (high - 0.3f) / 2, Front + 0.04f}, {0.045f, high + 0.3f, 0.08f},
             Darker(stone.wall, i % 2 ? 0.92f : 1.02f));
  }
}

void Finish(Part& part, Part& body, Part& lights) {
  lights.Kindle();
  part.Join(lights);
  part.Join(body);
}

// All of an ordinary quay that is stone.
void Stonework(Part& body, Chance& chance, const Stone& stone) {
  Body(body, stone, -Half, Half);
  Wall(body, chance, stone, -Half, Half);
  for (float end : {-Half, Half}) EndWall(body, chance, stone, end);
  Pave(body, chance, stone, -Half, Half);
}

void Quay(Draft& model) {
  Part &part = model.Add("Quay", "hull"), body, lights;
  Chance chance(6);
  Stonework(body, chance, plain);
  Piles(body, {-1.4f, -1, -0.6f, 0.2f, 0.6f, 1, 1.4f});
  Stairs(body, plain, -0.5f);
  for (float x : {-1.2f, -0.8f, 0.0f, 0.4f, 0.8f, 1.2f}) Bollard(body, x);
  for (float x : {-1.3f, -0.45f, 0.45f, 1.3f}) Lantern(lights, body, {x, Top, Front - 0.14f}, iron);
  Finish(part, body, lights);
}

template <const Stone& stone>
void FarQuay(Draft& model) {
  Part &part = model.Add("Quay", "hull"), body, lights;
  Body(body, stone, -Half, Half);
  body.Face({{-Half, -0.6f, Front}, {Half, -0.6f, Front}, {Half, Top, Front}, {-Half, Top, Front}}, Forward,
            Darker(stone.wall, 0.9f));
  body.Face({{-Half, Top + 0.002f, Back},
             {Half, Top + 0.002f, Back},
             {Half, Top + 0.002f, Front},
             {-Half, Top + 0.002f, Front}},
            Up, Darker(stone.paving, 0.94f));
  for (float x : {-1.4f, -0.6f, 0.2f, 1.0f})
    body.Rope({x, -0.3f, Front + 0.02f}, {x, Top + 0.03f, Front + 0.02f}, 0.02f, darkTimber);
  for (float x : {-1.3f, -0.45f, 0.45f, 1.3f})
    lights.Rope({x, Top + 0.15f, Front - 0.14f}, {x, Top + 0.185f, Front - 0.14f}, 0.014f, lamp);
  Finish(part, body, lights);
}

// ---- what lies about

void Barrel(Part& part, Vec3 foot, float size = 1) {
  part.Tube(4, 8, [&](int ring, int side) {
    constexpr float wide[] = {0.019f, 0.024f, 0.024f, 0.019f}, high[] = {0, 0.018f, 0.038f, 0.056f};
    float angle = -2 * Pi * Share(side, 8);
    return Part::Knot{
        {foot + Vec3{std::sin(angle) * wide[ring], high[ring], std::cos(angle) * wide[ring]} * size},
        Darker(timber, ring % 3 ? 1.25f : 0.9f)};
  });
  part.Face(Ring(foot + Up * (0.054f * size), 0.018f * size, 8), Up, Darker(timber, 1.05f));
}

void Sack(Part& part, Vec3 foot, float turn) {
  part.Tube(4, 6, [&](int ring, int side) {
    constexpr float wide[] = {0.02f, 0.024f, 0.014f, 0.004f}, high[] = {0, 0.014f, 0.034f, 0.042f};
    float angle = turn - 2 * Pi * Share(side, 6);
    return Part::Knot{
        {foot + Vec3{std::sin(angle) * wide[ring] * 1.2f, high[ring], std::cos(angle) * wide[ring]}},
        Darker({0.84f, 0.74f, 0.55f}, ring == 3 ? 0.7f : 1)};
  });
}

void Crates(Part& part, Chance& chance, Vec3 foot, int count) {
  for (int i = 0; i < count; ++i) {
    float size = chance(0.04f, 0.056f);
    Vec3 place = foot + Vec3{0.062f * static_cast<float>(i % 3), i >= 3 ? 0.05f : 0, chance(-0.01f, 0.01f)};
    part.Box(place + Up * (size / 2), {size, size, size}, Darker(crate, chance(0.8f, 1.1f)), chance(-12, 12));
  }
}

// Hung up to dry, with its corks.
void Net(Part& part, Vec3 foot, float length) {
  constexpr float high = 0.13f;
  for (float x : {0.0f, length})
    part.Pole(foot + Right * x, foot + Vec3{x, high + 0.01f, 0}, 0.007f, 0.005f, 5, timber);
  int meshes = static_cast<int>(length / 0.035f);
  auto edge = [&](int i, float drop) {
    float share = Share(i, meshes), sag = 0.03f * std::sin(share * Pi);
    return foot + Vec3{share * length, (high - sag) * (1 - drop) + 0.012f * drop,
                       0.035f * drop * std::sin(share * 9)};
  };
  for (int i = 0; i < meshes; ++i) {
    part.Rope(edge(i, 0), edge(i + 1, 0), 0.0028f, hemp);
    part.Rope(edge(i, 0), edge(i + 1, 0.9f), 0.0016f, net);
    part.Rope(edge(i + 1, 0), edge(i, 0.9f), 0.0016f, net);
    part.Rope(edge(i, 0.9f), edge(i + 1, 0.9f), 0.002f, net);
    if (i % 2) part.Box(edge(i, 0), {0.011f, 0.009f, 0.009f}, cork);
  }
}

// Wicker, and no way out for a lobster.
void Pot(Part& part, Vec3 foot, float yaw) {
  Vec3 along = Quat::Yaw(yaw) * Forward * 0.028f, aside = Quat::Yaw(yaw) * Right * 0.02f;
  std::vector<std::vector<Vec3>> ends;
  for (float end : {-1.0f, 1.0f})
    ends.push_back({foot + along * end - aside, foot + along * end - aside * 0.8f + Up * 0.024f,
                    foot + along * end + Up * 0.032f, foot + along * end + aside * 0.8f + Up * 0.024f,
                    foot + along * end + aside});
  part.Loft(ends, {0.60f, 0.46f, 0.28f});
}

void Basket(Part& part, Chance& chance, Vec3 foot) {
  part.Tube(2, 8, [&](int ring, int side) {
    float angle = -2 * Pi * Share(side, 8), wide = ring ? 0.026f : 0.019f;
    return Part::Knot{{foot + Vec3{std::sin(angle) * wide, ring ? 0.02f : 0, std::cos(angle) * wide}},
                      Darker(crate, ring ? 1 : 0.7f)};
  });
  for (int i = 0; i < 5; ++i) {
    Vec3 middle = foot +
                  Vec3{chance(-0.01f, 0.01f), 0.019f + 0.001f * static_cast<float>(i), chance(-0.01f, 0.01f)},
         along = Quat::Yaw(chance(0, 180)) * Forward * 0.014f, side = Cross(Up, along) * 0.3f;
    part.Face({middle - along, middle + side, middle + along, middle - side}, Up,
              Darker(silver, chance(0.8f, 1.1f)));
  }
}

void Barrow(Part& part, Vec3 foot, float yaw) {
  Part barrow;
  barrow.Box({0, 0.035f, 0}, {0.06f, 0.012f, 0.1f}, timber);
  for (float s : {1.0f, -1.0f}) {
    barrow.Box({s * 0.03f, 0.048f, 0}, {0.005f, 0.022f, 0.1f}, Darker(timber, 1.2f));
    barrow.Rope({s * 0.025f, 0.035f, -0.04f}, {s * 0.025f, 0.045f, -0.12f}, 0.004f, darkTimber);
    barrow.Pole({s * 0.036f, 0.022f, 0.02f}, {s * 0.042f, 0.022f, 0.02f}, 0.022f, 0.022f, 9, darkTimber);
  }
  part.Join(barrow, {foot, Quat::Yaw(yaw)});
}

void Gear(Draft& model) {
  Part& part = model.Add("Gear", "hull");
  Chance chance(14);
  Net(part, {-1.35f, Top, -0.12f}, 0.36f);
  for (Vec2 at : {Vec2{-0.93f, -0.06f}, {-0.87f, -0.03f}, {-0.9f, -0.11f}})
    Pot(part, {at.x, Top, at.y}, chance(0, 180));
  Pot(part, {-0.9f, Top + 0.031f, -0.06f}, 30);
  Basket(part, chance, {-1.08f, Top, 0.02f});
  Basket(part, chance, {-1.0f, Top, 0.04f});
  Crates(part, chance, {-0.35f, Top, 0.06f}, 5);
  for (Vec2 at : {Vec2{0.14f, 0.04f}, {0.2f, 0.05f}, {0.17f, 0.1f}}) Barrel(part, {at.x, Top, at.y});
  Barrow(part, {0.42f, Top, -0.02f}, 60);
  Sack(part, {0.42f, Top + 0.042f, -0.02f}, 1);
  for (int i = 0; i < 5; ++i)
    Sack(part,
         {0.62f + 0.042f * static_cast<float>(i % 3), Top + (i > 2 ? 0.024f : 0),
          0.02f + chance(-0.01f, 0.01f)},
         chance(0, 6));
  Crates(part, chance, {0.95f, Top, 0.08f}, 4);
  for (Vec2 at : {Vec2{-1.12f, 0.27f}, {-0.05f, 0.25f}, {0.72f, 0.26f}, {1.28f, 0.18f}})
    Coil(part, {at.x, Top + 0.002f, at.y}, 0.027f);
  // An old anchor leans on a heap of chain.
  part.Rope({1.2f, Top, -0.2f}, {1.3f, Top + 0.09f, -0.24f}, 0.006f, iron);
  part.Rope({1.17f, Top + 0.035f, -0.24f}, {1.2f, Top, -0.2f}, 0.007f, iron);
  part.Rope({1.2f, Top, -0.2f}, {1.25f, Top + 0.012f, -0.15f}, 0.007f, iron);
  part.Rope({1.26f, Top + 0.09f, -0.26f}, {1.32f, Top + 0.07f, -0.2f}, 0.005f, timber);
  Coil(part, {1.3f, Top, -0.3f}, 0.03f);
}

// ---- two that nobody takes for each other

// Money and stone have run out in the middle. What is missing is planks, scaffolding, and blocks that wait.
void HalfQuay(Draft& model) {
  Part &part = model.Add("Quay", "hull"), body, lights;
  Chance chance(9);
  constexpr float end = 0.15f;
  Body(body, sandstone, -Half, end);
  Wall(body, chance, sandstone, -Half, end);
  EndWall(body, chance, sandstone, -Half);
  Pave(body, chance, sandstone, -Half, end);
  // A torn edge of stones.
  for (int i = 0; i < 7; ++i)
    body.Box({end + chance(0.02f, 0.07f), chance(-0.12f, 0.04f), Lerp(Back, Front, Share(2 * i + 1, 14))},
             {chance(0.1f, 0.16f), 0.12f, 0.15f}, Darker(sandstone.wall, chance(0.8f, 1.05f)));
  for (float x = end + 0.03f; x < Half; x += 0.06f)
    body.Box({x, Top - 0.008f, (Front - 0.25f) / 2 + chance(-0.012f, 0.012f)},
             {0.052f, 0.016f, Front + 0.25f}, Darker(timber, chance(0.95f, 1.5f)));
  body.Box({(end + Half) / 2, -0.2f, -0.45f}, {Half - end, 0.56f, 0.5f}, Darker(sandstone.wall, 0.75f));
  Piles(body, {-1.4f, -0.9f, -0.4f, 0.3f, 0.6f, 0.9f, 1.2f, 1.46f});
  for (float x : {-1.2f, -0.7f, -0.2f, 0.45f, 1.05f}) Bollard(body, x);
  // Poles, ledgers and boards, as high as the wall that was to stand here.
  for (float x : {0.35f, 0.7f, 1.05f})
    for (float z : {-0.5f, -0.32f})
      body.Pole({x, 0, z}, {x, 0.5f, z}, 0.009f, 0.007f, 5, Darker(timber, 1.2f));
  for (float y : {0.2f, 0.34f}) {
    body.Box({0.7f, y, -0.41f}, {0.8f, 0.01f, 0.17f}, Darker(timber, 1.5f));
    body.Rope({0.3f, y + 0.05f, -0.32f}, {1.1f, y + 0.05f, -0.32f}, 0.005f, hemp);
  }
  body.Rope({0.35f, 0, -0.31f}, {0.7f, 0.34f, -0.31f}, 0.006f, timber);
  for (int row = 0; row < 3; ++row)
    for (int i = row; i < 5; ++i)
      body.Box({0.42f + 0.11f * (static_cast<float>(i) - 0.5f * static_cast<float>(row)),
                0.13f + 0.055f * static_cast<float>(row), -0.6f},
               {0.1f, 0.052f, 0.09f}, Darker(sandstone.paving, chance(0.85f, 1.1f)));
  // Nobody is to fall off: red and white.
  for (int i = 0; i < 8; ++i)
    body.Box({end + 0.05f, Top + 0.055f, Lerp(-0.2f, 0.36f, Share(i, 7))}, {0.01f, 0.022f, 0.08f},
             i % 2 ? white : scarlet);
  for (float z : {-0.22f, 0.08f, 0.38f})
    body.Rope({end + 0.05f, Top, z}, {end + 0.05f, Top + 0.07f, z}, 0.006f, timber);
  for (float x : {-1.3f, -0.55f}) Lantern(lights, body, {x, Top, Front - 0.14f}, iron);
  Lantern(lights, body, {1.35f, Top, Front - 0.1f}, timber);
  Finish(part, body, lights);
}

// White stone, and a carpet from the gangway up to whoever receives one.
void RoyalQuay(Draft& model) {
  Part &part = model.Add("Quay", "hull"), body, lights;
  Chance chance(21);
  Stonework(body, chance, marble);
  constexpr float carpet = 0.11f;
  for (auto [wide, up, color] : {std::tuple{carpet, 0.004f, gold}, {carpet - 0.012f, 0.006f, scarlet}})
    body.Face(
        {{-wide, Top + up, Back}, {wide, Top + up, Back}, {wide, Top + up, Front}, {-wide, Top + up, Front}},
        Up, color);
  for (float x : {-1.45f, -1.05f, -0.65f, -0.25f, 0.25f, 0.65f, 1.05f, 1.45f}) {
    body.Pole({x, -0.4f, Front + 0.02f}, {x, Top + 0.03f, Front + 0.02f}, 0.016f, 0.016f, 6, white);
    body.Pole({x, Top + 0.03f, Front + 0.02f}, {x, Top + 0.055f, Front + 0.02f}, 0.018f, 0.003f, 6, gold);
  }
  // A balustrade, with a tub between each two of its posts.
  for (float side : {1.0f, -1.0f}) {
    float from = side * 0.24f, to = side * 1.44f;
    body.Box({(from + to) / 2, Top + 0.062f, Back + 0.34f}, {1.2f, 0.012f, 0.03f}, white);
    for (int i = 0; i <= 16; ++i) {
      float x = Lerp(from, to, Share(i, 16));
      body.Rope({x, Top, Back + 0.34f}, {x, Top + 0.058f, Back + 0.34f}, i % 4 ? 0.007f : 0.016f, white);
    }
    for (float x : {0.42f, 0.78f, 1.14f}) {
      Vec3 foot{side * x, Top, Back + 0.42f};
      body.Pole(foot, foot + Up * 0.035f, 0.026f, 0.032f, 6, Darker(scarlet, 0.9f));
      Shrub(body, foot + Up * 0.03f, 0.09f, 0.09f, {0.30f, 0.52f, 0.26f}, 0.03f);
    }
    for (float x : {0.17f, 0.6f, 1.3f}) Lantern(lights, body, {side * x, Top, Front - 0.13f}, gold);
    for (float x : {0.38f, 0.95f}) Bollard(body, side * x);
  }
  Finish(part, body, lights);
}

const PropList props{{"quay", Quay},
                     {"quay-far", FarQuay<plain>},
                     {"quay-gear", Gear},
                     {"half-quay", HalfQuay},
                     {"half-quay-far", FarQuay<sandstone>},
                     {"royal-quay", RoyalQuay},
                     {"royal-quay-far", FarQuay<marble>}};

}  // namespace
