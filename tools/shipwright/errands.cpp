// What the tasks of far harbours lead to.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/writing.h"

namespace {

const Color snow{0.94f, 0.96f, 1.0f}, ice{0.56f, 0.80f, 0.94f}, clearIce{0.74f, 0.92f, 1.0f},
    deepIce{0.34f, 0.62f, 0.84f}, skin{0.86f, 0.62f, 0.46f}, felt{0.14f, 0.14f, 0.18f},
    navy{0.16f, 0.24f, 0.38f}, rust{0.62f, 0.22f, 0.15f}, moss{0.24f, 0.38f, 0.24f};
const Color timber{0.50f, 0.35f, 0.21f}, oldTimber{0.42f, 0.31f, 0.21f}, red{0.78f, 0.16f, 0.12f},
    white{0.95f, 0.93f, 0.87f}, ink{0.16f, 0.14f, 0.15f}, sand{0.90f, 0.79f, 0.55f},
    wetSand{0.66f, 0.54f, 0.36f}, brass{0.86f, 0.62f, 0.22f};

// ---- words that have frozen in mid-air

// A lump with edges, and an icicle below it.
void Syllable(Part& part, Chance& chance, Vec3 middle, float size, Color color) {
  auto ring = [&](float height, float radius) {
    return Ring(middle + Vec3{chance(-0.1f, 0.1f), height, chance(-0.1f, 0.1f)} * size, radius * size, 6,
                chance(0, 1));
  };
  part.Loft({ring(-0.5f, 0.3f), ring(-0.15f, 0.52f), ring(0.25f, 0.46f), ring(0.5f, 0.2f)}, color);
  Vec3 drop = middle + Vec3{chance(-0.15f, 0.15f), -0.4f, 0} * size;
  part.Pole(drop, drop - Up * (size * chance(0.5f, 0.9f)), size * 0.14f, 0.002f, 5, clearIce);
}

void QuestionMark(Part& part, Vec3 foot, float size) {
  const Vec3 bends[] = {{0, 0.42f, 0},     {-0.02f, 0.62f, 0}, {-0.2f, 0.78f, 0}, {-0.3f, 0.98f, 0},
                        {-0.24f, 1.2f, 0}, {-0.04f, 1.32f, 0}, {0.18f, 1.24f, 0}, {0.28f, 1.04f, 0}};
  for (size_t i = 1; i < std::size(bends); ++i)
    part.Pole(foot + bends[i - 1] * size, foot + bends[i] * size, 0.1f * size, 0.1f * size, 6, clearIce);
  part.Loft(
      {Ring(foot + Up * (0.02f * size), 0.06f * size, 6), Ring(foot + Up * (0.12f * size), 0.13f * size, 6),
       Ring(foot + Up * (0.22f * size), 0.06f * size, 6)},
      clearIce);
}

// A long question, and right behind it a short answer. Whoever stands before it reads from +x on.
void SpokenIce(Draft& model) {
  Part& part = model.Add("Words", "ice");
  Chance chance(5);
  for (int word = 0; word < 9; ++word) {
    float along = static_cast<float>(word) / 8;
    Syllable(part, chance,
             {0.95f - along * 1.35f, 0.5f + 0.13f * std::sin(along * 7), 0.1f * std::cos(along * 5)},
             chance(0.13f, 0.2f), word % 3 ? ice : deepIce);
  }
  QuestionMark(part, {-0.62f, 0.34f, 0}, 0.42f);
  Syllable(part, chance, {-0.98f, 0.46f, -0.12f}, 0.12f, Color{0.96f, 0.72f, 0.80f});
}

// ---- people, as large as three men each, so that one knows them from a ship

// He looks along his yaw. `stride` moves his feet apart.
void Person(Part& part, Vec3 foot, float yaw, Color coat, Color hat, float stride = 0) {
  const Vec3 ahead{std::sin(yaw), 0, std::cos(yaw)}, aside{ahead.z, 0, -ahead.x};
  auto ring = [&](float height, float radius, float lean = 0) {
    return Ring(foot + Up * height + ahead * lean, radius, 7);
  };
  for (float s : {1.0f, -1.0f}) {
    Vec3 hip = foot + aside * (s * 0.018f) + Up * 0.075f,
         sole = foot + aside * (s * 0.018f) + ahead * (s * stride);
    part.Pole(hip, sole, 0.017f, 0.013f, 5, felt);
    part.Pole(foot + aside * (s * 0.036f) + Up * 0.135f,
              foot + aside * (s * 0.044f) + Up * 0.08f - ahead * (s * stride), 0.013f, 0.01f, 5, coat);
  }
  part.Loft({ring(0.055f, 0.042f), ring(0.11f, 0.034f), ring(0.15f, 0.038f), ring(0.165f, 0.014f)}, coat);
  part.Loft({ring(0.16f, 0.018f), ring(0.185f, 0.029f), ring(0.21f, 0.024f)}, skin);
  part.Loft({ring(0.2f, 0.034f), ring(0.212f, 0.032f), ring(0.235f, 0.02f), ring(0.245f, 0.004f)}, hat);
}

void Flag(Part& part, Vec3 foot, float height, float yaw, Color cloth) {
  const Vec3 along{std::sin(yaw), 0, std::cos(yaw)}, top = foot + Up * height;
  part.Pole(foot, top + Up * 0.015f, 0.007f, 0.005f, 5, timber);
  part.Box(top + along * 0.075f - Up * 0.05f, {0.006f, 0.09f, 0.14f}, cloth, yaw * 57.29578f);
}

// A sheet of ice or sand that lies in the water.
void Shoal(Part& part, unsigned seed, Vec2 size, float height, Color top, Color side) {
  Chance chance(seed);
  std::vector<Vec3> shore = Ring({}, 1, 15), low = shore;
  for (size_t i = 0; i < shore.size(); ++i) {
    Vec3 edge = shore[i] * Vec3{size.x * chance(0.86f, 1.04f), 0, size.y * chance(0.86f, 1.04f)};
    low[i] = edge * 1.12f - Up * 0.35f;
    shore[i] = edge + Up * height;
  }
  part.Loft({low, shore}, side, false);
  part.Face(shore, Up, top);
}

// Nine people march along +x, and their floe swims the other way.
void Marchers(Draft& model) {
  Part& part = model.Add("Marchers", "hull");
  Shoal(part, 8, {1.3f, 0.5f}, 0.07f, snow, ice);
  constexpr float east = Pi / 2;
  const Color coats[] = {rust, navy, moss};
  for (int man = 0; man < 9; ++man) {
    float x = 0.86f - static_cast<float>(man) * 0.19f;
    Person(part, {x, 0.07f, man % 2 ? 0.02f : -0.02f}, east, coats[man % 3], man == 0 ? brass : white,
           man % 2 ? 0.022f : -0.022f);
    // They have walked here for a while.
    for (float s : {-0.03f, 0.03f}) part.Box({x - 0.09f, 0.071f, s}, {0.03f, 0.004f, 0.014f}, ice);
  }
  Flag(part, {0.95f, 0.07f, 0.06f}, 0.36f, -east, red);
}

// ---- a toll bar in the open sea

void TollBar(Draft& model) {
  Part& part = model.Add("Bar", "hull");
  for (float x : {-0.62f, 0.62f}) {
    part.Loft({Ring({x, -0.25f, 0}, 0.14f, 9), Ring({x, 0.1f, 0}, 0.17f, 9), Ring({x, 0.14f, 0}, 0.1f, 9)},
              red);
    part.Pole({x, 0.1f, 0}, {x, 0.5f, 0}, 0.035f, 0.03f, 6, white);
  }
  for (int stripe = 0; stripe < 9; ++stripe)
    part.Box({-0.62f + 0.17f * static_cast<float>(stripe) - 0.02f, 0.45f, 0.04f}, {0.17f, 0.055f, 0.035f},
             stripe % 2 ? white : red);
  part.Box({-0.82f, 0.45f, 0.04f}, {0.14f, 0.13f, 0.09f}, ink);
  // The keeper's booth, and he before it.
  const Vec3 booth{1.05f, 0, 0};
  part.Box(booth + Up * 0.02f, {0.62f, 0.1f, 0.5f}, timber);
  part.Box(booth + Vec3{0.08f, 0.27f, -0.06f}, {0.28f, 0.42f, 0.26f}, white);
  part.Box(booth + Vec3{0.08f, 0.32f, 0.073f}, {0.16f, 0.16f, 0.012f}, ink);
  part.Loft({Ring(booth + Vec3{0.08f, 0.47f, -0.06f}, 0.25f, 4, Pi / 4),
             Ring(booth + Vec3{0.08f, 0.62f, -0.06f}, 0.01f, 4, Pi / 4)},
            red);
  Person(part, booth + Vec3{-0.17f, 0.07f, 0.1f}, 0, navy, red);
}

// ---- a board that warns of itself

void WarningSign(Draft& model) {
  Part& part = model.Add("Sign", "hull");
  Shoal(part, 3, {0.34f, 0.26f}, 0.05f, wetSand, wetSand);
  for (float x : {-0.34f, 0.34f})
    part.Pole({x * 0.6f, -0.2f, 0}, {x * 0.6f, 1.25f, 0}, 0.035f, 0.03f, 6, timber);
  const Vec3 board{0, 1.02f, 0.045f};
  part.Box(board, {1.3f, 0.74f, 0.04f}, red);
  // From behind it is what it is made of.
  for (int plank = 0; plank < 5; ++plank) {
    float height = 0.28f - 0.14f * static_cast<float>(plank);
    part.Box(board + Vec3{0, height, -0.03f}, {1.24f, 0.125f, 0.02f}, plank % 2 ? timber : oldTimber);
  }
  for (float x : {-0.5f, 0.5f}) part.Box(board + Vec3{x, 0, -0.045f}, {0.06f, 0.7f, 0.02f}, timber);
  part.Box(board + Vec3{0, 0, 0.012f}, {1.2f, 0.64f, 0.04f}, white);
  // One word that all can read, and many for those who come nearer.
  part.Box(board + Vec3{-0.42f, 0.06f, 0.036f}, {0.1f, 0.3f, 0.01f}, red);
  part.Box(board + Vec3{-0.42f, -0.18f, 0.036f}, {0.1f, 0.09f, 0.01f}, red);
  Write(part, board + Vec3{0.14f, 0, 0.036f}, {0.78f, 0.54f}, 6, ink);
  // Those who have read it have left something behind.
  part.Pole({-0.5f, -0.1f, 0.2f}, {-0.2f, 0.5f, 0.12f}, 0.03f, 0.02f, 6, timber);
  part.Box({0.45f, 0.03f, 0.2f}, {0.4f, 0.03f, 0.08f}, timber, 30);
}

// ---- an island as large as a tablecloth

void Tablecloth(Draft& model) {
  Part& part = model.Add("Bank", "hull");
  Shoal(part, 12, {0.5f, 0.38f}, 0.025f, sand, wetSand);
  Person(part, {0.05f, 0.025f, 0}, Pi / 2, rust, ink);
  Person(part, {-0.05f, 0.025f, 0}, -Pi / 2, rust, ink);
  Flag(part, {0, 0.02f, 0.05f}, 0.55f, 0.6f, red);
  for (float x : {0.17f, -0.17f}) part.Box({x, 0.1f, 0.02f}, {0.02f, 0.05f, 0.03f}, felt);
}

const PropList props{{"spoken-ice", SpokenIce},
                     {"marchers", Marchers},
                     {"toll-bar", TollBar},
                     {"warning-sign", WarningSign},
                     {"tablecloth", Tablecloth}};

}  // namespace
