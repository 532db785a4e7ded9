#include "tools/shipwright/props.h"

#include <algorithm>
#include <random>

#include "tools/shipwright/figures.h"

namespace {

const Color stone{0.62f, 0.60f, 0.56f}, darkStone{0.45f, 0.44f, 0.43f}, wood{0.50f, 0.33f, 0.19f},
    darkWood{0.32f, 0.20f, 0.12f};
const Color iron{0.20f, 0.20f, 0.23f}, brass{0.90f, 0.70f, 0.30f}, roof{0.68f, 0.30f, 0.20f},
    wall{0.93f, 0.87f, 0.74f};
const Color leaf{0.36f, 0.58f, 0.22f}, grass{0.45f, 0.60f, 0.28f}, sand{0.90f, 0.80f, 0.58f},
    glow{1.0f, 0.80f, 0.40f}, charred{0.07f, 0.06f, 0.06f};

class Chance {
 public:
  explicit Chance(unsigned seed) : source(seed) {}
  float operator()(float low, float high) {
    return low + (high - low) * static_cast<float>(source()) / 4294967296.0f;
  }

 private:
  std::mt19937 source;
};

std::vector<Vec3> Ring(Vec3 center, float radius, int sides, float turn = 0) {
  std::vector<Vec3> ring;
  for (int i = 0; i < sides; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(sides) + turn;
    ring.push_back(center + Vec3{std::sin(angle) * radius, 0, std::cos(angle) * radius});
  }
  return ring;
}

// A gun tower on its rock.
void Tower(Model& model) {
  Part& part = model.Add("Tower", "stone");
  part.Loft({Ring({0, -0.3f, 0}, 0.62f, 9, 0.2f), Ring({0, 0.04f, 0}, 0.52f, 9),
             Ring({0, 0.13f, 0}, 0.38f, 9, 0.15f)},
            darkStone);
  part.Loft({Ring({0, 0.1f, 0}, 0.30f, 12), Ring({0, 0.16f, 0}, 0.27f, 12)}, darkStone);
  part.Loft({Ring({0, 0.16f, 0}, 0.255f, 12), Ring({0, 0.72f, 0}, 0.215f, 12)}, stone);
  part.Loft({Ring({0, 0.72f, 0}, 0.27f, 12), Ring({0, 0.77f, 0}, 0.28f, 12)}, darkStone);
  for (int i = 0; i < 12; i += 1) {
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / 12;
    Vec3 out{std::sin(angle), 0, std::cos(angle)};
    if (i % 2 == 0)
      part.Box(out * 0.25f + Vec3{0, 0.81f, 0}, {0.085f, 0.08f, 0.05f}, stone, angle * RadToDeg);
  }
  for (int i = 0; i < 6; ++i) {
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / 6;
    Vec3 out{std::sin(angle), 0, std::cos(angle)};
    part.Box(out * 0.225f + Vec3{0, 0.58f, 0}, {0.05f, 0.06f, 0.03f}, charred, angle * RadToDeg);
    part.Pole(out * 0.2f + Vec3{0, 0.575f, 0}, out * 0.31f + Vec3{0, 0.585f, 0}, 0.02f, 0.016f, 6, iron);
    if (i % 2) part.Box(out * 0.245f + Vec3{0, 0.32f, 0}, {0.03f, 0.06f, 0.02f}, glow, angle * RadToDeg);
  }
  part.Box({0, 0.2f, 0.255f}, {0.09f, 0.13f, 0.03f}, darkWood);
  part.Pole({0, 0.75f, 0}, {0, 1.15f, 0}, 0.012f, 0.006f, 6, wood);
  model.AddPoint("Flag_0", {0, 1.12f, 0});
  for (int i = 0; i < 6; ++i) {
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / 6;
    model.AddPoint("Gun_" + std::to_string(i), {std::sin(angle) * 0.32f, 0.585f, std::cos(angle) * 0.32f},
                   angle * RadToDeg);
  }
}

void Rock(Model& model, unsigned seed, float height) {
  Chance chance(seed);
  Part& part = model.Add("Rock", "stone");
  int sides = 9, layers = 4;
  std::vector<std::vector<Vec3>> rings;
  std::vector<float> bumps;
  for (int i = 0; i < sides; ++i) bumps.push_back(chance(0.72f, 1.2f));
  Vec3 lean{chance(-0.15f, 0.15f), 0, chance(-0.15f, 0.15f)};
  for (int layer = 0; layer <= layers; ++layer) {
    float t = static_cast<float>(layer) / static_cast<float>(layers), y = Lerp(-0.25f, height, t);
    std::vector<Vec3> ring =
        Ring(lean * t, (0.34f + height * 0.14f) * (1.05f - 0.75f * t * t), sides, chance(-0.12f, 0.12f));
    for (int i = 0; i < sides; ++i) {
      Vec3& point = ring[static_cast<size_t>(i)];
      point = point * bumps[static_cast<size_t>(i)];
      point.y = y + (layer == 0 ? 0 : chance(-0.08f, 0.08f) * height);
    }
    rings.push_back(ring);
  }
  for (size_t i = 0; i + 1 < rings.size(); ++i)
    part.Loft({rings[i], rings[i + 1]},
              i == 0  ? Color{0.30f, 0.33f, 0.30f}
              : i % 2 ? stone
                      : Color{0.55f, 0.53f, 0.50f},
              false);
  part.Face(rings.back(), Up, height > 0.5f ? grass : stone);
  if (height < 0.3f) return;
  for (int i = 0; i < 3; ++i) {
    float angle = chance(0, 2 * Pi), far = chance(0.35f, 0.5f) + height * 0.12f, size = chance(0.06f, 0.16f);
    Vec3 place{std::sin(angle) * far, -0.05f, std::cos(angle) * far};
    part.Loft({Ring(place, size, 6, angle),
               Ring(place + Vec3{size * 0.2f, size * 1.2f, 0}, size * 0.55f, 6, angle + 0.4f)},
              darkStone);
  }
}

void Palm(Model& model) {
  Chance chance(5);
  Part& part = model.Add("Palm", "leaf");
  Vec3 at, lean{0.06f, 0.13f, 0.02f};
  float thick = 0.026f;
  for (int i = 0; i < 5; ++i) {
    Vec3 next = at + lean;
    part.Pole(at, next, thick, thick * 0.78f, 6, i % 2 ? wood : Color{0.56f, 0.39f, 0.23f});
    lean = (lean + Vec3{0.012f, 0.006f, -0.004f});
    thick *= 0.86f;
    at = next;
  }
  for (int i = 0; i < 8; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / 8 + chance(-0.2f, 0.2f);
    Vec3 out{std::sin(angle), 0, std::cos(angle)}, side{out.z, 0, -out.x};
    Vec3 middle = at + out * 0.16f + Vec3{0, 0.07f, 0},
         end = at + out * 0.36f + Vec3{0, chance(-0.12f, -0.04f), 0};
    Color color = i % 2 ? leaf : Color{0.44f, 0.66f, 0.27f};
    for (float half : {1.0f, -1.0f}) {
      Vec3 edge = middle + side * (half * 0.055f) - Vec3{0, 0.03f, 0};
      Corner near[] = {{at, {}, {}}, {middle, {}, {}}, {edge, {}, {}}},
             far[] = {{middle, {}, {}}, {end, {}, {}}, {edge, {}, {}}};
      part.Sheet(near, color);
      part.Sheet(far, color);
    }
  }
  for (int i = 0; i < 3; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / 3;
    Vec3 place = at + Vec3{std::sin(angle) * 0.028f, -0.025f, std::cos(angle) * 0.028f};
    part.Loft({Ring(place, 0.006f, 6), Ring(place + Vec3{0, 0.018f, 0}, 0.02f, 6),
               Ring(place + Vec3{0, 0.036f, 0}, 0.006f, 6)},
              darkWood);
  }
}

void House(Model& model, float width, float length, float height, const Color& walls) {
  Part& part = model.Add("House", "stone");
  part.Box({0, height * 0.06f, 0}, {width * 1.06f, height * 0.14f, length * 1.06f}, stone);
  part.Box({0, height / 2, 0}, {width, height, length}, walls);
  float eaves = width * 0.62f, ridge = height + width * 0.48f, end = length * 0.56f, thick = height * 0.06f;
  for (float side : {1.0f, -1.0f}) {
    Vec3 low{side * eaves, height - thick, 0}, top{0, ridge, 0}, along{0, 0, end}, down{0, -thick, 0};
    part.Face({low - along, low + along, top + along, top - along}, {side, 1, 0}, roof);
    part.Face({low - along + down, low + along + down, top + along + down, top - along + down},
              {-side, -1, 0}, darkWood);
    part.Face({low - along, low + along, low + along + down, low - along + down}, {side, 0, 0},
              Color{0.55f, 0.23f, 0.15f});
    // Gables, with the timber that carries the roof.
    part.Face({{-width / 2, height, side * length / 2},
               {width / 2, height, side * length / 2},
               {0, ridge - thick, side * length / 2}},
              {0, 0, side}, walls);
    part.Box({0, height, side * length * 0.505f}, {width, thick, length * 0.02f}, darkWood);
    for (float x : {-0.28f, 0.28f})
      part.Box({x * width, height * 0.6f, side * length * 0.5f},
               {width * 0.16f, height * 0.26f, length * 0.02f}, glow);
    for (float z : {-0.25f, 0.25f})
      part.Box({side * width * 0.5f, height * 0.6f, z * length},
               {width * 0.02f, height * 0.26f, length * 0.12f}, glow);
  }
  part.Box({0, height * 0.27f, length * 0.5f}, {width * 0.2f, height * 0.5f, length * 0.03f}, darkWood);
  part.Box({width * 0.28f, ridge, -length * 0.2f}, {width * 0.14f, height * 0.55f, width * 0.14f}, darkStone);
}

void Barrel(Model& model) {
  Part& part = model.Add("Barrel", "wood");
  static constexpr float radii[] = {0.030f, 0.037f, 0.039f, 0.037f, 0.030f};
  for (int i = 0; i < 4; ++i) {
    float y = 0.025f * static_cast<float>(i);
    part.Loft({Ring({0, y, 0}, radii[i], 10), Ring({0, y + 0.025f, 0}, radii[i + 1], 10)},
              i % 2 ? wood : Color{0.56f, 0.38f, 0.22f}, i == 0 || i == 3);
  }
  for (float y : {0.018f, 0.078f})
    part.Loft({Ring({0, y, 0}, 0.0385f, 10), Ring({0, y + 0.006f, 0}, 0.0385f, 10)}, iron, false);
}

// A striped cone with a cage on top, to be seen from afar.
void Buoy(Model& model) {
  Part& part = model.Add("Buoy", "wood");
  const Color red{0.80f, 0.17f, 0.12f}, white{0.95f, 0.92f, 0.84f};
  static constexpr Vec2 outline[] = {{0.03f, -0.08f}, {0.085f, -0.02f}, {0.085f, 0.03f},
                                     {0.065f, 0.08f}, {0.045f, 0.14f},  {0.02f, 0.21f}};  // radius and height
  for (int i = 0; i < 5; ++i)
    part.Loft({Ring(Up * outline[i].y, outline[i].x, 10), Ring(Up * outline[i + 1].y, outline[i + 1].x, 10)},
              i == 3  ? white
              : i < 2 ? iron
                      : red,
              i == 4);
  part.Pole(Up * 0.21f, Up * 0.32f, 0.007f, 0.006f, 5, iron);
  part.Loft({Ring(Up * 0.29f, 0.002f, 6), Ring(Up * 0.33f, 0.035f, 6), Ring(Up * 0.38f, 0.002f, 6)}, brass);
}

// A half round over the chest's box, from `left` to `right`.
void ChestArch(Part& part, float left, float right, float grow, const Color& color) {
  std::vector<std::vector<Vec3>> ends(2);
  for (int i = 0; i <= 6; ++i) {
    float angle = Pi * static_cast<float>(i) / 6;
    Vec3 point{0, 0.05f + std::sin(angle) * (0.03f + grow), std::cos(angle) * (0.0325f + grow)};
    ends[0].push_back(point + Vec3{left, 0, 0});
    ends[1].push_back(point + Vec3{right, 0, 0});
  }
  part.Loft(ends, color);
}

void Chest(Model& model) {
  Part& part = model.Add("Chest", "wood");
  part.Box({0, 0.025f, 0}, {0.1f, 0.05f, 0.065f}, wood);
  ChestArch(part, -0.05f, 0.05f, 0, Color{0.58f, 0.38f, 0.21f});
  for (float x : {-0.035f, 0.035f}) {
    part.Box({x, 0.025f, 0}, {0.01f, 0.051f, 0.069f}, brass);
    ChestArch(part, x - 0.005f, x + 0.005f, 0.002f, brass);
  }
  part.Box({0, 0.048f, 0.034f}, {0.018f, 0.022f, 0.006f}, brass);
}

void Crate(Model& model) {
  Part& part = model.Add("Crate", "wood");
  constexpr float side = 0.08f, batten = 0.012f, edge = side / 2 - batten * 0.3f;
  const Vec3 middle{0, side / 2, 0};
  part.Box(middle, {side, side, side}, Color{0.74f, 0.56f, 0.33f});
  for (float a : {-edge, edge}) {
    for (float b : {-edge, edge}) {
      part.Box(middle + Vec3{0, a, b}, {side, batten, batten}, wood);
      part.Box(middle + Vec3{a, b, 0}, {batten, batten, side}, wood);
      part.Box(middle + Vec3{a, 0, b}, {batten * 1.1f, side + batten / 2, batten * 1.1f}, darkWood);
    }
    float out = a * 1.08f;
    part.Pole(middle + Vec3{-a, -edge, out}, middle + Vec3{a, edge, out}, batten / 2, batten / 2, 4, wood);
    part.Pole(middle + Vec3{out, -edge, a}, middle + Vec3{out, edge, -a}, batten / 2, batten / 2, 4, wood);
  }
}

void Mine(Model& model) {
  Part& part = model.Add("Mine", "iron");
  constexpr float radius = 0.05f;
  part.Loft({Ring({0, -radius, 0}, radius * 0.35f, 10), Ring({0, -radius * 0.55f, 0}, radius * 0.85f, 10),
             Ring({}, radius, 10), Ring({0, radius * 0.55f, 0}, radius * 0.85f, 10),
             Ring({0, radius * 0.95f, 0}, radius * 0.35f, 10)},
            iron);
  part.Loft(
      {Ring({0, radius * 0.15f, 0}, radius * 1.02f, 10), Ring({0, radius * 0.4f, 0}, radius * 0.96f, 10)},
      roof, false);
  std::vector<Vec3> horns = Ring({0, radius * 1.05f, 0}, radius * 1.15f, 6);
  horns.push_back({0, radius * 1.55f, 0});
  for (const Vec3& tip : horns) part.Pole(tip * 0.5f, tip, 0.008f, 0.003f, 5, brass);
}

void Ball(Model& model) {
  Part& part = model.Add("Ball", "iron");
  constexpr float radius = 0.012f;
  std::vector<std::vector<Vec3>> rings;
  for (int i = 0; i <= 4; ++i) {
    float angle = Pi * (static_cast<float>(i) / 4 - 0.5f);
    rings.push_back(Ring({0, std::sin(angle) * radius, 0}, std::max(std::cos(angle), 0.01f) * radius, 8));
  }
  part.Loft(rings, iron);
}

void Pier(Model& model) {
  Part& part = model.Add("Pier", "wood");
  for (int i = 0; i < 12; ++i)
    part.Box({0, 0.06f, (static_cast<float>(i) - 5.5f) * 0.062f}, {0.2f, 0.012f, 0.054f},
             i % 3 == 0 ? Color{0.56f, 0.40f, 0.24f} : wood);
  for (float x : {-0.09f, 0.09f})
    for (float z : {-0.34f, -0.11f, 0.11f, 0.34f})
      part.Pole({x, -0.25f, z}, {x, 0.1f, z}, 0.014f, 0.012f, 6, darkWood);
}

// Stands where a model is missing, and cannot be overlooked.
void Missing(Model& model) {
  Part& part = model.Add("Missing", "wood");
  const Color shrill{1, 0, 1}, dark{0.1f, 0.1f, 0.1f};
  for (float x : {-1.0f, 1.0f})
    for (float y : {-1.0f, 1.0f})
      for (float z : {-1.0f, 1.0f})
        part.Box(Vec3{x, y, z} * 0.1f, {0.2f, 0.2f, 0.2f}, x * y * z > 0 ? shrill : dark);
}

std::vector<Prop> List() {
  std::vector<Prop> props = {{"tower", Tower}, {"palm", Palm},      {"barrel", Barrel}, {"chest", Chest},
                             {"ball", Ball},   {"flag", FlagCloth}, {"pier", Pier},     {"missing", Missing}};
  props.push_back({"buoy", Buoy});
  props.push_back({"mermaid", Mermaid});
  props.push_back({"captain", Captain});
  props.push_back({"crate", Crate});
  props.push_back({"mine", Mine});
  props.push_back({"house", [](Model& model) { House(model, 0.3f, 0.42f, 0.2f, wall); }});
  props.push_back({"warehouse", [](Model& model) {
                     House(model, 0.42f, 0.75f, 0.24f, Color{0.80f, 0.64f, 0.46f});
                   }});
  for (int i = 0; i < 6; ++i)
    props.push_back({"rock" + std::to_string(i + 1), [i](Model& model) {
                       Rock(model, static_cast<unsigned>(i) + 11, 0.12f + 0.2f * static_cast<float>(i));
                     }});
  return props;
}

}  // namespace

const std::vector<Prop>& Props() {
  static const std::vector<Prop> props = List();
  return props;
}
