// What the tasks of far harbours lead to.

#include "tools/shipwright/carving.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/writing.h"

namespace {

const Color ice{0.56f, 0.80f, 0.94f}, clearIce{0.74f, 0.92f, 1.0f}, deepIce{0.34f, 0.62f, 0.84f},
    skin{0.86f, 0.62f, 0.46f}, felt{0.14f, 0.14f, 0.18f}, navy{0.16f, 0.24f, 0.38f},
    rust{0.62f, 0.22f, 0.15f}, moss{0.24f, 0.38f, 0.24f};
const Color timber{0.50f, 0.35f, 0.21f}, oldTimber{0.42f, 0.31f, 0.21f}, red{0.78f, 0.16f, 0.12f},
    white{0.95f, 0.93f, 0.87f}, ink{0.16f, 0.14f, 0.15f}, sand{0.90f, 0.79f, 0.55f},
    wetSand{0.66f, 0.54f, 0.36f}, brass{0.86f, 0.62f, 0.22f};

// ---- words that have frozen in mid-air

// A lump as a painter would draw what somebody says: its point stands on a floe. What is on it can be read
// from both sides.
void Spoken(Part& part, Vec3 foot, float wide, float high, Color color, const Part& words) {
  constexpr int sides = 18;
  constexpr float thick = 0.07f, bare = 0.2f;
  const Vec3 middle = foot + Up * (bare + high);
  auto cut = [&](float depth, float share) {
    std::vector<Vec3> ring;
    for (int i = 0; i < sides; ++i) {
      float turn = static_cast<float>(i) * 2 * Pi / sides, x = std::cos(turn), y = std::sin(turn);
      // Nearly square, and crooked.
      Vec3 out{std::copysign(std::pow(std::fabs(x), 0.6f), x) * wide,
               std::copysign(std::pow(std::fabs(y), 0.6f), y) * high * (1 + 0.12f * std::sin(x * 5)), 0};
      ring.push_back(middle + out * share + Forward * depth);
    }
    return ring;
  };
  part.Loft({cut(-thick, 0.9f), cut(-thick / 2, 1), cut(thick / 2, 1), cut(thick, 0.9f)}, color);
  part.Pole(middle - Up * (high * 0.8f) + Right * (wide * 0.3f), foot, wide * 0.27f, 0.03f, 6, color);
  for (float yaw : {0.0f, 180.0f})
    part.Join(words, {middle + Quat::Yaw(yaw) * Forward * thick, Quat::Yaw(yaw)});
  auto edge = [&](float height, float radius) { return Ring(foot + Up * height, radius * wide, 9, 0.3f); };
  part.Loft({edge(-0.12f, 0.66f), edge(0.03f, 0.7f), edge(0.05f, 0.62f)}, white);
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
  Part question, answer;
  for (float y : {0.1f, -0.02f, -0.14f})
    question.Box({0.18f + y * 0.3f, y, 0}, {0.56f + y * 0.6f, 0.05f, 0.03f}, clearIce);
  QuestionMark(question, {-0.35f, -0.24f, 0}, 0.34f);
  answer.Box({}, {0.16f, 0.04f, 0.03f}, white);
  Spoken(part, {0.25f, 0, 0}, 0.66f, 0.3f, deepIce, question);
  Spoken(part, {-0.72f, 0, -0.2f}, 0.2f, 0.12f, Color{0.96f, 0.62f, 0.74f}, answer);
}

// ---- people, as large as three men each, so that one knows them from a ship

// He looks along his yaw. `stride` moves his feet apart.
void Person(Part& part, Vec3 foot, float yaw, Color coat, Color hat, float stride = 0) {
  Part man;
  for (float s : {1.0f, -1.0f}) {
    const Vec3 hip{s * 0.017f, 0.085f, 0}, sole{s * 0.02f, 0.014f, s * stride};
    Carve(man, {{hip, 0.018f, 0.019f}, {Lerp(hip, sole, 0.5f), 0.014f, 0.015f}, {sole, 0.012f, 0.013f}},
          white);
    Carve(man, {{sole + Up * 0.022f, 0.015f, 0.016f}, {sole - Up * 0.004f, 0.013f, 0.015f}}, felt);
    Knob(man, sole + Vec3{0, -0.003f, 0.009f}, {0.013f, 0.011f, 0.02f}, felt);
    const Vec3 shoulder{s * 0.032f, 0.147f, 0}, elbow{s * 0.046f, 0.114f, -s * stride * 0.5f - 0.004f},
        hand{s * 0.044f, 0.082f, 0.012f - s * stride};
    Carve(man, {{shoulder, 0.012f, 0.014f}, {elbow, 0.0115f, 0.012f}, {hand, 0.01f, 0.011f}}, coat);
    Knob(man, hand - Up * 0.006f, {0.009f, 0.011f, 0.011f}, skin);
    man.Pole({s * 0.02f, 0.15f, 0.015f}, {-s * 0.012f, 0.1f, 0.0215f}, 0.004f, 0.004f, 4, white);
  }
  auto turned = [&](std::initializer_list<Vec3> cuts, Color color) {
    std::vector<Joint> joints;
    for (const Vec3& cut : cuts) joints.push_back({Up * cut.x, cut.y, cut.z});
    Carve(man, joints, color, 12);
  };
  turned(
      {{0.055f, 0.04f, 0.034f}, {0.096f, 0.027f, 0.023f}, {0.138f, 0.034f, 0.025f}, {0.158f, 0.024f, 0.019f}},
      coat);
  turned({{0.092f, 0.03f, 0.026f}, {0.101f, 0.029f, 0.025f}}, felt);
  turned({{0.15f, 0.012f, 0.012f}, {0.17f, 0.012f, 0.012f}}, skin);
  Knob(man, {0, 0.186f, 0.002f}, {0.023f, 0.026f, 0.023f}, skin, 10);
  Knob(man, {0, 0.183f, 0.026f}, {0.0045f, 0.005f, 0.006f}, skin);
  for (float s : {1.0f, -1.0f}) Knob(man, {s * 0.009f, 0.19f, 0.0225f}, {0.003f, 0.004f, 0.003f}, felt);
  turned({{0.201f, 0.04f, 0.036f}, {0.206f, 0.039f, 0.035f}}, hat);
  turned({{0.204f, 0.026f, 0.026f}, {0.228f, 0.022f, 0.022f}, {0.242f, 0.014f, 0.014f}}, hat);
  part.Join(man, {foot, Quat::Yaw(yaw / DegToRad)});
}

// It hangs in folds, the deeper the further from its pole.
void Flag(Part& part, Vec3 foot, float height, float yaw, Color cloth) {
  const Vec3 along{std::sin(yaw), 0, std::cos(yaw)}, aside{along.z, 0, -along.x}, top = foot + Up * height;
  part.Pole(foot - Up * 0.1f, top + Up * 0.012f, 0.007f, 0.005f, 8, timber);
  Knob(part, top + Up * 0.016f, {0.009f, 0.009f, 0.009f}, brass);
  constexpr int bands = 4;
  for (int band = 0; band < bands; ++band)
    for (bool isBack : {false, true})
      part.Cloth(
          10, 2,
          [&](float x, float y) {
            if (isBack) x = 1 - x;
            float down = (static_cast<float>(band) + y) / bands,
                  fold = std::sin(x * 9 - down * 2) * 0.02f * x;
            return Corner{top + along * (0.15f * x - 0.03f * x * down) + aside * fold -
                          Up * (0.105f * down + 0.05f * x * x)};
          },
          band % 2 ? white : cloth);
}

// A bank of sand that the sea washes over: wet at its edge, and dry in its middle.
void Sandbank(Part& part, Vec2 size, float height) {
  struct Line {
    float reach, height;
    Color color;
  };
  const Line lines[] = {{1.6f, -0.3f, Darker(wetSand, 0.6f)},
                        {1.15f, -0.03f, Darker(wetSand, 0.8f)},
                        {0.98f, 0.004f, wetSand},
                        {0.86f, 0.4f * height, Lerp(wetSand, sand, 0.6f)},
                        {0.62f, 0.8f * height, sand},
                        {0.3f, height, Darker(sand, 1.04f)},
                        {0.01f, height, sand}};
  constexpr int sides = 32;
  part.Tube(std::size(lines), sides, [&](int ring, int side) {
    float angle = -2 * Pi * Share(side, sides),
          out = lines[ring].reach * (1 + 0.08f * std::sin(2 * angle + 1) + 0.06f * std::sin(5 * angle));
    return Part::Knot{{{std::sin(angle) * out * size.x, lines[ring].height, std::cos(angle) * out * size.y}},
                      lines[ring].color};
  });
}

// Nine people march along +x, and their floe swims the other way.
void Marchers(Draft& model) {
  Part& part = model.Add("Marchers", "hull");
  constexpr float east = Pi / 2;
  const Color coats[] = {rust, navy, moss};
  for (int man = 0; man < 9; ++man) {
    float x = 0.86f - static_cast<float>(man) * 0.19f;
    Person(part, {x, 0.07f, man % 2 ? 0.02f : -0.02f}, east, coats[man % 3], man == 0 ? brass : white,
           man % 2 ? 0.022f : -0.022f);
    // They have walked here for a while.
    for (float s : {-0.03f, 0.03f}) part.Box({x - 0.09f, 0.071f, s}, {0.03f, 0.004f, 0.014f}, ice);
  }
  Flag(part, {0.95f, 0.07f, 0.06f}, 0.46f, -east, red);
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
  Sandbank(part, {0.5f, 0.34f}, 0.05f);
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
  constexpr float height = 0.035f;
  Sandbank(part, {0.52f, 0.4f}, height);
  for (float side : {1.0f, -1.0f}) {
    Person(part, {side * 0.06f, height, 0}, side * Pi / 2, rust, ink);
    // On watch, with a musket at his shoulder.
    const Vec3 butt{side * 0.074f, height + 0.08f, -side * 0.046f},
        lock = butt + Vec3{-side * 0.012f, 0.09f, 0};
    part.Pole(butt, lock, 0.009f, 0.006f, 6, timber);
    part.Pole(lock, lock + Vec3{-side * 0.014f, 0.1f, 0}, 0.004f, 0.004f, 6, felt);
  }
  Flag(part, {0, height, -0.08f}, 0.52f, 1.2f, red);
}

const PropList props{{"spoken-ice", SpokenIce},
                     {"marchers", Marchers},
                     {"toll-bar", TollBar},
                     {"warning-sign", WarningSign},
                     {"tablecloth", Tablecloth}};

}  // namespace
